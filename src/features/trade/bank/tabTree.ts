import { ConfigData, type Table } from '../../../core/ConfigData';

/**
 * A row of the table of tabs. It names a tab of the window (`first…`), a group in that tab (`second…`) and a member of
 * that group (`third…`). If an id is 0 or left out, the row has no group or no member.
 */
interface TabRow {
  ID: number;
  firstID: number;
  firstTab: string;
  secondID?: number;
  secondTab?: string;
  thirdID?: number;
  thirdTab?: string;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    TabClassification: Table<TabRow>;
  }
}

/** Values of `TradeTabNode.btnType`. */
const NodeKind = { tab: 0, group: 1, member: 2 } as const;

/** A tab of the window, a group in that tab, or a member of that group. */
export class TradeTabNode {
  readonly id: number;
  /** Number of the tab to which the node belongs, from 1. */
  readonly belongPnl: number;
  readonly name: string;
  /** Number of the group in its tab. */
  readonly one: number;
  /** Number of the member in its group. */
  readonly two: number;
  /** 1 while a group is open or a member is selected; otherwise 0. */
  state = 0;
  /** The groups of a tab, or the members of a group. */
  readonly children: TradeTabNode[] = [];

  constructor(
    readonly cfg: TabRow,
    readonly btnType: number,
  ) {
    this.id = cfg.ID;
    this.belongPnl = cfg.firstID;
    this.name = [cfg.firstTab, cfg.secondTab, cfg.thirdTab][btnType] ?? '';
    this.one = cfg.secondID ?? 0;
    this.two = cfg.thirdID ?? 0;
  }

  get isGroup(): boolean {
    return this.btnType === NodeKind.group;
  }
}

/** Adds the group and the member of a row to a tab. */
function addRow(root: TradeTabNode, row: TabRow): void {
  if (!row.secondID) return;
  const existingGroup = root.children.find(({ one }) => one === row.secondID);
  const group = existingGroup ?? new TradeTabNode(row, NodeKind.group);
  if (!existingGroup) root.children.push(group);
  // The first row of a group may have no member. Every further row adds one.
  if (existingGroup || row.thirdID) group.children.push(new TradeTabNode(row, NodeKind.member));
}

/** Creates the tabs of the window with their groups and members from the table. */
export function buildTabs(): TradeTabNode[] {
  const roots = new Map<number, TradeTabNode>();
  for (const row of Object.values(ConfigData.ins().TabClassification)) {
    const root = roots.get(row.firstID) ?? new TradeTabNode(row, NodeKind.tab);
    roots.set(row.firstID, root);
    addRow(root, row);
  }
  return [...roots.values()].sort((a, b) => a.belongPnl - b.belongPnl);
}

/**
 * Handles a click on the group or member at `index`. `nodes` are the visible ones, and are changed in place.
 *
 * A member is selected. A group opens below its button, its first member is selected, and the group that was open
 * closes. An open group closes, unless `isFirst` is true.
 *
 * Returns the index of the selected member, or of the group if it shows no members.
 */
export function changeTabShow(index: number, nodes: TradeTabNode[], isFirst = false): number {
  const clicked = nodes[index];
  if (!clicked) return index;
  if (clicked.isGroup) return toggleGroup(clicked, nodes, isFirst);
  for (const node of nodes) {
    if (!node.isGroup) node.state = node === clicked ? 1 : 0;
  }
  return index;
}

function toggleGroup(clicked: TradeTabNode, nodes: TradeTabNode[], isFirst: boolean): number {
  const opens = isFirst || clicked.state === 0;
  const groups = nodes.filter(({ isGroup }) => isGroup);
  for (const group of groups) group.state = group === clicked && opens ? 1 : 0;
  const members = opens ? clicked.children : [];
  for (const [i, member] of members.entries()) member.state = i === 0 ? 1 : 0;
  const groupIndex = groups.indexOf(clicked);
  const nextIndex = groupIndex + 1;
  nodes.splice(0, nodes.length, ...groups.slice(0, nextIndex), ...members, ...groups.slice(nextIndex));
  return members.length > 0 ? nextIndex : groupIndex;
}
