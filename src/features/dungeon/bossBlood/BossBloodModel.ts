import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';

/** A drop of a boss: its kind (1 shows in lists) and its package. */
type DropPair = readonly [kind: number, dropId: number];

interface CreatureDropInfoRow {
  entryid: number;
  dropId: readonly DropPair[];
  showNum: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    CreatureDropInfo: Table<CreatureDropInfoRow>;
    CreatureDropPackageInfo: Table<{ dropId: number; itemId: number }>;
  }
}

const SHOWN = 1;

/** What bosses may leave behind. */
export class BossBloodModel extends BaseClass {
  private rows: Map<number, CreatureDropInfoRow[]> | null = null;
  private packages: Map<number, number> | null = null;
  private readonly dropArr = new Map<number, readonly DropPair[]>();

  getBossInfo(entry: number): readonly CreatureDropInfoRow[] | undefined {
    if (!this.rows) {
      this.rows = new Map();
      for (const row of Object.values(ConfigData.ins().CreatureDropInfo)) {
        const known = this.rows.get(row.entryid);
        if (known) known.push(row);
        else this.rows.set(row.entryid, [row]);
      }
    }
    return this.rows.get(entry);
  }

  getBossDrapById(entry: number): readonly DropPair[] {
    let pairs = this.dropArr.get(entry);
    if (!pairs) {
      pairs = (this.getBossInfo(entry) ?? []).flatMap(({ dropId }) => dropId);
      this.dropArr.set(entry, pairs);
    }
    return pairs;
  }

  /** The item of a drop package; 0 for none. */
  getBossDrapItemArrById(dropId: number): number {
    this.packages ??= new Map(
      Object.values(ConfigData.ins().CreatureDropPackageInfo).map((row) => [row.dropId, row.itemId]),
    );
    return this.packages.get(dropId) ?? 0;
  }

  /** The items that lists of the boss's drops show. */
  shownItems(entry: number): number[] {
    return this.getBossDrapById(entry)
      .filter(([kind]) => kind === SHOWN)
      .map(([, dropId]) => this.getBossDrapItemArrById(dropId))
      .filter((item) => item !== 0);
  }

  /** Whether players may look at them at all. */
  showsDrops(entry: number): boolean {
    return (this.getBossInfo(entry)?.[0]?.showNum ?? 0) > 0;
  }
}
