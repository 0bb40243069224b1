import { BaseClass } from '../../core/BaseClass';
import { ConfigData } from '../../core/ConfigData';
import { MoneyType, RedConditionType } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { getAttAry, getFormatText } from '../item/attributeRows';
import { BagModel } from '../item/BagModel';
import { firstMissing } from '../item/cost';
import { RedPointManager } from '../red/RedPointManager';
import { RedGroupEnum } from '../red/redIds';
import { RoleModel } from '../role/RoleModel';
import { type EquipQuenchRow, type EquipStrengthenRow, rowKey } from './strengthRows';

/** The pages of the strengthening window. */
export const Page = { strengthen: 1, quench: 2, transfer: 3 } as const;
/** Quenching has slots of its own, from 1 to 6. The equipment of quenching slot 1 is worn in slot 22, and so on. */
export const QUENCHED = 21;
export const QUENCH_SLOTS = [1, 2, 3, 4, 5, 6];

const gold = (): number => RoleModel.ins().getCoinValue(MoneyType.GOLD);
const isOpen = (page: number): boolean =>
  ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_NEW_STRENTH, page);

/** The price of the next level. `items` lists an item id, its count, the next item id, and so on. */
type Price = readonly [items: readonly number[], gold: number];
/** The price of each slot's next level; `null` if it has none. */
type PriceList = Map<number, Price | null>;

/**
 * The levels to which the player has strengthened and quenched his equipment. They belong to the slots, not to the
 * pieces: a new piece in a slot has the same level.
 */
export class StrengthenModel extends BaseClass {
  /** The slots in the order in which they are recommended. */
  readonly soltAry = [1, 3, 4, 6, 8, 10, 9, 7, 5, 2];
  /** The strengthening levels, by slot. */
  readonly strenDataAry = new Map<number, number>();
  /** The quenching levels, by slot. */
  readonly quechDataAry = new Map<number, number>();
  readonly getAttAry = getAttAry;
  readonly getFormatText = getFormatText;
  /** Ids of the red dots for strengthening, by slot. */
  private readonly _strengthPosUnitMap = new Map<number, number>();
  /** Ids of the red dots for quenching, by slot. */
  private readonly _quenchPosUnitMap = new Map<number, number>();
  private _started = false;

  constructor() {
    super();
    RedPointManager.ins().setNodeChildren(RedGroupEnum.Forging, [RedGroupEnum.Strength, RedGroupEnum.Quench]);
  }

  initCfg(): void {
    for (const { equipment } of Object.values(ConfigData.ins().EquipStrengthen))
      this.setStrenLv(equipment, 0);
    for (const { id } of Object.values(ConfigData.ins().EquipQuench)) this.setQuechLv(id, 0);
  }

  // Strengthening ordinary equipment

  setStrenLv(slot: number, level: number): void {
    this.strenDataAry.set(slot, level);
  }

  getStrenthLevel(slot: number): number {
    return this.strenDataAry.get(slot) ?? 0;
  }

  /** The sum of all strengthening levels. */
  getMaxStrenLv(): number {
    return sum(this.strenDataAry);
  }

  getStrenthCfg(slot: number, level: number): EquipStrengthenRow | undefined {
    return ConfigData.ins().EquipStrengthen[rowKey(slot, level)];
  }

  /** Whether the player can strengthen a slot now; without a slot, whether he can strengthen any. */
  hasStrenRed(slot = -1): boolean {
    return [...this.strenDataAry].some(([eachSlot, level]) => {
      if (slot > 0 && slot !== eachSlot) return false;
      const row = this.getStrenthCfg(eachSlot, level);
      if (!row?.luckItem) return false;
      return gold() >= row.goldCost && BagModel.ins().getItemCount(row.luckItem) > 0;
    });
  }

  /**
   * The slot that the player should strengthen first: of those that he can strengthen now, the one with the lowest
   * level.
   */
  getMinStrenSolt(): number {
    const ready = this.soltAry.filter((slot) => this.hasStrenRed(slot));
    return lowest(ready, (slot) => this.getStrenthLevel(slot)) ?? 1;
  }

  // Quenching accessories, which is another way to strengthen

  setQuechLv(id: number, level: number): void {
    this.quechDataAry.set(id, level);
  }

  getQuechLevel(id: number): number {
    return this.quechDataAry.get(id) ?? 0;
  }

  /** The sum of all quenching levels. */
  getQuechAllLv(): number {
    return sum(this.quechDataAry);
  }

  /**
   * The table row for a quenching level of a slot. Without `level`, the row for the present level; `undefined` if that
   * is 0.
   */
  getQuechCfg(id: number, level = -1): EquipQuenchRow | undefined {
    const wanted = level >= 0 ? level : this.getQuechLevel(id);
    return level < 0 && wanted === 0 ? undefined : ConfigData.ins().EquipQuench[rowKey(id, wanted)];
  }

  /** Whether the player wears a piece in a slot. */
  hasQuechByInven(inventoryType: number): boolean {
    return BagModel.ins().getItemInfoByInventorytype(BagModel.ID_EQUIP, inventoryType) !== undefined;
  }

  /** The first quenching level at which a slot gives the player a skill. */
  getQuechSkillBySolt(id: number): EquipQuenchRow | undefined {
    return Object.values(ConfigData.ins().EquipQuench).find((row) => row.id === id && row.skillLv.length > 0);
  }

  /** The quenching level at which a slot gives the player a skill of the given level. */
  getQuechSkillVo(id: number, skillLevel = 1): EquipQuenchRow | undefined {
    return Object.values(ConfigData.ins().EquipQuench).find(
      (row) => row.id === id && row.skillLv[1] === skillLevel,
    );
  }

  /** Whether the player can quench a slot now; without a slot, whether he can quench any. */
  hasQuenchRed(id = -1): boolean {
    return [...this.quechDataAry].some(([slot, level]) => {
      if ((id > 0 && id !== slot) || !this.hasQuechByInven(slot + QUENCHED)) return false;
      const row = this.getQuechCfg(slot, level);
      if (!row || row.costItem.length === 0 || row.goldCost > gold()) return false;
      return firstMissing(row.costItem) === undefined;
    });
  }

  /** The slot that the player should quench first; −1 if he can't quench any now. */
  getMinQueSoltRed(): number {
    const ready = QUENCH_SLOTS.filter((id) => this.hasQuenchRed(id));
    return lowest(ready, (id) => this.getQuechLevel(id)) ?? -1;
  }

  // Red dots for strengthening and quenching

  /** Starts the red dots. Returns false if they have been started before. */
  start(): boolean {
    if (this._started) return false;
    this._started = true;
    this.checkStrenthRedStarted();
    this.checkQuenchRedStarted();
    return true;
  }

  /** Updates the red dots for strengthening after a level has changed. */
  checkStrenthRedStarted(): void {
    if (!this._started || !isOpen(Page.strengthen)) return;
    const prices: PriceList = new Map();
    for (const [slot, level] of this.strenDataAry) {
      const row = this.getStrenthCfg(slot, level);
      if (!row) continue;
      const hasPrice = row.luckItem > 0 || row.goldCost > 0;
      prices.set(slot, hasPrice ? [[row.luckItem, 1], row.goldCost] : null);
    }
    this.updateRedDots(RedGroupEnum.Strength, this._strengthPosUnitMap, prices);
  }

  /** Updates the red dots for quenching after a level or the worn equipment has changed. */
  checkQuenchRedStarted(): void {
    if (!this._started || !isOpen(Page.quench)) return;
    const prices: PriceList = new Map();
    for (const [slot, level] of this.quechDataAry) {
      const isWorn = this.hasQuechByInven(slot + QUENCHED);
      const row = this.getQuechCfg(slot, level);
      if (!row && isWorn) continue;
      const hasPrice = isWorn && row !== undefined && (row.costItem.length > 0 || row.goldCost > 0);
      prices.set(slot, hasPrice ? [row.costItem.flat(), row.goldCost] : null);
    }
    this.updateRedDots(RedGroupEnum.Quench, this._quenchPosUnitMap, prices);
  }

  /** Pauses the red dots while no window shows them, or continues them. */
  redSleep(on: boolean): void {
    for (const units of [this._strengthPosUnitMap, this._quenchPosUnitMap]) {
      for (const unit of units.values()) RedPointManager.ins().sleep(unit, on);
    }
  }

  /**
   * Gives each slot a red dot that appears when the player can pay for the next level. A slot without a price loses its
   * red dot. `units` keeps the ids of the red dots, by slot.
   */
  private updateRedDots(group: RedGroupEnum, units: Map<number, number>, prices: PriceList): void {
    const redDots = RedPointManager.ins();
    const before = new Set(units.keys());
    for (const [slot, price] of prices) {
      if (!price) {
        this.removeOneCondition(units, slot);
        continue;
      }
      const unit = units.get(slot) ?? redDots.getNextUnitEnum();
      units.set(slot, unit);
      redDots.createCondition(unit, [RedConditionType.item, RedConditionType.gold], price);
    }
    const hasNewDots = [...units.keys()].some((slot) => !before.has(slot));
    if (hasNewDots) redDots.setNodeChildren(group, [...units.values()]);
  }

  /** Removes the red dot of a slot. */
  private removeOneCondition(units: Map<number, number>, slot: number): void {
    const unit = units.get(slot);
    if (unit === undefined) return;
    units.delete(slot);
    RedPointManager.ins().removeCondition(unit);
  }
}

const sum = (levels: ReadonlyMap<number, number>): number =>
  [...levels.values()].reduce((total, level) => total + level, 0);

/** The first slot that has the lowest level; `undefined` if there are no slots. */
function lowest(slots: readonly number[], levelOf: (slot: number) => number): number | undefined {
  const least = Math.min(...slots.map(levelOf));
  return slots.find((slot) => levelOf(slot) === least);
}
