import { type DisplayNode, greyFilter } from '../engine';

/** Whether a node is to be drawn in grey; undefined for nodes that aren't interface objects. */
const isGray = (node: DisplayNode): boolean | undefined => (node as { isGray?: boolean }).isGray;

/**
 * Draws nodes in grey after their `isGray` has changed. If everything in a branch is grey, the filter is set once, on
 * the node at its top. If some objects keep their colours, the filter is set on each of the others.
 */
export function updateGrey(changed: DisplayNode): void {
  let top = changed;
  for (let node = changed.parent; node; node = node.parent) {
    const hadFilter = isGray(node) === false && node.filters?.includes(greyFilter());
    if (isGray(node) || hadFilter) top = node;
  }
  updateFilters(top, false);
}

/** `isCovered`: a node further up has the filter already. */
function updateFilters(node: DisplayNode, isCovered: boolean): void {
  const isWhole = isGray(node) === true && isWhollyGrey(node);
  setFilter(node, isWhole && !isCovered);
  for (const child of node.children) updateFilters(child, isCovered || isWhole);
}

function isWhollyGrey(node: DisplayNode): boolean {
  if (isGray(node) === false) return false;
  return node.children.every(isWhollyGrey);
}

function setFilter(node: DisplayNode, isOn: boolean): void {
  const filter = greyFilter();
  const filters = node.filters ?? [];
  if (filters.includes(filter) === isOn) return;
  node.filters = isOn ? [...filters, filter] : filters.filter((other) => other !== filter);
}
