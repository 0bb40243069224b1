import type { SItem } from './SItem';

/** The server's numbers for the containers. */
export const ContainerId = {
  equip: 0,
  pack: 1,
  store: 2,
  jewel: 3,
  jewelBag: 4,
  treasure: 5,
  /** Marks items that lie in no container, for example those that show a reward. */
  other: 9999,
} as const;

type Filter = (item: SItem) => boolean;

/**
 * Replaces an item of a list. `next` takes the place of `old`, or is added at the end if the list lacks `old`. Without
 * `next`, `old` is removed.
 */
function replaceIn(list: SItem[], old: SItem | undefined, next: SItem | null): void {
  const index = old ? list.indexOf(old) : -1;
  if (next && index >= 0) list[index] = next;
  else if (next) list.push(next);
  else if (index >= 0) list.splice(index, 1);
}

/**
 * Groups items by a number that `keyOf` returns, for example their configuration id. Items with the number 0 belong to
 * no group.
 */
class ItemGroups {
  private readonly groups = new Map<number, SItem[]>();

  constructor(private readonly keyOf: (item: SItem) => number) {}

  get(key: number): SItem[] | undefined {
    return this.groups.get(key);
  }

  replace(old: SItem | undefined, next: SItem | null): void {
    const oldKey = old ? this.keyOf(old) : 0;
    const nextKey = next ? this.keyOf(next) : 0;
    if (old && oldKey !== 0 && oldKey !== nextKey) this.remove(old, oldKey);
    if (!next || nextKey === 0) return;
    const group = this.groups.get(nextKey);
    if (group) replaceIn(group, oldKey === nextKey ? old : undefined, next);
    else this.groups.set(nextKey, [next]);
  }

  private remove(item: SItem, key: number): void {
    const group = this.groups.get(key) ?? [];
    replaceIn(group, item, null);
    if (group.length === 0) this.groups.delete(key);
  }
}

/** The items of one container. It has an index for each way in which items are looked up. */
export class ItemContainer {
  readonly list: SItem[] = [];
  readonly bySlot = new Map<number, SItem>();
  readonly byId = new Map<number, SItem>();
  readonly byConfig = new ItemGroups((item) => item.configId);
  readonly byType = new ItemGroups((item) => item.getLocalInfo?.inventorytype ?? 0);
  /** The lists that `filter` has returned. Each change of the container updates them. */
  private readonly filtered = new Map<Filter, SItem[]>();

  constructor(items: readonly SItem[] = [], filters: Iterable<Filter> = []) {
    for (const filter of filters) this.filtered.set(filter, []);
    for (const item of items) this.change(item.index, item);
  }

  /** Returns a new container with other items. It keeps a filtered list for each filter that was used on this one. */
  refill(items: readonly SItem[]): ItemContainer {
    return new ItemContainer(items, this.filtered.keys());
  }

  /** Puts an item into a slot and replaces the old one. With `null`, the slot becomes empty. */
  change(slot: number, next: SItem | null): void {
    const old = this.bySlot.get(slot);
    if (!old && !next) return;
    // When an item moves, the server may fill its new slot before it empties the old one. Then `byId` already contains
    // the moved item, which must stay.
    if (old && this.byId.get(old.id) === old) this.byId.delete(old.id);
    replaceIn(this.list, old, next);
    this.byConfig.replace(old, next);
    this.byType.replace(old, next);
    for (const [filter, list] of this.filtered) {
      const isListed = next?.getLocalInfo !== undefined && filter(next);
      replaceIn(list, old, isListed ? next : null);
    }
    if (next) {
      this.bySlot.set(slot, next);
      this.byId.set(next.id, next);
    } else this.bySlot.delete(slot);
  }

  /** The items that a filter accepts. The list is made only once; later changes of the container update it. */
  filter(filter: Filter): SItem[] {
    let list = this.filtered.get(filter);
    if (!list) {
      list = this.list.filter((item) => item.getLocalInfo && filter(item));
      this.filtered.set(filter, list);
    }
    return list;
  }
}
