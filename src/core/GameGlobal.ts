import { Host } from '../engine';
import { BaseClass } from './BaseClass';
import { ConfigData, type Table } from './ConfigData';
import { Logger } from './Logger';

interface Spot {
  x: number;
  y: number;
}

/** A small sign at the screen's edge that somebody wants something of the player. */
export interface TipIconMessage {
  type: number;
  id: number;
  name: string;
  param: unknown;
}

interface LevelUpRow {
  /** Experience that the next level takes. */
  nextExp: number;
}

declare module './ConfigData' {
  interface ConfigTables {
    Lang: Table<{ key: string; des: string }>;
    PlayerLevelUpInfo: Table<LevelUpRow>;
  }
}

/** Values and texts that several features share. */
export class GameGlobal extends BaseClass {
  static readonly TIPICON_TYPE_TEAM = 0;
  static readonly TIPICON_TYPE_FACTION = 1;
  static readonly TIPICON_TYPE_DEAL = 2;
  static readonly TIPICON_TYPE_FRIEND = 3;
  static readonly TIPICON_TYPE_EMAIL = 4;
  static readonly TIPICON_TYPE_PERSONCHAT = 5;

  /** Grades of new equipment that are announced. */
  startAdvance = 2;
  endAdvance = 20;
  /** Stage positions between which icons fly. */
  expPoint: Spot | null = null;
  menuPoint: Spot | null = null;
  equipStartPos: Spot | null = null;
  bagStartPos: Spot | null = null;
  theExpChange = false;
  /** 1 worn from the new-item notice, 2 from the bag, a pop-up or a menu. */
  equipUseType = 0;
  theGameMode = true;
  isSettingFightPlan = false;

  private messages: TipIconMessage[] = [];

  get msgList(): readonly TipIconMessage[] {
    return this.messages;
  }

  /** A text of the table `Lang`, its placeholders filled. */
  getLang(key: string, ...params: unknown[]): string {
    if (!ConfigData.has('Lang')) return '';
    const row = ConfigData.ins().Lang[key];
    if (!row) {
      Logger.warn(`语言包数据有误或者不需要提示！key:${key}`);
      return '';
    }
    return this.replaceStr(row.des, ...params);
  }

  /** Fills `{0}`, `{1}` and so on; those without a value stay. */
  replaceStr(text: string, ...params: unknown[]): string {
    return params.reduce<string>(
      (filled, value, i) => (value === undefined ? filled : filled.replaceAll(`{${i}}`, () => `${value}`)),
      text,
    );
  }

  getLevelVo(level: number, job: number): LevelUpRow | undefined {
    const row = ConfigData.ins().PlayerLevelUpInfo[10_000 * job + level];
    if (!row && level !== 0 && job !== 0) Logger.warn(`升级数据有误，level:${level},job:${job}`);
    return row;
  }

  setMsgListVo(type: number, id: number, name = '', remove = false, param: unknown = null): void {
    const same = (one: TipIconMessage) => one.type === type && one.id === id;
    if (remove) this.messages = this.messages.filter((one) => !same(one));
    else if (!this.messages.some(same)) this.messages.push({ type, id, name, param });
  }

  /** Starts the client anew; a native shell has its own way. */
  refresh = (): void => Host.reload();
}
