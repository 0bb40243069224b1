import { Container } from 'pixi.js';

const plainEmit = Container.prototype.emit;

function tell(node: Container, type: 'shown' | 'hidden'): void {
  node.raise(type);
  for (const child of [...node.children]) tell(child, type);
}

/**
 * Nodes raise 'shown' when they or anything around them comes on display, and 'hidden' when it leaves.
 * The library only says it to the node that was moved itself.
 */
Container.prototype.emit = function emit(this: Container, ...args: Parameters<typeof plainEmit>): boolean {
  const [type, parent] = args as unknown as [string, Container];
  if ((type === 'added' || type === 'removed') && parent.onStage)
    tell(this, type === 'added' ? 'shown' : 'hidden');
  return plainEmit.apply(this, args);
} as typeof plainEmit;
