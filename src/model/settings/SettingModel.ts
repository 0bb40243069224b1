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
    /** Kind under which automatic pick-up lists the item. */
    setType?: number;
    requiredlevel: number;
  }
}

/** Shorter replies hold no text. */
const EMPTY_BYTES = 2;

/** The own player's settings. The server keeps the only lasting copy. */
export class SettingModel extends BaseClass {
  readonly COOKIE_NAME_ASSIST = 'assist';
  readonly ITEM_NAME_OTHER = 'other';
  /** Rank from which automatic fights roam the map. */
  readonly VIPLEVEL = 4;
  /** Potions of health and of mana that can be chosen. */
  readonly hpMeterias = [1010050];
  readonly mpMeterias = [1010046];
  /** Names of the kinds of things that are picked up. */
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
  /** All that is stored as one text. */
  readonly cookie: { assist: SettingVO; other?: object } = { assist: this.assitsCookie };
  /** The stored settings have come, if there are any. */
  hasHangupData = false;
  /** Nothing is stored, or what is stored was taken over: only then may it be replaced. */
  canStore = false;
  readonly pickSetsItem = new Map<number, PickPair>();
  /** By kind, whether anything of it shows and whether anything is picked up. */
  readonly pickSetsType = new Map<number, PickPair>();
  otherSettingData: Record<number, number> = {};

  private rowsByType: Map<number, ItemCfgRow[]> | undefined;

  get data(): SettingVO {
    return this.assitsCookie;
  }

  getSettingValue(name: string): unknown {
    return this.data.getValue(name) ?? undefined;
  }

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

  analyzePick(payload: GameByteArray): void {
    if (payload.bytesAvailable === 0) return;
    for (const [itemId, pair] of readPicks(payload)) this.pickSetsItem.set(itemId, pair);
  }

  /** The server has taken over changed pick settings. */
  onServerSave(payload: GameByteArray): void {
    const changes = readPicks(payload);
    for (const [itemId, pair] of changes) this.pickSetsItem.set(itemId, pair);
    if (changes.length === 1) Observer.ins().notify(MyselfEvent.SETTING_PICK_CHANGE_ITEM, [changes[0][0]]);
    else Observer.ins().notify(MyselfEvent.SETTING_PICK_CHANGE_TYPE);
  }

  /** Until the player chooses, automatic fights use the plain attack of its job. */
  setAutoSKill(): void {
    const { autoSKills } = this.data;
    // A job may have one such group only.
    const groups = SINGLE_SKILLS[RoleModel.ins().info.job] ?? [];
    if (groups.some((group) => autoSKills[group])) return;
    const isWarrior = RoleModel.ins().info.job === JobEnum.Warrior;
    for (const [i, group] of groups.entries()) autoSKills[group] = i === 0 || isWarrior ? 1 : 0;
  }

  /** Until the player chooses, every item is picked up that the tables know. */
  canAutoPick(itemId: number): boolean {
    const pair = this.pickSetsItem.get(itemId);
    if (pair) return pair[1] === 1;
    const row = ConfigData.ins().ItemCfg[itemId];
    if (row?.setType) this.pickSetsItem.set(itemId, [1, 1]);
    return row !== undefined;
  }

  /** Whether drops of that item show their name. */
  showItemName(itemId: number): boolean {
    return this.pickSetsItem.get(itemId)?.[0] !== 0;
  }

  getItemCfgByType(type: number): readonly ItemCfgRow[] {
    if (!this.rowsByType) {
      this.rowsByType = new Map();
      for (const row of Object.values(ConfigData.ins().ItemCfg)) {
        if (!row.setType) continue;
        const rows = this.rowsByType.get(row.setType);
        if (rows) rows.push(row);
        else this.rowsByType.set(row.setType, [row]);
      }
    }
    return this.rowsByType.get(type) ?? [];
  }

  /** One item for each level that items of the type require, lowest first. */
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
