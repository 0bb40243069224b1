import type { UI_ComLeftItem } from '../../../gen/TradingBank';
import type { ItemClick, List } from '../../../toolkit';
import { changeTabShow, type TradeTabNode } from './tabTree';

const CHOSEN = '#ddbb66';
const PLAIN = '#8d7b50';
const WIDTH = 168;
const HEIGHTS = [0, 58, 50];
const ALL = '全部';

/** The groups beside a list of the trading bank; an open one has its members below it. */
export class SubTabs {
  private root: TradeTabNode | undefined;
  private nodes: TradeTabNode[] = [];
  private place = 0;

  constructor(
    private readonly list: List,
    private readonly onChosen: (node: TradeTabNode | undefined) => void,
  ) {
    list.itemRenderer = (i, cell) => this.showNode(this.nodes[i], cell as UI_ComLeftItem);
    list.listen<ItemClick>('clickItem', this, ({ index }) => this.choose(index));
  }

  /** The group or member that is chosen; none when the last click closed a group. */
  get chosen(): TradeTabNode | undefined {
    const node = this.nodes[this.place];
    return node?.state === 1 ? node : undefined;
  }

  /** Shows the groups of a tab. The first of them opens; one that is shown again keeps what was chosen. */
  open(root: TradeTabNode): void {
    if (root === this.root) {
      this.refresh();
      this.onChosen(this.chosen);
      return;
    }
    this.root = root;
    this.nodes = root.children;
    this.choose(0, true);
  }

  private choose(index: number, isFirst = false): void {
    this.place = changeTabShow(index, this.nodes, isFirst);
    this.refresh();
    this.list.scrollTo(this.place);
    this.onChosen(this.chosen);
  }

  private refresh(): void {
    this.list.numItems = this.nodes.length;
  }

  private showNode({ btnType, state, name }: TradeTabNode, cell: UI_ComLeftItem): void {
    cell.m_bg.url = `ui://TradingBank/btn${btnType}_${state}`;
    cell.title = name;
    cell.m_title.color = state === 1 ? CHOSEN : PLAIN;
    cell.setSize(WIDTH, HEIGHTS[btnType]);
  }
}

/** Whether a tab lists something of these classes. */
export const lists = (tab: TradeTabNode, classes: readonly number[] | undefined): boolean =>
  (tab.isGroup && tab.name === ALL) || (classes?.includes(tab.id) ?? false);
