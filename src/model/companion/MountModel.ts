import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { firstBy } from '../../core/lookups';
import { BagModel } from '../item/BagModel';
import { listOf, type SItem } from '../item/SItem';

/** How fast a mount is while the player rides and while he walks, in hundredths of a percent. */
interface MountRow {
  moveSpeedPeace: number;
  moveSpeedFight: number;
  /** Its figure for windows. */
  mod: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Mount: Table<MountRow>;
    MountEntry: Table<{ score: number }>;
    MountEquipEntry: Table<{ attributeType: number; name: string }>;
  }
}

/** A random attribute of a mount or of its equipment. */
type MountAttribute = readonly [type: number, level: number, value: number, score: number];

const SPACE = '&nbsp;';

/** What the player rides, and what its equipment is worth. */
export class MountModel extends BaseClass {
  static readonly MOUNT_INVEN = 17;
  static readonly MOUNT_INV_18 = 18;
  static readonly MOUNT_INV_19 = 19;
  static readonly MOUNT_INV_20 = 20;
  static readonly MOUNT_INV_21 = 21;
  /** By the level of an attribute, from 1 on. */
  readonly mountColorArr = ['#00FF00', '#379AFF', '#F300FF', '#EE6622', '#FF0000'];
  /** 1 while the player rides. */
  mountState = 0;

  worn(slot: number): SItem | undefined {
    return BagModel.ins().getItemInfoByInventorytype(BagModel.ID_EQUIP, slot);
  }

  get wearHorseCfg(): MountRow | null {
    const mount = this.worn(MountModel.MOUNT_INVEN);
    return (mount && this.getMountCfg(mount.configId)) ?? null;
  }

  getMountCfg(itemId: number): MountRow | undefined {
    return ConfigData.ins().Mount[itemId];
  }

  getMountBasePinFen(itemId: number): number {
    return ConfigData.ins().MountEntry[itemId]?.score ?? 0;
  }

  /** Whether an attribute counts in hundredths of a percent. */
  getProV(type: number): boolean {
    return this.attribute(type)?.isPer2 === 1;
  }

  getAttTypeStr(type: number): string | null {
    return this.attribute(type)?.name2 ?? null;
  }

  randomAttributes({ mergeData }: SItem): readonly MountAttribute[] {
    return listOf(mergeData) as unknown as MountAttribute[];
  }

  /** The worth of a piece, with its random attributes. */
  scoreOf(item: SItem): number {
    const extra = this.randomAttributes(item).reduce((sum, [, , , score]) => sum + score, 0);
    return this.getMountBasePinFen(item.configId) + extra;
  }

  /** One line for each random attribute, in the colour of its level. */
  getMountTip(entries: readonly unknown[]): string {
    const names = Object.values(ConfigData.ins().MountEquipEntry);
    return (entries as readonly MountAttribute[])
      .map(([type, level, value]) => {
        const row = names.findLast(({ attributeType }) => attributeType === type);
        const shown = this.getProV(type) ? `${value / 100}%` : value;
        const text = row ? `Lv.${level}${SPACE}${row.name}：${shown}` : '';
        return `${SPACE.repeat(6)}<font color='${row ? this.mountColorArr[level - 1] : ''}'>${text}</font><br>`;
      })
      .join('');
  }

  /** Whether a piece beats what is worn in its place. */
  toMountEquip(item: SItem): boolean {
    const worn = this.worn(item.getLocalInfo?.inventorytype ?? 0);
    return !worn || this.scoreOf(worn) < this.scoreOf(item);
  }

  /** Whether what is worn in a piece's place makes it useless: at least its score, and at least its advance. */
  conMountEquip(item: SItem): boolean {
    const worn = this.worn(item.getLocalInfo?.inventorytype ?? 0);
    if (!worn || this.scoreOf(worn) < this.scoreOf(item)) return false;
    return (worn.getLocalInfo?.advance ?? 0) >= (item.getLocalInfo?.advance ?? 0);
  }

  private attribute(type: number) {
    return firstBy(ConfigData.ins().PlayerBattleNum, { type });
  }
}
