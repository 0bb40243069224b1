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

/** Items that give gold when they are used. */
const GOLD_ITEMS = [1019004, 1019005, 1019006, 1019007, 1019008];
/** The `type` of items that the player uses, for example potions. */
const USABLE = ItemConst.BIG_TYPE_0;
const EQUIPMENT = ItemConst.BIG_TYPE_1;
const MATERIAL = ItemConst.BIG_TYPE_2;
/** Pieces with at least this value in `flags` belong to a reincarnation suit. */
const SUIT_FLAG = 2;

/**
 * Tells what kind of item an id belongs to, and what the player can do with the item. For an unknown id, all answers
 * are false.
 */
export abstract class ItemRules extends ItemStore {
  isItemEquip(id: number): boolean {
    return this.check(id, ({ type }) => type === EQUIPMENT);
  }

  isItemGodEquip(id: number): boolean {
    return this.check(id, ({ type, inventorytype }) => type === EQUIPMENT && isGodSlot(inventorytype));
  }

  isEquipCanStren(id: number): boolean {
    return this.check(id, ({ type, isStrengthen }) => type === EQUIPMENT && isStrengthen === 1);
  }

  isSkillBook(id: number): boolean {
    return this.check(id, ({ type, subtype }) => {
      if (type === MATERIAL) return subtype === 3;
      return type === USABLE && subtype === ItemConst.SUBTYPE_0_7;
    });
  }

  /** Whether an item gives experience. A pop-up offers such an item when the player gets it. */
  isExpPop(id: number): boolean {
    return this.isKind(id, USABLE, ItemConst.SUBTYPE_0_12);
  }

  /** Whether the player can use several of an item at once. */
  isBatchUse(id: number): boolean {
    return this.check(
      id,
      ({ type, pageLanguage, itemstatscount }) => type === USABLE && pageLanguage > 1 && itemstatscount === 1,
    );
  }

  /** Whether an item is a box from which the player chooses his reward. */
  isUserAlertZX(id: number): boolean {
    return this.isKind(id, USABLE, 5);
  }

  isFashionPop(id: number): boolean {
    return this.isKind(id, USABLE, 6);
  }

  isPetPop(id: number): boolean {
    return this.isKind(id, USABLE, 15);
  }

  /** Whether an item raises the player directly to a certain reincarnation level. */
  isZhiSheng(id: number): boolean {
    return this.isKind(id, USABLE, 9);
  }

  /** Whether an item is used automatically when it comes into the pack. For gold, the player's settings decide. */
  isAutoUse(id: number): boolean {
    return this.check(id, ({ type, autoUse }) => {
      const isWantedGold = GOLD_ITEMS.includes(id) && SettingModel.ins().data.autoUseMoneyProp;
      return isWantedGold || (type === USABLE && autoUse === 1);
    });
  }

  /** Whether an item is used automatically after the windows have been told that it came into the pack. */
  isAutoUse2(id: number): boolean {
    return this.check(id, ({ type, autoUse2 }) => type === USABLE && autoUse2 === 1);
  }

  /** Whether an item is a fate item, which can be fused into a piece of equipment. */
  isBingJia(id: number): boolean {
    return this.isKind(id, MATERIAL, ItemConst.SUBTYPE_1_5);
  }

  isMergeItemMetrial(item: SItem): boolean {
    return isMergeMaterial(item);
  }

  /** Whether an item is a piece of equipment with a fusion. */
  isBingJiaEquip(item: SItem): boolean {
    return item.getLocalInfo?.type === EQUIPMENT && !isBlank(item.mergeData);
  }

  /** Whether a piece gives the player's job more attack than the worn one. */
  theEquipIsHigh(id: number): boolean {
    return this.check(id, (row) => {
      const worn = this.wornRow(row.inventorytype);
      const attack = ATTACKS[GConst.MYJOB] ?? '';
      return !worn || columnOf(worn, attack) < columnOf(row, attack);
    });
  }

  /**
   * Whether the player wears a piece that is good enough, so that he can recycle other pieces for this slot up to this
   * level.
   */
  theEquipCanRey(inventoryType: number, level: number): boolean {
    const worn = this.wornRow(inventoryType);
    return worn !== undefined && (worn.spquiredlevel > 0 || worn.requiredlevel >= level);
  }

  /** Whether the player wears this piece of a reincarnation suit, or a higher one in the same slot. */
  isWearInRole(id: number): boolean {
    return this.check(id, ({ inventorytype, spquiredlevel, flags }) => {
      const worn = this.wornRow(inventorytype);
      if (!worn || worn.flags < SUIT_FLAG) return false;
      return worn.spquiredlevel >= spquiredlevel && worn.flags >= flags;
    });
  }

  /** The table row of the piece that the player wears in a slot. */
  wornRow(inventoryType: number): ItemCfgRow | undefined {
    return this.getItemInfoByInventorytype(ContainerId.equip, inventoryType)?.getLocalInfo;
  }

  private isKind(id: number, type: number, subtype: number): boolean {
    return this.check(id, (row) => row.type === type && row.subtype === subtype);
  }

  private check(id: number, rule: (row: ItemCfgRow) => boolean): boolean {
    const row = this.getItemCfg(id);
    if (!row && id > 0) Logger.log(`缺少物品配置信息，物品id:${id}`);
    return row !== undefined && rule(row);
  }
}
