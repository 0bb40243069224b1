import { BaseClass } from '../../core/BaseClass';
import type { Table } from '../../core/ConfigData';
import { LQuickKey } from './LQuickKey';

interface KeyCodeRow {
  /** Number of the slot. */
  index: number;
  keyCode: number;
  /** What stands on the key. */
  key: string;
  data: string | number;
  tips: string;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    KeyCode: Table<KeyCodeRow>;
  }
}

/** What a slot held when the server told of it before the slots were there. */
export interface SavedQuick {
  button: number;
  action: number;
  type: number;
}

const SHOWN_SLOTS = 12;
const KEPT_SLOTS = 20;

/** The slots of skills and items, as they lie on the quick keys. */
export class QuickSlots extends BaseClass {
  isInitCfg = false;
  quickData: SavedQuick[] = [];
  private readonly slots = new Map<number, LQuickKey>();

  get all(): LQuickKey[] {
    return [...this.slots.values()];
  }

  add({ index, keyCode, key, data, tips }: KeyCodeRow): void {
    const slot = new LQuickKey();
    Object.assign(slot, { index, keyCode, key, tips, data: data === '' ? -1 : Number(data), type: 0 });
    this.slots.set(index, slot);
  }

  getQuickKeyByKeyCode(code: number): LQuickKey | undefined {
    return this.all.find(({ keyCode }) => keyCode === code);
  }

  getQuickKeyByIndex(index: number): LQuickKey | undefined {
    return this.slots.get(index);
  }

  getSkillByIndex(index: number): number {
    return this.slots.get(index)?.id ?? 0;
  }

  getQuicKeyByKeyStr(key: string): LQuickKey | undefined {
    return this.all.find((slot) => slot.key === key);
  }

  upQuickKeyMsg(slot: LQuickKey): void {
    for (const [index, one] of this.slots) if (one.key === slot.key) this.slots.set(index, slot);
  }

  /** Those that the skill bar shows. */
  getQuickListsInUI(): LQuickKey[] {
    return this.first(SHOWN_SLOTS);
  }

  /** Those that the server keeps. */
  getAllQuick(): LQuickKey[] {
    return this.first(KEPT_SLOTS);
  }

  /** The last free slot of the bar; −1 when all are taken. */
  getItemKey(): number {
    return this.getQuickListsInUI().findLast(({ data }) => data === 0)?.index ?? -1;
  }

  private first(count: number): LQuickKey[] {
    return Array.from({ length: count }, (_, index) => this.slots.get(index)).filter(
      (slot) => slot !== undefined,
    );
  }
}
