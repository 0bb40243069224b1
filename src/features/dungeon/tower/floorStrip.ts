import type { UI_Floor } from '../../../gen/Tower';
import type { List } from '../../../toolkit';

/** Number of floors that the list shows. */
const SHOWN = 5;
/** Pages of a floor in the list: the player hasn't reached it yet, is there now, or has cleared it. */
const Page = { ahead: 0, current: 1, passed: 2 } as const;

/** Returns the lowest of the five floors that are shown around the current one. `top` is the highest of the tower. */
export function lowestShown(current: number, top: number): number {
  if (current < SHOWN) return 1;
  return current < top ? current - 3 : Math.max(top - SHOWN + 1, 1);
}

function pageOf(floor: number, current: number): number {
  if (floor === current) return Page.current;
  return floor < current ? Page.passed : Page.ahead;
}

/** Fills a list with the floors around the current one. The highest floor comes first. */
export function showFloors(list: List<UI_Floor>, current: number, top: number): void {
  const count = Math.min(SHOWN, top);
  const highest = lowestShown(current, top) + count - 1;
  list.itemRenderer = (i, cell) => {
    const { m_c1, m_num } = cell;
    const floor = highest - i;
    m_c1.selectedIndex = pageOf(floor, current);
    m_num.text = `${floor}`;
  };
  list.numItems = count;
}
