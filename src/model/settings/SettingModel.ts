import { BaseClass } from '../../core/BaseClass';
import { ConfigData } from '../../core/ConfigData';
import { JobEnum } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import type { ItemCfgRow } from '../../core/ResUrl';
import type { GameByteArray } from '../../net/GameByteArray';
import { RoleModel } from '../role/RoleModel';
import { SINGLE_SKILLS } from '../skill/singleSkills';
import { readOthers, restoreOthers } from './otherSettings';
import { type PickPair, readPicks } from './pickWord';
import { SettingVO } from './SettingVO';

declare module '../../core/ResUrl' {
  interface ItemCfgRow {
    /** Kind of the item in the settings for picking up drops. Other items have none. */
    setType?: number;
    requiredlevel: number;
  }
}

/** A reply of this length or less contains no settings. */
const EMPTY_BYTES = 2;

/** The player's settings. They are stored only on the server. */
export class SettingModel extends BaseClass {
  /** VIP level from which automatic fights use the whole map. */
  readonly VIPLEVEL = 4;
  /** Names of the kinds of items in the settings for picking up drops. */
  readonly ITEM_PICK_SETTYPE: Readonly<Record<number, string>> = {
    1: '等级装备',
    2: '1转装备',
    3: '2转装备',
    4: '3转装备',
    5: '4转装备',
    6: '5转装备',
    7: '6转装备',
    8: '7转装备',
    9: '8转装备',
    10: '9转装备',
    11: '10转装备',
    12: '11转装备',
    13: '12转装备',
    14: '元宝',
    15: '金币',
    16: '材料',
    17: '碎片',
    18: '药品',
    20: '特殊材料',
  };

  readonly assitsCookie = new SettingVO();
  /** Everything that is stored on the server as one JSON text. */
  readonly cookie: { assist: SettingVO; other?: object } = { assist: this.assitsCookie };
  /** Whether the server has answered the request for the stored settings. */
  hasHangupData = false;
  /** Whether settings may be saved. False if the stored ones couldn't be read, so that they aren't overwritten. */
  canStore = false;
  /** For each item: whether its name is shown on the ground, and whether it is picked up automatically. */
  readonly pickSetsItem = new Map<number, PickPair>();
  /**
   * For each kind of items: whether any name is shown on the ground, and whether any item is picked up automatically.
   */
  readonly pickSetsType = new Map<number, PickPair>();
  /** The single numbers that are stored under the keys of `OtherSettingKey`. */
  otherSettingData: Record<number, number> = {};

  /** The items of each kind; `undefined` until they are needed. */
  private rowsByType: Map<number, ItemCfgRow[]> | undefined;

  get data(): SettingVO {
    return this.assitsCookie;
  }

  /** Value of a setting; `undefined` for an unknown name. */
  getSettingValue(name: string): unknown {
    return this.data.getValue(name) ?? undefined;
  }

  /** Reads the stored settings. */
  analyzeCookie(payload: GameByteArray): void {
    this.canStore = true;
    try {
      if (payload.bytesAvailable > EMPTY_BYTES) this.restore(payload.readUTFString());
    } catch (error) {
      this.canStore = false;
      Logger.error('解析cookie报错', error);
      notices.tip('保存的设置无法读取，本次修改不会保存');
    }
    this.hasHangupData = true;
  }

  /** Reads the stored settings for picking up items. An empty reply means that there are none. */
  analyzePick(payload: GameByteArray): void {
    if (payload.bytesAvailable === 0) return;
    for (const [itemId, pair] of readPicks(payload)) this.pickSetsItem.set(itemId, pair);
  }

  /** The server has stored new settings for picking up items. */
  onServerSave(payload: GameByteArray): void {
    const changes = readPicks(payload);
    for (const [itemId, pair] of changes) this.pickSetsItem.set(itemId, pair);
    if (changes.length === 1) Observer.ins().notify(MyselfEvent.SETTING_PICK_CHANGE_ITEM, [changes[0][0]]);
    else Observer.ins().notify(MyselfEvent.SETTING_PICK_CHANGE_TYPE);
  }

  /** Chooses the job's skill against single targets for automatic fights, unless the player has made a choice. */
  setAutoSKill(): void {
    const { autoSKills } = this.data;
    const groups = SINGLE_SKILLS[RoleModel.ins().info.job] ?? [];
    if (groups.some((group) => autoSKills[group])) return;
    // Warriors use the skills of all these groups, other jobs only those of the first group.
    const isWarrior = RoleModel.ins().info.job === JobEnum.Warrior;
    for (const [i, group] of groups.entries()) autoSKills[group] = i === 0 || isWarrior ? 1 : 0;
  }

  /**
   * Whether an item is picked up automatically. For every known item the default is yes; it is added to `pickSetsItem`.
   */
  canAutoPick(itemId: number): boolean {
    const pair = this.pickSetsItem.get(itemId);
    if (pair) return pair[1] === 1;
    const row = ConfigData.ins().ItemCfg[itemId];
    if (row?.setType) this.pickSetsItem.set(itemId, [1, 1]);
    return row !== undefined;
  }

  /** Whether the name of an item is shown on the ground. */
  showItemName(itemId: number): boolean {
    return this.pickSetsItem.get(itemId)?.[0] !== 0;
  }

  /** The items of a kind. */
  getItemCfgByType(type: number): readonly ItemCfgRow[] {
    this.rowsByType ??= groupByType(Object.values(ConfigData.ins().ItemCfg));
    return this.rowsByType.get(type) ?? [];
  }

  /** For each level that items of a kind require: the first item with that level. The lowest level comes first. */
  getItemSortCfgByTypeAndLv(type: number): ItemCfgRow[] {
    const firsts = new Map<number, ItemCfgRow>();
    for (const row of this.getItemCfgByType(type)) {
      if (!firsts.has(row.requiredlevel)) firsts.set(row.requiredlevel, row);
    }
    return [...firsts.values()].sort((a, b) => a.requiredlevel - b.requiredlevel);
  }

  getItemSortCfgByTypeAndSameLv(type: number, level: number): ItemCfgRow[] {
    return this.getItemCfgByType(type).filter(({ requiredlevel }) => requiredlevel === level);
  }

  /** Puts the values that other features want to store into `cookie`. */
  saveOtherData(): void {
    this.cookie.other = readOthers();
  }

  private restore(text: string): void {
    if (!text) return;
    const { assist, other } = JSON.parse(text);
    if (assist) this.data.parse(assist);
    if (other) restoreOthers(other);
  }
}

/** Groups items by their `setType`. Items without one are left out. */
function groupByType(items: readonly ItemCfgRow[]): Map<number, ItemCfgRow[]> {
  const groups = new Map<number, ItemCfgRow[]>();
  for (const item of items) {
    if (!item.setType) continue;
    const group = groups.get(item.setType);
    if (group) group.push(item);
    else groups.set(item.setType, [item]);
  }
  return groups;
}
