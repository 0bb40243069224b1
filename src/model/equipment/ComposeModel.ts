import { BaseClass } from '../../core/BaseClass';
import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { allBy } from '../../core/lookups';
import type { ItemCfgRow } from '../../core/ResUrl';
import { BagModel } from '../item/BagModel';
import { type Cost, firstMissing, isEnough, owned } from '../item/cost';
import { allMaterials, costsOf, type ItemsComposeRow } from '../item/recipes';
import { RoleModel } from '../role/RoleModel';
import { SkillModel } from '../skill/SkillModel';
import { EquipEnchantModel } from './EquipEnchantModel';
import { isFurnaceOpen } from './isFurnaceOpen';
import { MergeModel } from './MergeModel';

declare module '../item/recipes' {
  interface ItemsComposeRow {
    /** Id of the item that the recipe makes. */
    targetId: number;
    targetName: string;
    /** Id and name of the group that lists the recipe. */
    type: number;
    typeName: string;
    /** Id and name of the subgroup. The id is 100 times the group's id, plus a number. */
    secondType: number;
    secondTypeName: string;
    /**
     * The pages of the furnace (the window for making items) that list the recipe. The numbers `HIDDEN` and
     * `WITHOUT_RED_DOT` aren't pages.
     */
    show: readonly number[];
    /** The job that can use the recipe; 0 for every job. A number with two digits stands for two merged jobs. */
    job: number;
    /** The recipe appears on this day after the opening of the server. */
    openDay: number;
    /** Id of an item that the player must have to see the recipe; 0 for none. */
    preposeId: number;
    /** The reincarnation level that the player needs to see the recipe. */
    showReincarnation: number;
    /** The skill that the book teaches, if the recipe makes a skill book. */
    skillId: number;
  }
}

/** An item whose recipe gets no red dot, because the player has switched it off. */
export interface Unreminded {
  item_id: number;
}

/** A line in the list of recipes: a group, a subgroup, or an item to make. */
export interface ComposeEntry {
  name: string;
  id: number;
  /** 1 if the group is open in the list. */
  state: number;
  /** The kind of line: 1 for a group, 2 for a subgroup, 3 for an item. */
  btntype: number;
  /** The lines that appear below this line when it is open. */
  c: ComposeEntry[];
  /** How many the player can make now. */
  num: number;
  one?: number;
  two?: number;
  /** The reincarnation level that the player needs to see the group. */
  minTurn?: number;
}

/** A number in the column `show`. It means that the recipe isn't listed. */
const HIDDEN = 99;
/** A number in the column `show`. It means that the recipe gets no red dot. */
const WITHOUT_RED_DOT = 3;
/** A recipe whose `show` has a number at this index isn't listed. */
const HIDDEN_INDEX = 3;
const ITEM_LINE = 3;
/** The highest number that a line shows as "can be made". */
const MAX_TIMES = 9999;
/** The row of `CommonParams` with the first accessory for each slot, from `FIRST_ACCESSORY_SLOT` on. */
const FIRST_ACCESSORIES_ROW = 117;
const FIRST_ACCESSORY_SLOT = 22;
const SOUL_CRYSTALS: readonly number[] = [ItemConst.JINGPO_ID0, ItemConst.JINGPO_ID1, ItemConst.JINGPO_ID2];

/** Keeps the recipes of the furnace, and finds out which of them the player can use now. */
export class ComposeModel extends BaseClass {
  readonly paiType = HIDDEN;
  /** The listed recipes, by subgroup. */
  readonly composeinfo = new Map<number, ItemsComposeRow[]>();
  /** The items for which the player has switched off the red dot. */
  comNoTipsAry: readonly Unreminded[] = [];
  /** The item that each recipe makes, by the recipe's first material. */
  private readonly _compoundItem = new Map<number, number>();

  initComposeInfo(): void {
    this.composeinfo.clear();
    this._compoundItem.clear();
    for (const row of this.recipes) {
      if (row.show[HIDDEN_INDEX] >= 0 || row.show.includes(HIDDEN)) continue;
      const group = this.composeinfo.get(row.secondType) ?? [];
      this.composeinfo.set(row.secondType, [...group, row]);
      const [firstMaterial] = allMaterials(row)[0] ?? [];
      if (firstMaterial) this._compoundItem.set(firstMaterial, row.targetId);
    }
  }

  /** The lines of a subgroup on a page of the furnace, and how many items the player can make in total. */
  getComposeInfobyType(group: number, comType = 1): { arr: ComposeEntry[]; num: number } {
    const arr: ComposeEntry[] = [];
    let sum = 0;
    for (const row of this.composeinfo.get(group) ?? []) {
      if (!row.show.includes(comType) || !this.isVisible(row)) continue;
      const num = this.isCanCom(row.targetId) ? this.countPossible(row) : 0;
      sum += num;
      const name = BagModel.ins().getItemCfg(row.targetId)?.name1;
      if (name === undefined) Logger.warn('缺少道具ID->:', row.targetId);
      else arr.push({ name, id: row.targetId, state: 0, btntype: ITEM_LINE, c: [], num });
    }
    return { arr, num: sum };
  }

  /** All recipes that the player sees on a page of the furnace. */
  getOffered(comType: number): ItemsComposeRow[] {
    return this.recipes.filter(
      (row) => row.show.includes(comType) && this.isVisible(row) && this.hasReincarnationLevel(row),
    );
  }

  getEquipAry(type: number, group: number, comType: number): ItemsComposeRow[] {
    return this.getOffered(comType).filter((row) => row.type === type && row.secondType === group);
  }

  /** Whether a subgroup has any recipes. */
  hasComCfg(group: number): boolean {
    return this.recipes.some(({ secondType }) => secondType === group);
  }

  /** The item that is made from a material; `undefined` if there is none. */
  getCompoundId(material: number): number | undefined {
    return this._compoundItem.get(material);
  }

  /** Whether an item is a soul crystal, which players put together in the furnace. */
  isHecheng(itemId: number): boolean {
    return SOUL_CRYSTALS.includes(itemId);
  }

  // What the player can make now

  /** Whether the player can make an item now, and wants to see its red dot. */
  isCanCom(target: number): boolean {
    const row = ConfigData.ins().ItemsCompose[target];
    if (this.isNoTips(target) || !row || !this.isNextStep(row)) return false;
    const costs: Cost[] = [...costsOf(row), [ItemConst.DIAMOND, row.consumeDiamond]];
    return firstMissing(costs, this.isCanComByItemId) === undefined;
  }

  /** How many of an item the player has. Worn pieces count, too. */
  readonly isCanComByItemId = (itemId: number): number =>
    owned(itemId) + BagModel.ins().getItemCount(itemId, BagModel.ID_EQUIP);

  /** Whether a recipe is for the player's job. `job` is a value of the column `job`. */
  isComJobOk(job: number): boolean {
    const { info } = RoleModel.ins();
    const isForMergedJobs = job >= 10;
    return isForMergedJobs
      ? [10 * info.job, 10 * info.job + info.job_blend].includes(job)
      : [0, info.job].includes(job);
  }

  /** Whether the player has switched off the red dot for an item. */
  isNoTips(target: number): boolean {
    return this.comNoTipsAry.some(({ item_id }) => item_id === target);
  }

  // Red dots of the furnace

  /** Whether the player can make anything useful on a page of the furnace, or on any page if `isAnyType` is true. */
  hasComposeRed(comType = 1, isAnyType = false): boolean {
    if (!this.isOpen(comType, 0)) return false;
    return this.recipes.some(
      (row) =>
        // This runs after every new item. The materials are checked first, because most of the recipes lack them.
        allMaterials(row).every((cost) => isEnough(cost, this.isCanComByItemId)) &&
        !row.show.includes(HIDDEN) &&
        !row.show.includes(WITHOUT_RED_DOT) &&
        (isAnyType || row.show.includes(comType)) &&
        this.isVisible(row) &&
        this.hasReincarnationLevel(row) &&
        this.isWorthMaking(row.targetId) &&
        this.isCanCom(row.targetId),
    );
  }

  hasFurnaceRed(): boolean {
    return (
      EquipEnchantModel.ins().isHasFMRedTip() ||
      MergeModel.ins().hasMergeRed() ||
      MergeModel.ins().getRecastRed() ||
      this.hasComposeRed(1, true)
    );
  }

  isOpen(tab: number, position: number): boolean {
    return isFurnaceOpen(tab, position);
  }

  /** All recipes. `allBy` keeps the list, so that it isn't built again after every new item. */
  private get recipes(): readonly ItemsComposeRow[] {
    return allBy(ConfigData.ins().ItemsCompose, {});
  }

  /** Whether the server day, the player's job and his items allow him to see a recipe. */
  private isVisible({ openDay, preposeId, job }: ItemsComposeRow): boolean {
    if (openDay > GConst.MY_LOGIN_INFO.openToday || !this.isComJobOk(job)) return false;
    return preposeId <= 0 || this.isCanComByItemId(preposeId) > 0;
  }

  private hasReincarnationLevel({ showReincarnation }: ItemsComposeRow): boolean {
    return showReincarnation <= RoleModel.ins().info.zslevel;
  }

  /** Equipment is worth making only if it has more attack than the worn piece. */
  private isWorthMaking(target: number): boolean {
    return !BagModel.ins().isItemEquip(target) || BagModel.ins().theEquipIsHigh(target);
  }

  /** How many times the player's materials are enough for a recipe. */
  private countPossible(row: ItemsComposeRow): number {
    return Math.min(
      MAX_TIMES,
      ...allMaterials(row).map(([itemId, count]) => Math.floor(this.isCanComByItemId(itemId) / count)),
    );
  }

  /**
   * Whether an item is the next one that the player can use: equipment and skill books are made in the order of their
   * grades. For other items, this is always true.
   */
  private isNextStep(row: ItemsComposeRow): boolean {
    const target = BagModel.ins().getItemCfg(row.targetId);
    if (target?.type === ItemConst.BIG_TYPE_1) return isNextPiece(row, target);
    return target?.subtype !== ItemConst.SUBTYPE_0_7 || isNextSkillLevel(row.skillId);
  }
}

function isNextPiece(row: ItemsComposeRow, { subtype, inventorytype }: ItemCfgRow): boolean {
  const best = BagModel.ins().getComItemByType(subtype, inventorytype);
  if (best) {
    const next = ConfigData.ins().ItemsCompose[best.configId]?.nextId;
    return best.configId !== row.targetId && (next === undefined || next === row.targetId);
  }
  // The player has no piece for the slot yet. For accessories, he must begin with a certain piece. Any other equipment
  // can be made.
  const firstAccessories = ConfigData.ins().CommonParams[FIRST_ACCESSORIES_ROW]?.Params;
  const isAccessory = subtype === ItemConst.SUBTYPE_1_7;
  if (row.nextId <= 0 || !isAccessory || !firstAccessories) return true;
  return firstAccessories[inventorytype - FIRST_ACCESSORY_SLOT] === row.targetId;
}

/** Whether a skill is at a higher level than the player has learned. */
function isNextSkillLevel(id: number): boolean {
  const skill = SkillModel.ins().records.getSkill(id);
  const learned = skill && SkillModel.ins().learned.getSkillByGroup(skill.groupId);
  if (!learned) return true;
  const isAtTop = learned.level === learned.cfgInfo.cMax;
  return !isAtTop && skill.level > learned.level;
}
