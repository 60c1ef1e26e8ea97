/*
 * Asks for model files that are absent for different reasons and checks the tally kept of them. A
 * fake archive has groups below 100 in its index and holds only those put into a set.
 */
import { expect, test } from "vitest";
import { modelFiles } from "../../web/modelBytes";

test("what is missing is told by archive and reason, with the first few groups", () => {
  const held = new Set<number>();
  const archive = {
    getFile: (group: number) => (held.has(group) ? Uint8Array.of(group) : null),
    isReady: () => true,
    loadFile: (group: number) => held.has(group),
    groupExists: (group: number) => group < 100,
    groupProgress: (group: number) => group,
  };
  const mounted = {
    models_vn: archive,
    models_667: archive,
    models_718: archive,
    models_742: archive,
    models_hm3: archive,
    models_custom: archive,
  };
  let archives: typeof mounted | null = null;
  // The archives come from a function, so those mounted later are found without new model files.
  const files = modelFiles(() => archives);
  expect(files.bytes("models_vn", 3)).toBeNull();
  expect(files.cached(3, {})).toBe(false);

  archives = mounted;
  // Group 1 is asked for twice and counted twice but listed once. Group 7 is counted, yet the list
  // is full after six.
  for (const group of [1, 1, 2, 3, 4, 5, 6, 7, 300]) files.bytes("models_667", group);
  held.add(7);
  expect(files.bytes("models_667", 7)).toEqual(Uint8Array.of(7));
  expect([files.cached(7, {}), files.cached(65508, { is718: true })]).toEqual([true, true]);
  // Group 300 isn't in the index and will never arrive, so it counts as cached; group 6 may still
  // come. These questions add nothing to the tally.
  expect([files.cached(6, {}), files.cached(300, {})]).toEqual([false, true]);
  expect(Object.fromEntries(files.misses)).toEqual({
    "models_vn: archive not mounted": { count: 1, ids: [3], progress: -1 },
    "models_667: in the index, not yet resident": {
      count: 8,
      ids: [1, 2, 3, 4, 5, 6],
      progress: 7,
    },
    "models_667: not in the index": { count: 1, ids: [300], progress: 300 },
  });
});
