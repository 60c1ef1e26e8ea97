/*
 * Checks a read-only view that stands in front of a record built on demand. The cache asks for the
 * frame number and builds at most one record for it, and the view passes reads on to that record.
 */
import { expect, test, vi } from "vitest";
import { snapshotCache, snapshotView } from "../../web/diagnostics/view";

function watched() {
  const page = { frame: 0, state: 1 };
  // One property is copied when the record is built, the other is a function that looks at the
  // page when called. That tells a kept record from a fresh one.
  const build = vi.fn(() => ({ state: page.state, later: () => page.state }));
  const cache = snapshotCache(() => page.frame, build);
  return { page, build, view: snapshotView(cache) };
}

test("the view is built when it is read, once a frame", () => {
  const { build, page, view } = watched();
  // This looks up the view's toStringTag symbol, which must not cause a build.
  expect(String(Object.prototype.toString.call(view))).toBe("[object Object]");
  expect(build).not.toHaveBeenCalled();

  expect(view.state).toBe(1);
  page.state = 2;
  expect(view.state).toBe(1);
  expect(view.later()).toBe(2);
  expect(view.snapshot()).toBe(view.snapshot());
  expect(build).toHaveBeenCalledTimes(1);

  page.frame++;
  expect(view.state).toBe(2);
  expect(build).toHaveBeenCalledTimes(2);
});

test("the view has the keys of the record and no others, and can't be written", () => {
  const { view } = watched();
  expect(Object.keys(view)).toEqual(["snapshot", "state", "later"]);
  expect("state" in view).toBe(true);
  expect("toString" in view).toBe(false);
  expect(Reflect.get(view, "toString")).toBeUndefined();
  // Reflect.set reports a refusal by returning false, where an assignment in a module would throw.
  Reflect.set(view, "state", 7);
  expect({ ...view }.state).toBe(1);
});

test("a record that can't be built isn't followed by an old one", () => {
  const { build, page, view } = watched();
  expect(view.state).toBe(1);
  page.frame++;
  build.mockImplementationOnce(() => {
    throw new Error("broken");
  });
  expect(() => view.state).toThrow("broken");
  // The frame is still the one whose build failed, so the failure wasn't kept and the next read
  // builds again.
  page.state = 3;
  expect(view.state).toBe(3);
});
