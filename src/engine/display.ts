import { Container } from 'pixi.js';

const { addChildAt, setChildIndex } = Container.prototype;

const clamp = (index: number, last: number) => Math.min(Math.max(index, 0), last);

/** A place past the end means the end. */
Container.prototype.addChildAt = function (this: Container, child, index) {
  return addChildAt.call(this, child, clamp(index, this.children.length)) as typeof child;
};
Container.prototype.setChildIndex = function (this: Container, child, index) {
  setChildIndex.call(this, child, clamp(index, this.children.length - 1));
};

const plainEmit = Container.prototype.emit;

export function tellDisplay(node: Container, type: 'shown' | 'hidden'): void {
  node.raise(type);
  for (const child of [...node.children]) tellDisplay(child, type);
}

/**
 * Nodes raise 'shown' when they or anything around them comes on display, and 'hidden' when it leaves.
 * The library only says it to the node that was moved itself.
 */
Container.prototype.emit = function emit(this: Container, ...args: Parameters<typeof plainEmit>): boolean {
  const [type, parent] = args as unknown as [string, Container];
  if ((type === 'added' || type === 'removed') && parent.onStage)
    tellDisplay(this, type === 'added' ? 'shown' : 'hidden');
  return plainEmit.apply(this, args);
} as typeof plainEmit;
