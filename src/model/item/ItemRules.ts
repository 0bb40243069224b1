import { ItemConst } from '../../core/constants/ItemConst';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import type { ItemCfgRow } from '../../core/ResUrl';
import { SettingModel } from '../settings/SettingModel';
import { ATTACKS, columnOf } from './attributes';
import { ContainerId } from './ItemContainer';
import { ItemStore, isMergeMaterial } from './ItemStore';
import { isBlank, type SItem } from './SItem';
import { isGodSlot } from './strength';

/** Coins that can be turned into gold at once. */
const COIN_BAGS = [1019004, 1019005, 1019006, 1019007, 1019008];
const [TYPE_0, TYPE_1, TYPE_2] = [ItemConst.BIG_TYPE_0, ItemConst.BIG_TYPE_1, ItemConst.BIG_TYPE_2];

/** Says what kind of thing an item is and what may be done with it. */
export abstract class ItemRules extends ItemStore {
  isItemEquip(id: number): boolean {
    return this.check(id, ({ type }) => type === TYPE_1);
  }

  isItemGodEquip(id: number): boolean {
    return this.check(id, ({ type, inventorytype }) => type === TYPE_1 && isGodSlot(inventorytype));
  }

  isEquipCanStren(id: number): boolean {
    return this.check(id, ({ type, isStrengthen }) => type === TYPE_1 && isStrengthen === 1);
  }

  isSkillBook(id: number): boolean {
    return this.check(id, ({ type, subtype }) =>
      type === TYPE_2 ? subtype === 3 : type === TYPE_0 && subtype === ItemConst.SUBTYPE_0_7,
    );
  }

  /** Experience that the player is told of when it comes. */
  isExpPop(id: number): boolean {
    return this.isKind(id, TYPE_0, ItemConst.SUBTYPE_0_12);
  }

  /** Several can be used at once. */
  isBatchUse(id: number): boolean {
    return this.check(
      id,
      ({ type, pageLanguage, itemstatscount }) => type === TYPE_0 && pageLanguage > 1 && itemstatscount === 1,
    );
  }

  /** A box from which the player chooses. */
  isUserAlertZX(id: number): boolean {
    return this.isKind(id, TYPE_0, 5);
  }

  isFashionPop(id: number): boolean {
    return this.isKind(id, TYPE_0, 6);
  }

  isPetPop(id: number): boolean {
    return this.isKind(id, TYPE_0, 15);
  }

  /** Lifts the player to a turn. */
  isZhiSheng(id: number): boolean {
    return this.isKind(id, TYPE_0, 9);
  }

  /** Is used as soon as it comes into the pack. */
  isAutoUse(id: number): boolean {
    return this.check(id, ({ type, autoUse }) => {
      const isCoins = COIN_BAGS.includes(id) && SettingModel.ins().data.autoUseMoneyProp;
      return isCoins || (type === TYPE_0 && autoUse === 1);
    });
  }

  isAutoUse2(id: number): boolean {
    return this.check(id, ({ type, autoUse2 }) => type === TYPE_0 && autoUse2 === 1);
  }

  /** Can be melted into a piece of equipment. */
  isBingJia(id: number): boolean {
    return this.isKind(id, TYPE_2, ItemConst.SUBTYPE_1_5);
  }

  isMergeItemMetrial(item: SItem): boolean {
    return isMergeMaterial(item);
  }

  /** Something was melted into the piece. */
  isBingJiaEquip(item: SItem): boolean {
    return item.getLocalInfo?.type === TYPE_1 && !isBlank(item.mergeData);
  }

  /** The own job hits harder with it than with what is worn in its place. */
  theEquipIsHigh(id: number): boolean {
    return this.check(id, (row) => {
      const worn = this.wornRow(row.inventorytype);
      const attack = ATTACKS[GConst.MYJOB] ?? '';
      return !worn || columnOf(worn, attack) < columnOf(row, attack);
    });
  }

  /** What is worn is good enough to recycle pieces of that level. */
  theEquipCanRey(inventoryType: number, level: number): boolean {
    const worn = this.wornRow(inventoryType);
    return worn !== undefined && (worn.spquiredlevel > 0 || worn.requiredlevel >= level);
  }

  /** A suit piece that is worn counts for the suit of this one. */
  isWearInRole(id: number): boolean {
    return this.check(id, ({ inventorytype, spquiredlevel, flags }) => {
      const worn = this.wornRow(inventorytype);
      if (!worn || worn.flags < 2) return false;
      return worn.spquiredlevel >= spquiredlevel && worn.flags >= flags;
    });
  }

  /** The row of what is worn in a slot. */
  wornRow(inventoryType: number): ItemCfgRow | undefined {
    return this.getItemInfoByInventorytype(ContainerId.equip, inventoryType)?.getLocalInfo;
  }

  private isKind(id: number, type: number, subtype: number): boolean {
    return this.check(id, (row) => row.type === type && row.subtype === subtype);
  }

  /** Items that the table doesn't know fit no rule. */
  private check(id: number, rule: (row: ItemCfgRow) => boolean): boolean {
    const row = this.getItemCfg(id);
    if (!row && id > 0) Logger.log(`缺少物品配置信息，物品id:${id}`);
    return row !== undefined && rule(row);
  }
}
