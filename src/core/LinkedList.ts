// An intrusive doubly linked list: the elements carry the links themselves, so that moving one between
// lists allocates nothing. An element is in at most one list at a time.

/** What an element needs to sit in a list. Both links are null while it is in none. */
export interface LinkedNode {
  previous: LinkedNode | null;
  next: LinkedNode | null;
}

/** Takes a node out of whatever list holds it. */
export function unlink(node: LinkedNode): void {
  const { previous, next } = node;
  if (previous === null || next === null) return;
  previous.next = next;
  next.previous = previous;
  node.previous = null;
  node.next = null;
}

/** The sentinel that closes the ring: its neighbours are always there. */
class Sentinel implements LinkedNode {
  previous: LinkedNode = this;
  next: LinkedNode = this;
}

export class LinkedList<T extends LinkedNode> {
  private readonly head = new Sentinel();
  private cursor: LinkedNode | null = null;

  /** The sentinel, for a caller that follows the links itself: only to compare against. */
  get headNode(): LinkedNode {
    return this.head;
  }

  get isEmpty(): boolean {
    return this.head.next === this.head;
  }

  /** Appends the node, taking it out of the list that holds it, be it this one. */
  addLast(node: T): void {
    unlink(node);
    linkBetween(this.head.previous, node, this.head);
  }

  addFirst(node: T): void {
    unlink(node);
    linkBetween(this.head, node, this.head.next);
  }

  removeFirst(): T | null {
    return this.remove(this.head.next);
  }

  removeLast(): T | null {
    return this.remove(this.head.previous);
  }

  /** Starts a forward walk. The element handed out may leave the list without breaking the walk. */
  first(): T | null {
    this.cursor = this.head.next;
    return this.next();
  }

  /** Continues a forward walk; null at its end and ever after. */
  next(): T | null {
    const node = this.cursor;
    this.cursor = node === null || node === this.head ? null : node.next;
    return this.element(node);
  }

  /** Starts a backward walk. */
  last(): T | null {
    this.cursor = this.head.previous;
    return this.previous();
  }

  /** Continues a backward walk; null at its end and ever after. */
  previous(): T | null {
    const node = this.cursor;
    this.cursor = node === null || node === this.head ? null : node.previous;
    return this.element(node);
  }

  /** The last element, without touching the walk. */
  tail(): T | null {
    return this.element(this.head.previous);
  }

  clear(): void {
    while (!this.isEmpty) unlink(this.head.next);
    this.cursor = null;
  }

  private remove(node: LinkedNode): T | null {
    const element = this.element(node);
    if (element !== null) unlink(element);
    return element;
  }

  /** Every node of the ring but the sentinel came in through `addFirst` or `addLast`, so it is a T. */
  private element(node: LinkedNode | null): T | null {
    return node === this.head ? null : (node as T | null);
  }
}

function linkBetween(before: LinkedNode, node: LinkedNode, after: LinkedNode): void {
  node.previous = before;
  node.next = after;
  before.next = node;
  after.previous = node;
}
