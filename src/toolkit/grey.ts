import { type DisplayNode, greyFilter } from '../engine';

/** Whether a node is marked grey; undefined for those that can't be. */
const mark = (node: DisplayNode): boolean | undefined => (node as { isGray?: boolean }).isGray;

/**
 * Draws grey what is marked grey. A branch that is grey throughout takes one filter at its top; where a part
 * of it was given its colours back, the other parts are greyed one by one.
 */
export function updateGrey(changed: DisplayNode): void {
  let top = changed;
  for (let node = changed.parent; node; node = node.parent) {
    if (mark(node) || (mark(node) === false && node.filters?.includes(greyFilter()))) top = node;
  }
  apply(top, false);
}

function apply(node: DisplayNode, above: boolean): void {
  const whole = mark(node) === true && isWhollyGrey(node);
  setFilter(node, whole && !above);
  for (const child of node.children) apply(child, above || whole);
}

function isWhollyGrey(node: DisplayNode): boolean {
  if (mark(node) === false) return false;
  return node.children.every(isWhollyGrey);
}

function setFilter(node: DisplayNode, on: boolean): void {
  const filter = greyFilter();
  const now = node.filters ?? [];
  if (now.includes(filter) === on) return;
  node.filters = on ? [...now, filter] : now.filter((one) => one !== filter);
}
