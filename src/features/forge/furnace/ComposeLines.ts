import { type ComposeEntry, ComposeModel } from '../../../model/equipment/ComposeModel';
import { RoleModel } from '../../../model/role/RoleModel';

/** Value of `btntype` for a line that stands for a group. */
const GROUP = 1;
/** Value of `btntype` for a line that stands for a subgroup. */
const SUBGROUP = 2;
const byId = (a: ComposeEntry, b: ComposeEntry) => a.id - b.id;

/** The list of recipes. It has groups and subgroups; one of each is open at a time. */
export class ComposeLines {
  /** The visible lines: all groups, and the subgroups of the open group. */
  list: ComposeEntry[] = [];
  /** The item to select in the open subgroup; 0 for none. */
  initItemId = 0;
  /** All groups. */
  private mainmenu: ComposeEntry[] = [];
  /** All subgroups. */
  private secondmenu: ComposeEntry[] = [];

  /** Id of the open subgroup. */
  get openGroupId(): number | undefined {
    return this.secondmenu.find(({ state }) => state === 1)?.id;
  }

  clear(): void {
    this.list = [];
    this.initItemId = 0;
  }

  /** Finds the groups and subgroups of a page that have recipes for the player. */
  build(comType: number): void {
    const groups = new Map<number, ComposeEntry>();
    const subgroups = new Map<number, ComposeEntry>();
    for (const row of ComposeModel.ins().getOffered(comType)) {
      const { type: group, typeName, secondType: subgroup, secondTypeName, showReincarnation: minTurn } = row;
      const common = { one: group, minTurn, state: 0, num: 0 };
      if (!groups.has(group))
        groups.set(group, { ...common, id: group, two: -1, name: typeName, btntype: GROUP, c: [] });
      if (!subgroups.has(subgroup)) {
        subgroups.set(subgroup, {
          ...common,
          id: subgroup,
          two: subgroup,
          name: secondTypeName,
          btntype: SUBGROUP,
          c: [],
        });
      }
    }
    this.mainmenu = [...groups.values()].sort(byId);
    this.secondmenu = [...subgroups.values()].sort(byId);
  }

  /**
   * Closes everything but the group that is asked for, and returns the index of the line to click. `target` is an item
   * to make, `group` a subgroup. Without them, it is the first subgroup in which the player can make something.
   */
  open(comType: number, target: number, group: number): number {
    this.initItemId = Math.max(target, 0);
    this.recount(comType);
    for (const entry of [...this.mainmenu, ...this.secondmenu]) entry.state = 0;
    this.list = this.mainmenu.filter(({ c }) => c.length > 0);
    const wanted = this.list.flatMap(({ c }) => c).find((child) => this.isWanted(child, target, group));
    if (!wanted) return 0;
    const parent = this.list.find(({ c }) => c.includes(wanted));
    if (parent) this.unfold(parent);
    return this.list.indexOf(wanted);
  }

  /** Counts again how many items the player can make, for all groups and subgroups. */
  recount(comType: number): void {
    for (const group of this.mainmenu) {
      const subgroups = this.secondmenu.filter((subgroup) => isShownIn(group, subgroup));
      for (const subgroup of subgroups) {
        const { arr, num } = ComposeModel.ins().getComposeInfobyType(subgroup.id, comType);
        subgroup.c = arr;
        subgroup.num = num;
      }
      group.c = subgroups.filter(({ c }) => c.length > 0);
      group.num = group.c.reduce((sum, { num }) => sum + num, 0);
    }
  }

  /**
   * Handles a click on a line. Returns the subgroup that is open afterwards, `undefined` if everything is closed, or
   * "same" if the clicked subgroup was open before.
   */
  click(index: number): ComposeEntry | undefined | 'same' {
    const entry = this.list[index];
    if (!entry) return undefined;
    if (entry.btntype === SUBGROUP) return entry.state === 1 ? 'same' : this.openGroup(entry);
    if (entry.state === 1) {
      entry.state = 0;
      this.fold();
      return undefined;
    }
    this.unfold(entry);
    return this.openGroup(entry.c.find(({ num }) => num > 0) ?? entry.c[0]);
  }

  private openGroup(subgroup: ComposeEntry): ComposeEntry {
    for (const entry of this.secondmenu) entry.state = entry === subgroup ? 1 : 0;
    return subgroup;
  }

  /** Hides all subgroups. */
  private fold(): void {
    this.list = this.list.filter(({ btntype }) => btntype === GROUP);
  }

  /** Shows the subgroups of one group, and hides all others. */
  private unfold(group: ComposeEntry): void {
    this.fold();
    for (const entry of this.list) entry.state = entry === group ? 1 : 0;
    this.list.splice(this.list.indexOf(group) + 1, 0, ...group.c);
  }

  /**
   * Whether a subgroup is the one that `open` looks for. If it looks for anything that the player can make, this also
   * stores the first such item in `initItemId`.
   */
  private isWanted({ id, c, num }: ComposeEntry, target: number, group: number): boolean {
    if (group > 0) return id === group;
    if (target > 0) return c.some((item) => item.id === target);
    if (num <= 0) return false;
    const makeable = c.find((item) => item.num > 0 && !ComposeModel.ins().isNoTips(item.id));
    if (makeable) this.initItemId = makeable.id;
    return makeable !== undefined;
  }
}

/** Whether a subgroup belongs to a group, and the player's reincarnation level is high enough to see it. */
function isShownIn(group: ComposeEntry, { id, minTurn = 0 }: ComposeEntry): boolean {
  if (Math.floor(id / 100) !== group.id) return false;
  return RoleModel.ins().info.zslevel >= minTurn && ComposeModel.ins().hasComCfg(id);
}
