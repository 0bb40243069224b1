import type { SItem } from './SItem';

/** Numbers of the containers, and what marks records that lie in none. */
export const ContainerId = {
  equip: 0,
  pack: 1,
  store: 2,
  jewel: 3,
  jewelBag: 4,
  treasure: 5,
  other: 9999,
} as const;

type Belongs = (item: SItem) => boolean;

/** Puts a record where its predecessor stood, or at the end; one that doesn't belong leaves. */
function place(list: SItem[], old: SItem | undefined, next: SItem | null): void {
  const at = old ? list.indexOf(old) : -1;
  if (next && at >= 0) list[at] = next;
  else if (next) list.push(next);
  else if (at >= 0) list.splice(at, 1);
}

/** Lists of records by something that several have in common. */
class Shelves {
  private readonly lists = new Map<number, SItem[]>();

  constructor(private readonly keyOf: (item: SItem) => number) {}

  get(key: number): SItem[] | undefined {
    return this.lists.get(key);
  }

  change(old: SItem | undefined, next: SItem | null): void {
    const [from, to] = [old ? this.keyOf(old) : 0, next ? this.keyOf(next) : 0];
    if (old && from !== 0 && from !== to) {
      const list = this.lists.get(from) ?? [];
      place(list, old, null);
      if (list.length === 0) this.lists.delete(from);
    }
    if (!next || to === 0) return;
    const list = this.lists.get(to);
    if (list) place(list, from === to ? old : undefined, next);
    else this.lists.set(to, [next]);
  }
}

/** The items of one container, found by slot, by number, by kind and by what they are worn as. */
export class ItemContainer {
  readonly list: SItem[] = [];
  readonly bySlot = new Map<number, SItem>();
  readonly byId = new Map<number, SItem>();
  readonly byConfig = new Shelves((item) => item.configId);
  readonly byType = new Shelves((item) => item.getLocalInfo?.inventorytype ?? 0);
  /** Choices of the items that were asked for once, and are kept since. */
  private readonly choices = new Map<Belongs, SItem[]>();

  constructor(items: readonly SItem[] = [], choices: Iterable<Belongs> = []) {
    for (const belongs of choices) this.choices.set(belongs, []);
    for (const item of items) this.change(item.index, item);
  }

  /** The same container with other items. */
  refill(items: readonly SItem[]): ItemContainer {
    return new ItemContainer(items, this.choices.keys());
  }

  /** Puts an item on a slot in place of what lay there; none empties it. */
  change(slot: number, next: SItem | null): void {
    const old = this.bySlot.get(slot);
    if (!old && !next) return;
    // It may lie on another slot already.
    if (old && this.byId.get(old.id) === old) this.byId.delete(old.id);
    place(this.list, old, next);
    this.byConfig.change(old, next);
    this.byType.change(old, next);
    for (const [belongs, list] of this.choices) {
      const isChosen = next?.getLocalInfo !== undefined && belongs(next);
      place(list, old, isChosen ? next : null);
    }
    if (next) {
      this.bySlot.set(slot, next);
      this.byId.set(next.id, next);
    } else this.bySlot.delete(slot);
  }

  /** The items that a rule chooses, in step with every change from now on. */
  choose(belongs: Belongs): SItem[] {
    let list = this.choices.get(belongs);
    if (!list) {
      list = this.list.filter((item) => item.getLocalInfo && belongs(item));
      this.choices.set(belongs, list);
    }
    return list;
  }
}
