import { BaseClass } from '../../core/BaseClass';
import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { BagModel } from '../item/BagModel';
import { type Cost, firstMissing, isEnough, owned } from '../item/cost';
import { costsOf, type ItemsComposeRow } from '../item/recipes';
import { RoleModel } from '../role/RoleModel';
import { SkillModel } from '../skill/SkillModel';
import { EquipEnchantModel } from './EquipEnchantModel';
import { isFurnaceOpen } from './isFurnaceOpen';
import { MergeModel } from './MergeModel';

declare module '../item/recipes' {
  interface ItemsComposeRow {
    targetId: number;
    targetName: string;
    /** Groups of recipes: the first level, and 100 times that and a number. */
    type: number;
    typeName: string;
    secondType: number;
    secondTypeName: string;
    /** Pages that offer it, and marks that keep it from being listed or announced. */
    show: readonly number[];
    /** 0 for everybody, a job, or ten times a job and the merged one. */
    job: number;
    openDay: number;
    /** What the player must have to see the recipe. */
    preposeId: number;
    showReincarnation: number;
    /** The skill that a book teaches. */
    skillId: number;
  }
}

/** Something whose reminders the player has switched off. */
export interface Unreminded {
  item_id: number;
}

/** A line of the lists of recipes: a group, a group within it, or what is made. */
export interface ComposeEntry {
  name: string;
  id: number;
  /** 1 for open. */
  state: number;
  btntype: number;
  c: ComposeEntry[];
  /** How often it can be made now. */
  num: number;
  one?: number;
  two?: number;
  minTurn?: number;
}

/** A mark in `show` that keeps a recipe from being announced. */
const UNANNOUNCED = 3;
const MARK_PLACE = 3;
const WITHOUT_LIMIT = 9999;
/** The first pieces of the special slots, from inventory type 22 on. */
const [FIRST_PIECES, FIRST_SLOT] = [117, 22];
const SOUL_CRYSTALS: readonly number[] = [ItemConst.JINGPO_ID0, ItemConst.JINGPO_ID1, ItemConst.JINGPO_ID2];

/** Knows what the furnace can make, and what of it the player can make now. */
export class ComposeModel extends BaseClass {
  /** In `show`, keeps a recipe out of the lists. */
  readonly paiType = 99;
  /** Recipes by the group within a group. */
  readonly composeinfo = new Map<number, ItemsComposeRow[]>();
  comNoTipsAry: readonly Unreminded[] = [];
  /** What a thing is the first material of. */
  private readonly _compoundItem = new Map<number, number>();

  initComposeInfo(): void {
    this.composeinfo.clear();
    this._compoundItem.clear();
    for (const row of this.recipes) {
      if (row.show[MARK_PLACE] >= 0 || row.show.includes(this.paiType)) continue;
      const group = this.composeinfo.get(row.secondType) ?? [];
      this.composeinfo.set(row.secondType, [...group, row]);
      const [first] = row.item[0] ?? [];
      if (first) this._compoundItem.set(first, row.targetId);
    }
  }

  // Recipes

  /** What a group makes, with how often each can be made. */
  getComposeInfobyType(group: number, comType = 1): { arr: ComposeEntry[]; num: number } {
    const arr: ComposeEntry[] = [];
    let sum = 0;
    for (const row of this.composeinfo.get(group) ?? []) {
      if (!row.show.includes(comType) || !this.isKnown(row)) continue;
      const num = this.isCanCom(row.targetId) ? this.timesOf(row) : 0;
      sum += num;
      const name = BagModel.ins().getItemCfg(row.targetId)?.name1;
      if (name === undefined) Logger.warn('缺少道具ID->:', row.targetId);
      else arr.push({ name, id: row.targetId, state: 0, btntype: 3, c: [], num });
    }
    return { arr, num: sum };
  }

  /** All recipes that the player sees on a page. */
  getOffered(comType: number): ItemsComposeRow[] {
    return this.recipes.filter((row) => row.show.includes(comType) && this.isKnown(row) && this.hasTurn(row));
  }

  getEquipAry(type: number, group: number, comType: number): ItemsComposeRow[] {
    return this.getOffered(comType).filter((row) => row.type === type && row.secondType === group);
  }

  hasComCfg(group: number): boolean {
    return this.recipes.some(({ secondType }) => secondType === group);
  }

  getCompoundId(material: number): number | undefined {
    return this._compoundItem.get(material);
  }

  isHecheng(itemId: number): boolean {
    return SOUL_CRYSTALS.includes(itemId);
  }

  // What can be made

  isCanCom(target: number): boolean {
    const row = ConfigData.ins().ItemsCompose[target];
    if (this.isNoTips(target) || !row || !this.isNextStep(row)) return false;
    const costs: Cost[] = [...costsOf(row), [ItemConst.DIAMOND, row.consumeDiamond]];
    return firstMissing(costs, this.isCanComByItemId) === undefined;
  }

  /** How much of it the player has; what is worn counts too. */
  readonly isCanComByItemId = (itemId: number): number =>
    owned(itemId) + BagModel.ins().getItemCount(itemId, BagModel.ID_EQUIP);

  isComJobOk(job: number): boolean {
    const { info } = RoleModel.ins();
    return job >= 10
      ? [10 * info.job, 10 * info.job + info.job_blend].includes(job)
      : [0, info.job].includes(job);
  }

  isNoTips(target: number): boolean {
    return this.comNoTipsAry.some(({ item_id }) => item_id === target);
  }

  // Red points

  hasComposeRed(comType = 1, isAnyType = false): boolean {
    if (!this.isOpen(comType, 0)) return false;
    return this.recipes.some(
      (row) =>
        // Asked after each thing that comes into the pack: of thousands of recipes few have their materials there.
        row.item.every((cost) => isEnough(cost, this.isCanComByItemId)) &&
        !row.show.includes(this.paiType) &&
        !row.show.includes(UNANNOUNCED) &&
        (isAnyType || row.show.includes(comType)) &&
        this.isKnown(row) &&
        this.hasTurn(row) &&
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

  /** Whether a tab of the furnace, from 1, is open and stands on that position. */
  isOpen(tab: number, position: number): boolean {
    return isFurnaceOpen(tab, position);
  }

  private get recipes(): ItemsComposeRow[] {
    return Object.values(ConfigData.ins().ItemsCompose);
  }

  private isKnown({ openDay, preposeId, job }: ItemsComposeRow): boolean {
    if (openDay > GConst.MY_LOGIN_INFO.openToday || !this.isComJobOk(job)) return false;
    return preposeId <= 0 || this.isCanComByItemId(preposeId) > 0;
  }

  private hasTurn({ showReincarnation }: ItemsComposeRow): boolean {
    return showReincarnation <= RoleModel.ins().info.zslevel;
  }

  private isWorthMaking(target: number): boolean {
    return !BagModel.ins().isItemEquip(target) || BagModel.ins().theEquipIsHigh(target);
  }

  private timesOf({ item }: ItemsComposeRow): number {
    return Math.min(
      WITHOUT_LIMIT,
      ...item.map(([itemId, count]) => Math.floor(this.isCanComByItemId(itemId) / count)),
    );
  }

  /** Pieces and skills are made step by step, from what the player has. */
  private isNextStep(row: ItemsComposeRow): boolean {
    const target = BagModel.ins().getItemCfg(row.targetId);
    if (target?.type === ItemConst.BIG_TYPE_1) {
      const { subtype, inventorytype } = target;
      const best = BagModel.ins().getComItemByType(subtype, inventorytype);
      if (best) {
        const next = ConfigData.ins().ItemsCompose[best.configId]?.nextId;
        return best.configId !== row.targetId && (next === undefined || next === row.targetId);
      }
      const first = ConfigData.ins().CommonParams[FIRST_PIECES]?.Params;
      if (row.nextId <= 0 || subtype !== ItemConst.SUBTYPE_1_7 || !first) return true;
      return first[inventorytype - FIRST_SLOT] === row.targetId;
    }
    return target?.subtype !== ItemConst.SUBTYPE_0_7 || isSkillBetter(row.skillId);
  }
}

/** A book is of use when it teaches a higher level than the player has learned. */
function isSkillBetter(id: number): boolean {
  const skill = SkillModel.ins().records.getSkill(id);
  const known = skill && SkillModel.ins().learned.getSkillByGroup(skill.groupId);
  return !known || (known.level !== known.cfgInfo.cMax && skill.level > known.level);
}
