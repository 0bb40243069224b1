import type { UI_ComLeftItem } from '../../../gen/TradingBank';
import type { List } from '../../../toolkit';
import { changeTabShow, type TradeTabNode } from './tabTree';

const SELECTED_COLOUR = '#ddbb66';
const PLAIN_COLOUR = '#8d7b50';
/** Width of the buttons in pixels. */
const BUTTON_WIDTH = 168;
/** Heights of the buttons in pixels, by `TradeTabNode.btnType`. */
const BUTTON_HEIGHTS = [0, 58, 50];
/** Name of the group that contains all items. */
const ALL = '全部';

/**
 * The buttons at the left of a tab in the trading bank, which choose the kind of items. A group, such as "equipment",
 * opens and shows its members below it.
 */
export class SubTabs {
  /** The tab of the window to which the groups belong. */
  private root: TradeTabNode | undefined;
  /** The visible groups and members, from top to bottom. */
  private nodes: TradeTabNode[] = [];
  /** Index of the button that was clicked last, or of the member that was selected with it. */
  private selectedIndex = 0;

  /** `onSelect` is called after each click on a button, and when `open` has selected one. */
  constructor(
    private readonly list: List<UI_ComLeftItem>,
    private readonly onSelect: () => void,
  ) {
    list.itemRenderer = (i, cell) => this.showNode(this.nodes[i], cell);
    list.listen('clickItem', this, ({ index }) => this.select(index));
  }

  /** The selected group or member; undefined after a click that has closed a group. */
  get selected(): TradeTabNode | undefined {
    const node = this.nodes[this.selectedIndex];
    return node?.state === 1 ? node : undefined;
  }

  /** Shows the groups of a tab and opens the first one. If the tab was shown before, the selection stays. */
  open(root: TradeTabNode): void {
    if (root === this.root) {
      this.refresh();
      this.onSelect();
      return;
    }
    this.root = root;
    this.nodes = root.children;
    this.select(0, true);
  }

  private select(index: number, isFirst = false): void {
    this.selectedIndex = changeTabShow(index, this.nodes, isFirst);
    this.refresh();
    this.list.scrollTo(this.selectedIndex);
    this.onSelect();
  }

  private refresh(): void {
    this.list.numItems = this.nodes.length;
  }

  private showNode({ btnType, state, name }: TradeTabNode, cell: UI_ComLeftItem): void {
    cell.m_bg.url = `ui://TradingBank/btn${btnType}_${state}`;
    cell.title = name;
    cell.m_title.color = state === 1 ? SELECTED_COLOUR : PLAIN_COLOUR;
    cell.setSize(BUTTON_WIDTH, BUTTON_HEIGHTS[btnType]);
  }
}

/** Whether a group or member lists an item. `tabs` are the ids of all groups and members that list the item. */
export function isListedIn(node: TradeTabNode, tabs: readonly number[] = []): boolean {
  const containsAll = node.isGroup && node.name === ALL;
  return containsAll || tabs.includes(node.id);
}
