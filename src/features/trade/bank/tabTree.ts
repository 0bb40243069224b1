import { ConfigData, type Table } from '../../../core/ConfigData';

/** A tab of the trading bank; its first row of a kind names it, further ones add to it. */
interface TabRow {
  ID: number;
  firstID: number;
  firstTab: string;
  secondID: number;
  secondTab: string;
  thirdID: number;
  thirdTab: string;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    TabClassification: Table<TabRow>;
  }
}

const [TAB, GROUP, MEMBER] = [0, 1, 2];

/** A tab of the window, a group beside its list, or a member of that. */
export class TradeTabNode {
  readonly id: number;
  /** The tab of the window that it belongs to, from 1. */
  readonly belongPnl: number;
  readonly name: string;
  readonly one: number;
  readonly two: number;
  /** 1 while it is open or chosen. */
  state = 0;
  readonly children: TradeTabNode[] = [];

  constructor(
    readonly cfg: TabRow,
    readonly btnType: number,
  ) {
    this.id = cfg.ID;
    this.belongPnl = cfg.firstID;
    this.name = [cfg.firstTab, cfg.secondTab, cfg.thirdTab][btnType];
    this.one = cfg.secondID;
    this.two = cfg.thirdID;
  }

  get isGroup(): boolean {
    return this.btnType === GROUP;
  }
}

function addRow(root: TradeTabNode, row: TabRow): void {
  if (row.secondID === 0) return;
  const known = root.children.find(({ one }) => one === row.secondID);
  const group = known ?? new TradeTabNode(row, GROUP);
  if (!known) root.children.push(group);
  if (known || row.thirdID !== 0) group.children.push(new TradeTabNode(row, MEMBER));
}

/** The tabs of the window, in their order, each with the groups beside its list. */
export function buildTabs(): TradeTabNode[] {
  const roots = new Map<number, TradeTabNode>();
  for (const row of Object.values(ConfigData.ins().TabClassification)) {
    const root = roots.get(row.firstID) ?? new TradeTabNode(row, TAB);
    roots.set(row.firstID, root);
    addRow(root, row);
  }
  return [...roots.values()].sort((a, b) => a.belongPnl - b.belongPnl);
}

/**
 * Chooses one of the groups and members that are seen: a group opens or closes, and its first member is chosen
 * with it. The list is changed in place; returns where the choice stands in it. `isFirst` never closes.
 */
export function changeTabShow(index: number, nodes: TradeTabNode[], isFirst = false): number {
  const chosen = nodes[index];
  if (!chosen) return index;
  if (!chosen.isGroup) {
    for (const node of nodes) if (!node.isGroup) node.state = node === chosen ? 1 : 0;
    return index;
  }
  const opens = isFirst || chosen.state === 0;
  const groups = nodes.filter(({ isGroup }) => isGroup);
  for (const group of groups) group.state = group === chosen && opens ? 1 : 0;
  const members = opens ? chosen.children : [];
  for (const [i, member] of members.entries()) member.state = i === 0 ? 1 : 0;
  const place = groups.indexOf(chosen);
  nodes.splice(0, nodes.length, ...groups.slice(0, place + 1), ...members, ...groups.slice(place + 1));
  return members.length > 0 ? place + 1 : place;
}
