/*
 * Checks a doubly linked list whose links live in the elements themselves, so an element can be in
 * one list at a time and can be unlinked without naming its list. The list also holds the position
 * of a walk, which first and last start and next and previous carry on. Each test begins with a, b
 * and c in that order.
 */
import { beforeEach, expect, test } from "vitest";
import { LinkedList, type LinkedNode, unlink } from "../../src/core/LinkedList";

class Item implements LinkedNode {
  previous: LinkedNode | null = null;
  next: LinkedNode | null = null;
  readonly name: string;
  constructor(name: string) {
    this.name = name;
  }
}

let list: LinkedList<Item>;
let [a, b, c] = [new Item("a"), new Item("b"), new Item("c")];

beforeEach(() => {
  [a, b, c] = [new Item("a"), new Item("b"), new Item("c")];
  list = new LinkedList<Item>();
  for (const item of [a, b, c]) list.addLast(item);
});

/**
 * Walks the list both ways and demands the same order, so a link mended on one side only is
 * noticed. The default is read at each call and so is the current test's list. Calling this moves
 * the list's own walk.
 */
function names(of = list): string {
  let forward = "";
  let backward = "";
  for (let item = of.first(); item !== null; item = of.next()) forward += item.name;
  for (let item = of.last(); item !== null; item = of.previous()) backward = item.name + backward;
  expect(backward).toBe(forward);
  return forward;
}

test("an empty list answers null everywhere", () => {
  const empty = new LinkedList<Item>();
  expect(empty.isEmpty).toBe(true);
  expect([
    empty.removeFirst(),
    empty.removeLast(),
    empty.first(),
    empty.next(),
    empty.last(),
    empty.tail(),
  ]).toEqual(Array(6).fill(null));
});

test("adding moves an element, within a list and between lists", () => {
  list.addLast(a);
  expect(names()).toBe("bca");
  list.addFirst(c);
  expect(names()).toBe("cba");
  const other = new LinkedList<Item>();
  // Adding to the other list takes b out of the first one, with no removal by the caller.
  other.addFirst(b);
  expect([names(), names(other)]).toEqual(["ca", "b"]);
});

test("a walk survives the removal of what it hands out, and stays ended", () => {
  let walked = "";
  for (let item = list.first(); item !== null; item = list.next()) {
    walked += item.name;
    // Unlinking clears the links of the element, so the walk must have noted the one after it
    // before handing it out.
    unlink(item);
  }
  expect([walked, list.isEmpty, list.next()]).toEqual(["abc", true, null]);
});

test("a walk hands out a removed element that was next, and ends there", () => {
  list.first();
  // After first, b is already noted as next and is still handed out. Its links are gone by then,
  // so the walk can't go on to c, although c is still in the list.
  unlink(b);
  expect([list.next(), list.next()]).toEqual([b, null]);
});

test("elements leave from both ends, and all at once", () => {
  expect([list.removeFirst(), list.removeLast(), list.tail()]).toEqual([a, c, b]);
  list.addLast(a);
  list.first();
  list.clear();
  // Clearing also ends a walk that had begun, and it frees the links of the elements, so that they
  // can join another list.
  expect(list.next()).toBe(null);
  expect([a, b, c].flatMap((item) => [item.previous, item.next])).toEqual(Array(6).fill(null));
});
