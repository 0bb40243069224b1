import { type ComposeEntry, ComposeModel } from '../../../model/equipment/ComposeModel';
import { RoleModel } from '../../../model/role/RoleModel';

const MAIN = 1;
const GROUP = 2;
const byId = (a: ComposeEntry, b: ComposeEntry) => a.id - b.id;

/** The groups of recipes in two levels, of which one of each is open. */
export class ComposeLines {
  /** What the list shows: the first level, and under the open one its groups. */
  list: ComposeEntry[] = [];
  /** What is to be chosen in the open group; 0 for nothing. */
  initItemId = 0;
  private mainmenu: ComposeEntry[] = [];
  private secondmenu: ComposeEntry[] = [];

  get openGroupId(): number | undefined {
    return this.secondmenu.find(({ state }) => state === 1)?.id;
  }

  clear(): void {
    this.list = [];
    this.initItemId = 0;
  }

  /** Finds the groups of a page in which the player sees recipes. */
  build(comType: number): void {
    const main = new Map<number, ComposeEntry>();
    const second = new Map<number, ComposeEntry>();
    const add = (to: Map<number, ComposeEntry>, entry: Pick<ComposeEntry, 'id'> & Partial<ComposeEntry>) => {
      if (!to.has(entry.id)) to.set(entry.id, { name: '', state: 0, btntype: MAIN, c: [], num: 0, ...entry });
    };
    for (const row of ComposeModel.ins().getOffered(comType)) {
      const { type, typeName, secondType, secondTypeName, showReincarnation: minTurn } = row;
      add(main, { id: type, one: type, two: -1, name: typeName, minTurn });
      add(second, {
        ...{ id: secondType, one: type, two: secondType, name: secondTypeName, minTurn },
        btntype: GROUP,
      });
    }
    this.mainmenu = [...main.values()].sort(byId);
    this.secondmenu = [...second.values()].sort(byId);
  }

  /** Lists everything closed but for the group that is wanted; returns the line to click. */
  open(comType: number, target: number, group: number): number {
    this.initItemId = Math.max(target, 0);
    this.recount(comType);
    for (const entry of [...this.mainmenu, ...this.secondmenu]) entry.state = 0;
    this.list = this.mainmenu.filter(({ c }) => c.length > 0);
    const wanted = this.list.flatMap(({ c }) => c).find((child) => this.isWanted(child, target, group));
    if (!wanted) return 0;
    const main = this.list.find(({ c }) => c.includes(wanted));
    if (main) this.unfold(main);
    return this.list.indexOf(wanted);
  }

  /** Counts anew how often things can be made. */
  recount(comType: number): void {
    const { zslevel } = RoleModel.ins().info;
    for (const main of this.mainmenu) {
      main.c = this.secondmenu.filter(
        ({ id, minTurn = 0 }) =>
          Math.floor(id / 100) === main.id && zslevel >= minTurn && ComposeModel.ins().hasComCfg(id),
      );
      for (const child of main.c) {
        const { arr, num } = ComposeModel.ins().getComposeInfobyType(child.id, comType);
        Object.assign(child, { c: arr, num });
      }
      main.c = main.c.filter(({ c }) => c.length > 0);
      main.num = main.c.reduce((sum, { num }) => sum + num, 0);
    }
  }

  /** Opens or closes a line. Returns the group that is open then, or that it was open already. */
  click(index: number): ComposeEntry | undefined | 'same' {
    const entry = this.list[index];
    if (!entry) return undefined;
    if (entry.btntype === GROUP) return entry.state === 1 ? 'same' : this.openGroup(entry);
    if (entry.state === 1) {
      entry.state = 0;
      this.fold();
      return undefined;
    }
    this.unfold(entry);
    return this.openGroup(entry.c.find(({ num }) => num > 0) ?? entry.c[0]);
  }

  private openGroup(group: ComposeEntry): ComposeEntry {
    for (const one of this.secondmenu) one.state = one === group ? 1 : 0;
    return group;
  }

  private fold(): void {
    this.list = this.list.filter(({ btntype }) => btntype === MAIN);
  }

  private unfold(main: ComposeEntry): void {
    this.fold();
    for (const one of this.list) one.state = one === main ? 1 : 0;
    this.list.splice(this.list.indexOf(main) + 1, 0, ...main.c);
  }

  private isWanted({ id, c, num }: ComposeEntry, target: number, group: number): boolean {
    if (group > 0) return id === group;
    if (target > 0) return c.some((one) => one.id === target);
    if (num <= 0) return false;
    const first = c.find((one) => one.num > 0 && !ComposeModel.ins().isNoTips(one.id));
    if (first) this.initItemId = first.id;
    return first !== undefined;
  }
}
