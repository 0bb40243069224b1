import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { firstBy } from '../../core/lookups';
import { BagModel } from '../item/BagModel';
import { listOf, type SItem } from '../item/SItem';

/** A mount. Its speeds say how much faster it makes the player, in hundredths of a percent. */
interface MountRow {
  moveSpeedPeace: number;
  moveSpeedFight: number;
  /** Id of the figure that windows show. */
  mod: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Mount: Table<MountRow>;
    MountEntry: Table<{ score: number }>;
    MountEquipEntry: Table<{ attributeType: number; name: string }>;
  }
}

/** A random attribute of a mount or of a piece of its equipment. */
type MountAttribute = readonly [type: number, level: number, value: number, score: number];

const SPACE = '&nbsp;';

/** The player's mount and its equipment. */
export class MountModel extends BaseClass {
  /** Slot of the mount. The four slots after it are for the mount's equipment. */
  static readonly MOUNT_INVEN = 17;
  static readonly MOUNT_INV_18 = 18;
  static readonly MOUNT_INV_19 = 19;
  static readonly MOUNT_INV_20 = 20;
  static readonly MOUNT_INV_21 = 21;
  /** Colours of random attributes, for the levels from 1 on. */
  readonly mountColorArr = ['#00FF00', '#379AFF', '#F300FF', '#EE6622', '#FF0000'];
  /** 1 while the player rides, otherwise 0. */
  mountState = 0;

  /** The mount (or the piece of its equipment) that the player has put into a slot. */
  worn(slot: number): SItem | undefined {
    return BagModel.ins().getItemInfoByInventorytype(BagModel.ID_EQUIP, slot);
  }

  /** The row of the mount that the player has; null for none. */
  get wearHorseCfg(): MountRow | null {
    const mount = this.worn(MountModel.MOUNT_INVEN);
    if (!mount) return null;
    return this.getMountCfg(mount.configId) ?? null;
  }

  getMountCfg(itemId: number): MountRow | undefined {
    return ConfigData.ins().Mount[itemId];
  }

  /** Score of an item without its random attributes. */
  getMountBasePinFen(itemId: number): number {
    return ConfigData.ins().MountEntry[itemId]?.score ?? 0;
  }

  /** Whether an attribute is a percentage. Its value is in hundredths of a percent. */
  getProV(type: number): boolean {
    return this.attribute(type)?.isPer2 === 1;
  }

  /** Name of an attribute. */
  getAttTypeStr(type: number): string | null {
    return this.attribute(type)?.name2 ?? null;
  }

  randomAttributes({ mergeData }: SItem): readonly MountAttribute[] {
    return listOf(mergeData) as unknown as MountAttribute[];
  }

  /** Score of an item with its random attributes. */
  scoreOf(item: SItem): number {
    const scores = this.randomAttributes(item).map(([, , , score]) => score);
    return scores.reduce((sum, score) => sum + score, this.getMountBasePinFen(item.configId));
  }

  /** The lines of a tip for an item's random attributes, each one in the colour of its level. */
  getMountTip(entries: readonly unknown[]): string {
    return (entries as readonly MountAttribute[]).map((attribute) => this.getTipLine(attribute)).join('');
  }

  private getTipLine([type, level, value]: MountAttribute): string {
    const rows = Object.values(ConfigData.ins().MountEquipEntry);
    const row = rows.findLast(({ attributeType }) => attributeType === type);
    const shownValue = this.getProV(type) ? `${value / 100}%` : value;
    const text = row ? `Lv.${level}${SPACE}${row.name}：${shownValue}` : '';
    const colour = row ? this.mountColorArr[level - 1] : '';
    return `${SPACE.repeat(6)}<font color='${colour}'>${text}</font><br>`;
  }

  /** Whether an item is better than the one in its slot, or the slot is empty. */
  toMountEquip(item: SItem): boolean {
    const worn = this.worn(item.getLocalInfo?.inventorytype ?? 0);
    return !worn || this.scoreOf(worn) < this.scoreOf(item);
  }

  /** Whether an item is useless, because the one in its slot has at least the same score and the same stage. */
  conMountEquip(item: SItem): boolean {
    const worn = this.worn(item.getLocalInfo?.inventorytype ?? 0);
    if (!worn || this.scoreOf(worn) < this.scoreOf(item)) return false;
    return (worn.getLocalInfo?.advance ?? 0) >= (item.getLocalInfo?.advance ?? 0);
  }

  private attribute(type: number) {
    return firstBy(ConfigData.ins().PlayerBattleNum, { type });
  }
}
