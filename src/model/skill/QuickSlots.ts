import { BaseClass } from '../../core/BaseClass';
import type { Table } from '../../core/ConfigData';
import { LQuickKey } from './LQuickKey';

/** A quick key as the tables describe it. */
interface KeyCodeRow {
  index: number;
  keyCode: number;
  /** Label of the key. */
  key: string;
  data: string | number;
  tips: string;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    KeyCode: Table<KeyCodeRow>;
  }
}

/**
 * What a quick key holds, as the server sends it: the key's index, the id of the skill or item, and a value of `Held`.
 */
export interface SavedQuick {
  button: number;
  action: number;
  type: number;
}

/** Number of quick keys that the main window shows. */
const SHOWN_SLOTS = 12;
/** Number of quick keys that the server stores. */
const STORED_SLOTS = 20;

/** All quick keys of the player. */
export class QuickSlots extends BaseClass {
  /** Whether the quick keys have been added. */
  isInitCfg = false;
  /** Data from the server that arrived before the quick keys were added. */
  quickData: SavedQuick[] = [];
  private readonly slots = new Map<number, LQuickKey>();

  get all(): LQuickKey[] {
    return [...this.slots.values()];
  }

  add({ index, keyCode, key, data, tips }: KeyCodeRow): void {
    const slot = new LQuickKey();
    slot.index = index;
    slot.keyCode = keyCode;
    slot.key = key;
    slot.tips = tips;
    slot.data = data === '' ? -1 : Number(data);
    slot.type = 0;
    this.slots.set(index, slot);
  }

  getQuickKeyByKeyCode(code: number): LQuickKey | undefined {
    return this.all.find(({ keyCode }) => keyCode === code);
  }

  getQuickKeyByIndex(index: number): LQuickKey | undefined {
    return this.slots.get(index);
  }

  /** Id of the skill or item on a quick key; 0 for none. */
  getSkillByIndex(index: number): number {
    return this.slots.get(index)?.id ?? 0;
  }

  getQuicKeyByKeyStr(key: string): LQuickKey | undefined {
    return this.all.find((slot) => slot.key === key);
  }

  /** Replaces each quick key that has the same label as this one. */
  upQuickKeyMsg(slot: LQuickKey): void {
    for (const [index, { key }] of this.slots) {
      if (key === slot.key) this.slots.set(index, slot);
    }
  }

  /** The quick keys that the main window shows. */
  getQuickListsInUI(): LQuickKey[] {
    return this.first(SHOWN_SLOTS);
  }

  /** The quick keys that the server stores. */
  getAllQuick(): LQuickKey[] {
    return this.first(STORED_SLOTS);
  }

  /** Index of the last empty quick key in the main window; −1 if all are taken. */
  getItemKey(): number {
    return this.getQuickListsInUI().findLast(({ data }) => data === 0)?.index ?? -1;
  }

  /** The quick keys with the lowest indices. */
  private first(count: number): LQuickKey[] {
    const slots = Array.from({ length: count }, (_, index) => this.slots.get(index));
    return slots.filter((slot) => slot !== undefined);
  }
}
