import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';

/** A possible drop of a boss. Drops of the kind `SHOWN` are in the list that players see. */
type DropPair = readonly [kind: number, dropId: number];

/** The possible drops of a creature. */
interface CreatureDropInfoRow {
  /** Id of the creature. */
  entryid: number;
  dropId: readonly DropPair[];
  /** 0 if players can't see the list of drops. */
  showNum: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    CreatureDropInfo: Table<CreatureDropInfoRow>;
    /** The item of each drop. */
    CreatureDropPackageInfo: Table<{ dropId: number; itemId: number }>;
  }
}

/** Kind of the drops that players see in a list. */
const SHOWN = 1;

/** The possible drops of bosses. */
export class BossBloodModel extends BaseClass {
  /** The rows of the table of drops, by the creature's id. Null until they are needed. */
  private rows: Map<number, CreatureDropInfoRow[]> | null = null;
  /** The id of each drop's item, by the drop's id. Null until it is needed. */
  private items: Map<number, number> | null = null;
  /** Cached results of `getBossDrapById`, by the creature's id. */
  private readonly dropArr = new Map<number, readonly DropPair[]>();

  /** The rows of a creature in the table of drops. */
  getBossInfo(entry: number): readonly CreatureDropInfoRow[] | undefined {
    this.rows ??= groupRows();
    return this.rows.get(entry);
  }

  /** All possible drops of a creature. */
  getBossDrapById(entry: number): readonly DropPair[] {
    let pairs = this.dropArr.get(entry);
    if (!pairs) {
      pairs = (this.getBossInfo(entry) ?? []).flatMap(({ dropId }) => dropId);
      this.dropArr.set(entry, pairs);
    }
    return pairs;
  }

  /** The item of a drop; 0 for none. */
  getBossDrapItemArrById(dropId: number): number {
    this.items ??= new Map(
      Object.values(ConfigData.ins().CreatureDropPackageInfo).map((row) => [row.dropId, row.itemId]),
    );
    return this.items.get(dropId) ?? 0;
  }

  /** Ids of the items that players see in the list of a creature's drops. */
  shownItems(entry: number): number[] {
    return this.getBossDrapById(entry)
      .filter(([kind]) => kind === SHOWN)
      .map(([, dropId]) => this.getBossDrapItemArrById(dropId))
      .filter((item) => item !== 0);
  }

  /** Whether players can see the list of a creature's drops. */
  showsDrops(entry: number): boolean {
    return (this.getBossInfo(entry)?.[0]?.showNum ?? 0) > 0;
  }
}

/** The rows of the table of drops, by the creature's id. */
function groupRows(): Map<number, CreatureDropInfoRow[]> {
  const groups = new Map<number, CreatureDropInfoRow[]>();
  for (const row of Object.values(ConfigData.ins().CreatureDropInfo)) {
    const group = groups.get(row.entryid);
    if (group) group.push(row);
    else groups.set(row.entryid, [row]);
  }
  return groups;
}
