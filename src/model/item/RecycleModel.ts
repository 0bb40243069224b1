import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import type { RecycleSettings } from '../settings/RecycleSettings';
import { BagModel } from './BagModel';
import type { SItem } from './SItem';

/** An item that can be recycled, bound or not, and what it brings. */
export interface EquipRecoverRow {
  type: number;
  name: string;
  allChoose: number;
  item: number;
  bindings: number;
  /** 1 when the row is for bound and unbound ones alike. */
  defaultBindings: number;
  reward: readonly (readonly [itemId: number, count: number])[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    equipRecover: Table<EquipRecoverRow>;
  }
}

/** A kind of things that can be recycled. */
export interface EquipTypeVo {
  type: number;
  name: string;
  /** May be chosen as a whole. */
  allChoose: boolean;
}

const DEFAULT_TYPES_ROW = 99;
const keyOf = (item: number, binding: number) => `${item}_${binding}`;

/** What the player wants recycled. */
export class RecycleModel extends BaseClass {
  typeAry: EquipTypeVo[] = [];
  readonly typeEquip = new Map<number, EquipRecoverRow[]>();
  readonly recoDic = new Map<string, EquipRecoverRow>();
  /** Kinds that are ticked; none until the settings came. */
  autoEquipNews: Map<number, boolean> | null = null;
  readonly itemSetDicNews = new Map<string, boolean>();
  isAutoRecNews = false;
  /** Pieces with extra attributes are ticked like others. */
  isAutoJiPinNews = false;
  /** What the last recycling brings. */
  recEquipAry: readonly [itemId: number, count: number][] | null = null;

  initCfg(): void {
    this.getTypeList();
  }

  getTypeList(): readonly EquipTypeVo[] {
    if (this.typeAry.length > 0) return this.typeAry;
    for (const row of Object.values(ConfigData.ins().equipRecover)) {
      const { type, name, allChoose, item, bindings, defaultBindings } = row;
      const rows = this.typeEquip.get(type);
      if (rows) rows.push(row);
      else {
        this.typeEquip.set(type, [row]);
        this.typeAry.push({ type, name, allChoose: allChoose === 1 });
      }
      for (const binding of defaultBindings === 1 ? [0, 1] : [bindings])
        this.recoDic.set(keyOf(item, binding), row);
    }
    this.typeAry.sort((a, b) => a.type - b.type);
    return this.typeAry;
  }

  getTypeAllList(type: number): readonly EquipRecoverRow[] {
    this.getTypeList();
    return this.typeEquip.get(type) ?? [];
  }

  getRecoCfgByItemAndBind(item: number, binding: number): EquipRecoverRow | undefined {
    this.getTypeList();
    return this.recoDic.get(keyOf(item, binding));
  }

  /** What in the pack can be recycled, ticked or not. */
  getCanRecoAry(): SItem[] {
    return BagModel.ins()
      .getContainerList(BagModel.ID_PACK)
      .filter(({ configId }) => [0, 1].some((binding) => this.getRecoCfgByItemAndBind(configId, binding)));
  }

  // What is ticked

  getTypeSected(type: number): boolean {
    return this.autoEquipNews?.get(type) ?? false;
  }

  onSetTypeValue(type: number, on = true): void {
    this.autoEquipNews ??= new Map();
    this.autoEquipNews.set(type, on);
  }

  /** Ticks a kind with everything in it. */
  onModifyRecSet(type: number, on = true): void {
    this.onSetTypeValue(type, on);
    for (const { item, bindings } of this.getTypeAllList(type)) this.setItemCfg(item, bindings, on);
  }

  setItemCfg(item: number, binding: number, on: boolean): void {
    const isForBoth = this.getRecoCfgByItemAndBind(item, binding)?.defaultBindings === 1;
    for (const one of isForBoth ? [0, 1] : [binding]) this.itemSetDicNews.set(keyOf(item, one), on);
  }

  getItemSelected(item: number, binding: number): boolean {
    return this.itemSetDicNews.get(keyOf(item, binding)) ?? false;
  }

  initAutoSet(): void {
    if (this.autoEquipNews) return;
    this.autoEquipNews = new Map();
    for (const type of ConfigData.ins().CommonParams[DEFAULT_TYPES_ROW]?.Params ?? [])
      this.onModifyRecSet(type);
  }

  // Stored settings

  initLocal({ types, items = [], isAuto, isPremium, isSet }: RecycleSettings): void {
    if (types) this.autoEquipNews = new Map(types.map((type) => [type, true]));
    else if (isSet) this.autoEquipNews = new Map();
    else this.initAutoSet();
    for (const [item, binding] of items) if (item !== 0) this.setItemCfg(item, binding, true);
    this.isAutoRecNews = isAuto;
    this.isAutoJiPinNews = isPremium;
  }

  getLogcal(): RecycleSettings {
    const ticked = <Key>(all: Iterable<readonly [Key, boolean]>) =>
      [...all].filter(([, on]) => on).map(([key]) => key);
    return {
      types: ticked(this.autoEquipNews ?? []),
      items: ticked(this.itemSetDicNews).map((key) => {
        const [item, binding] = key.split('_').map(Number);
        return [item, binding] as const;
      }),
      isAuto: this.isAutoRecNews,
      isPremium: this.isAutoJiPinNews,
      isSet: true,
    };
  }
}
