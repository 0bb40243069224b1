import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import type { RecycleSettings } from '../settings/RecycleSettings';
import { BagModel } from './BagModel';
import type { SItem } from './SItem';

/** An item that can be recycled, and the rewards for it. Bound and unbound items can have different rewards. */
export interface EquipRecoverRow {
  /** The group of items that the player can choose together, and its name. */
  type: number;
  name: string;
  /** 1 if the player can choose the whole group with one click. */
  allChoose: number;
  item: number;
  /** 1 if the row is for bound items, 0 if it is for unbound ones. */
  bindings: number;
  /** 1 if the row is for both bound and unbound items. */
  defaultBindings: number;
  reward: readonly (readonly [itemId: number, count: number])[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    equipRecover: Table<EquipRecoverRow>;
  }
}

/** A group of items that can be recycled. */
export interface EquipTypeVo {
  type: number;
  name: string;
  /** Whether the player can choose the whole group with one click. */
  allChoose: boolean;
}

/** The row of `CommonParams` with the groups that are chosen for a new player. */
const DEFAULT_TYPES_ROW = 99;
const UNBOUND = 0;
const BOUND = 1;
const keyOf = (item: number, binding: number) => `${item}_${binding}`;

/** Keeps the items that can be recycled, and which of them the player has chosen. */
export class RecycleModel extends BaseClass {
  typeAry: EquipTypeVo[] = [];
  /** The rows of `equipRecover`, by group. */
  readonly typeEquip = new Map<number, EquipRecoverRow[]>();
  /** The rows of `equipRecover`, by item id and binding. */
  readonly recoDic = new Map<string, EquipRecoverRow>();
  /** Whether the player has chosen each group for recycling; `null` until the settings have arrived. */
  autoEquipNews: Map<number, boolean> | null = null;
  /** Whether the player has chosen each item for recycling, by item id and binding. */
  readonly itemSetDicNews = new Map<string, boolean>();
  /** Whether items are recycled automatically. */
  isAutoRecNews = false;
  /** Whether pieces with extra attributes are recycled, too. */
  isAutoJiPinNews = false;
  /** The rewards of the last recycling. */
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
      for (const binding of defaultBindings === 1 ? [UNBOUND, BOUND] : [bindings])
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

  /** All items in the pack that can be recycled, chosen or not. */
  getCanRecoAry(): SItem[] {
    return BagModel.ins()
      .getContainerList(BagModel.ID_PACK)
      .filter(({ configId }) =>
        [UNBOUND, BOUND].some((binding) => this.getRecoCfgByItemAndBind(configId, binding)),
      );
  }

  // What the player has chosen for recycling

  getTypeSected(type: number): boolean {
    return this.autoEquipNews?.get(type) ?? false;
  }

  onSetTypeValue(type: number, on = true): void {
    this.autoEquipNews ??= new Map();
    this.autoEquipNews.set(type, on);
  }

  /** Chooses a group with all its items for recycling. With `on` false, none of them is chosen any more. */
  onModifyRecSet(type: number, on = true): void {
    this.onSetTypeValue(type, on);
    for (const { item, bindings } of this.getTypeAllList(type)) this.setItemCfg(item, bindings, on);
  }

  setItemCfg(item: number, binding: number, on: boolean): void {
    const isForBoth = this.getRecoCfgByItemAndBind(item, binding)?.defaultBindings === 1;
    const bindings = isForBoth ? [UNBOUND, BOUND] : [binding];
    for (const each of bindings) this.itemSetDicNews.set(keyOf(item, each), on);
  }

  getItemSelected(item: number, binding: number): boolean {
    return this.itemSetDicNews.get(keyOf(item, binding)) ?? false;
  }

  /** Makes the default choice for a player who has never chosen anything. */
  initAutoSet(): void {
    if (this.autoEquipNews) return;
    this.autoEquipNews = new Map();
    for (const type of ConfigData.ins().CommonParams[DEFAULT_TYPES_ROW]?.Params ?? [])
      this.onModifyRecSet(type);
  }

  // Settings that the server saves

  /** Takes over the settings that the server has saved. */
  initLocal({ types, items = [], isAuto, isPremium, isSet }: RecycleSettings): void {
    if (types) this.autoEquipNews = new Map(types.map((type) => [type, true]));
    else if (isSet) this.autoEquipNews = new Map();
    else this.initAutoSet();
    for (const [item, binding] of items) {
      if (item !== 0) this.setItemCfg(item, binding, true);
    }
    this.isAutoRecNews = isAuto;
    this.isAutoJiPinNews = isPremium;
  }

  /** The settings to save. */
  getLogcal(): RecycleSettings {
    const chosen = <Key>(all: Iterable<readonly [Key, boolean]>) =>
      [...all].filter(([, on]) => on).map(([key]) => key);
    return {
      types: chosen(this.autoEquipNews ?? []),
      items: chosen(this.itemSetDicNews).map((key) => {
        const [item, binding] = key.split('_').map(Number);
        return [item, binding] as const;
      }),
      isAuto: this.isAutoRecNews,
      isPremium: this.isAutoJiPinNews,
      isSet: true,
    };
  }
}
