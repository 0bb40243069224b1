import type { UI_Floor } from '../../../gen/Tower';
import type { List } from '../../../toolkit';

const SHOWN = 5;
const Page = { ahead: 0, current: 1, passed: 2 } as const;

/** The lowest of the five floors that are shown around the current one. */
export function lowestShown(current: number, top: number): number {
  if (current < SHOWN) return 1;
  return current < top ? current - 3 : Math.max(top - SHOWN + 1, 1);
}

/** Shows where the player is in the tower, the highest floor on top. */
export function showFloors(list: List, current: number, top: number): void {
  const lowest = lowestShown(current, top);
  const count = Math.min(SHOWN, top);
  list.itemRenderer = (i, cell) => {
    const { m_c1, m_num } = cell as UI_Floor;
    const floor = lowest + count - 1 - i;
    m_c1.selectedIndex = floor === current ? Page.current : floor < current ? Page.passed : Page.ahead;
    m_num.text = `${floor}`;
  };
  list.numItems = count;
}
