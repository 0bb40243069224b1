import { Container } from 'pixi.js';

const { addChildAt, setChildIndex } = Container.prototype;

const clamp = (index: number, last: number) => Math.min(Math.max(index, 0), last);

// An index past the last child means the end, instead of an error.
Container.prototype.addChildAt = function (this: Container, child, index) {
  return addChildAt.call(this, child, clamp(index, this.children.length)) as typeof child;
};
Container.prototype.setChildIndex = function (this: Container, child, index) {
  setChildIndex.call(this, child, clamp(index, this.children.length - 1));
};

const plainEmit = Container.prototype.emit;

/** Raises 'shown' or 'hidden' on a node and on all nodes in it. */
export function raiseInBranch(node: Container, type: 'shown' | 'hidden'): void {
  node.raise(type);
  for (const child of [...node.children]) raiseInBranch(child, type);
}

/**
 * Raises 'shown' on all nodes that come onto the stage, and 'hidden' on those that leave it. The graphics library
 * itself only tells the node that was added or removed, not the nodes in it.
 */
Container.prototype.emit = function emit(this: Container, ...args: Parameters<typeof plainEmit>): boolean {
  const [type, parent] = args as unknown as [string, Container];
  if ((type === 'added' || type === 'removed') && parent.onStage)
    raiseInBranch(this, type === 'added' ? 'shown' : 'hidden');
  return plainEmit.apply(this, args);
} as typeof plainEmit;
