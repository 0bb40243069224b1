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

/** Pages of the window. */
export const Page = { strengthen: 1, quench: 2, transfer: 3 } as const;
/** The piece of quench slot k is worn at k + 21. */
export const QUENCHED = 21;
export const QUENCH_SLOTS = [1, 2, 3, 4, 5, 6];

const gold = (): number => RoleModel.ins().getCoinValue(MoneyType.GOLD);
const isOpen = (page: number): boolean =>
  ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_NEW_STRENTH, page);

type Cost = readonly [items: readonly number[], gold: number];

/**
 * How far the player's slots are strengthened and quenched. The levels belong to the slots: another piece in
 * them profits as well.
 */
export class StrengthenModel extends BaseClass {
  /** The order in which slots are recommended. */
  readonly soltAry = [1, 3, 4, 6, 8, 10, 9, 7, 5, 2];
  /** Levels by slot. */
  readonly strenDataAry = new Map<number, number>();
  readonly quechDataAry = new Map<number, number>();
  readonly getAttAry = getAttAry;
  readonly getFormatText = getFormatText;
  /** Red points by slot. */
  private readonly _strengthPosUnitMap = new Map<number, number>();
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

  // Strengthening

  setStrenLv(slot: number, level: number): void {
    this.strenDataAry.set(slot, level);
  }

  getStrenthLevel(slot: number): number {
    return this.strenDataAry.get(slot) ?? 0;
  }

  getMaxStrenLv(): number {
    return sum(this.strenDataAry);
  }

  getStrenthCfg(slot: number, level: number): EquipStrengthenRow | undefined {
    return ConfigData.ins().EquipStrengthen[rowKey(slot, level)];
  }

  /** Whether a slot, or any of them, can be strengthened now. */
  hasStrenRed(slot = -1): boolean {
    return [...this.strenDataAry].some(([one, level]) => {
      if (slot > 0 && slot !== one) return false;
      const row = this.getStrenthCfg(one, level);
      return Boolean(
        row?.luckItem && gold() >= row.goldCost && BagModel.ins().getItemCount(row.luckItem) > 0,
      );
    });
  }

  /** The slot to strengthen first: the lowest that can be. */
  getMinStrenSolt(): number {
    const ready = this.soltAry.filter((slot) => this.hasStrenRed(slot));
    return lowest(ready, (slot) => this.getStrenthLevel(slot)) ?? 1;
  }

  // Quenching

  setQuechLv(id: number, level: number): void {
    this.quechDataAry.set(id, level);
  }

  getQuechLevel(id: number): number {
    return this.quechDataAry.get(id) ?? 0;
  }

  getQuechAllLv(): number {
    return sum(this.quechDataAry);
  }

  /** The row of a level; without one, what the slot has gained so far. */
  getQuechCfg(id: number, level = -1): EquipQuenchRow | undefined {
    const wanted = level >= 0 ? level : this.getQuechLevel(id);
    return level < 0 && wanted === 0 ? undefined : ConfigData.ins().EquipQuench[rowKey(id, wanted)];
  }

  /** Whether a piece of that slot is worn. */
  hasQuechByInven(inventoryType: number): boolean {
    return BagModel.ins().getItemInfoByInventorytype(BagModel.ID_EQUIP, inventoryType) !== undefined;
  }

  /** The level at which a slot brings its skill. */
  getQuechSkillBySolt(id: number): EquipQuenchRow | undefined {
    return Object.values(ConfigData.ins().EquipQuench).find((row) => row.id === id && row.skillLv.length > 0);
  }

  getQuechSkillVo(id: number, skillLevel = 1): EquipQuenchRow | undefined {
    return Object.values(ConfigData.ins().EquipQuench).find(
      (row) => row.id === id && row.skillLv[1] === skillLevel,
    );
  }

  /** Whether a slot, or any of them, can be quenched now. */
  hasQuenchRed(id = -1): boolean {
    return [...this.quechDataAry].some(([one, level]) => {
      if ((id > 0 && id !== one) || !this.hasQuechByInven(one + QUENCHED)) return false;
      const row = this.getQuechCfg(one, level);
      if (!row || row.costItem.length === 0 || row.goldCost > gold()) return false;
      return firstMissing(row.costItem) === undefined;
    });
  }

  /** The slot to quench first; −1 when none can be. */
  getMinQueSoltRed(): number {
    const ready = QUENCH_SLOTS.filter((id) => this.hasQuenchRed(id));
    return lowest(ready, (id) => this.getQuechLevel(id)) ?? -1;
  }

  // Red points

  /** True the first time. */
  start(): boolean {
    if (this._started) return false;
    this._started = true;
    this.checkStrenthRedStarted();
    this.checkQuenchRedStarted();
    return true;
  }

  checkStrenthRedStarted(): void {
    if (!this._started || !isOpen(Page.strengthen)) return;
    const costs = [...this.strenDataAry].map(([slot, level]) => {
      const row = this.getStrenthCfg(slot, level);
      if (!row) return undefined;
      const cost: Cost | null = row.luckItem || row.goldCost ? [[row.luckItem, 1], row.goldCost] : null;
      return [slot, cost] as const;
    });
    this.update(RedGroupEnum.Strength, this._strengthPosUnitMap, costs);
  }

  checkQuenchRedStarted(): void {
    if (!this._started || !isOpen(Page.quench)) return;
    const costs = [...this.quechDataAry].map(([id, level]) => {
      if (!this.hasQuechByInven(id + QUENCHED)) return [id, null] as const;
      const row = this.getQuechCfg(id, level);
      if (!row) return undefined;
      const cost: Cost | null =
        row.costItem.length > 0 || row.goldCost ? [row.costItem.flat(), row.goldCost] : null;
      return [id, cost] as const;
    });
    this.update(RedGroupEnum.Quench, this._quenchPosUnitMap, costs);
  }

  /** While nothing shows them, they needn't be checked. */
  redSleep(on: boolean): void {
    for (const units of [this._strengthPosUnitMap, this._quenchPosUnitMap])
      for (const unit of units.values()) RedPointManager.ins().sleep(unit, on);
  }

  /** Has the red points of slots wait for what their next levels cost; those without a cost go. */
  private update(
    group: RedGroupEnum,
    units: Map<number, number>,
    costs: readonly (readonly [slot: number, cost: Cost | null] | undefined)[],
  ): void {
    const redPoints = RedPointManager.ins();
    const before = new Set(units.keys());
    for (const [slot, cost] of costs.filter((one) => one !== undefined)) {
      if (!cost) {
        this.removeOneCondition(units, slot);
        continue;
      }
      const unit = units.get(slot) ?? redPoints.getNextUnitEnum();
      units.set(slot, unit);
      redPoints.createCondition(unit, [RedConditionType.item, RedConditionType.gold], cost);
    }
    if ([...units.keys()].some((slot) => !before.has(slot)))
      redPoints.setNodeChildren(group, [...units.values()]);
  }

  private removeOneCondition(units: Map<number, number>, slot: number): void {
    const unit = units.get(slot);
    if (unit === undefined) return;
    units.delete(slot);
    RedPointManager.ins().removeCondition(unit);
  }
}

const sum = (levels: ReadonlyMap<number, number>): number =>
  [...levels.values()].reduce((total, level) => total + level, 0);

/** The first of those with the lowest value. */
function lowest(slots: readonly number[], levelOf: (slot: number) => number): number | undefined {
  const least = Math.min(...slots.map(levelOf));
  return slots.find((slot) => levelOf(slot) === least);
}
