import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { firstBy } from '../../../core/lookups';

/** A piece of equipment. Players get a reward when it drops for them for the first time. */
interface FirstEquipRow {
  /** The piece's place in the list, counted from 1. */
  id: number;
  /** Id of the item. */
  equipId: number;
  name: string;
  /** How many players can get the reward; `ENDLESS` for no limit. */
  quota: number;
  /** Amount of gold that the player gets. */
  goldReward: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    FirstEquip: Table<FirstEquipRow>;
  }
}

/** Value of `quota` for a reward that all players can get. */
export const ENDLESS = 999;

/** The player's progress for a piece of equipment. The values are page numbers in the layout of its list row. */
export enum DropState {
  /** The piece hasn't dropped for the player yet. */
  missing = 0,
  claimable = 1,
  claimed = 2,
  /** The player was too late: other players have got all rewards. */
  gone = 3,
}

/** The server's data for a piece. */
export interface FirstExplodeVo {
  /** Id of the item. */
  entryId: number;
  /** How many players have got the reward. */
  count: number;
  state: DropState;
}

/** The event of first drops: players get gold for certain pieces of equipment that drop for them. */
export class FirstExplodeModel extends BaseClass {
  /** The data that the server has sent, by the piece's place in the list. */
  readonly dropInfos = new Map<number, FirstExplodeVo>();
  /** Server second at which the event is over; 0 if it isn't on. */
  endTime = 0;

  /** Number of pieces of equipment in the list. */
  get cfgMax(): number {
    return Object.keys(ConfigData.ins().FirstEquip).length;
  }

  /** Whether the event is going on. */
  get isOn(): boolean {
    return this.endTime > GConst.MY_LOGIN_INFO.serverTime;
  }

  /** How many places of the list are known without a gap, counted from the first one. */
  get known(): number {
    let count = 0;
    while (this.dropInfos.has(count + 1)) count++;
    return count;
  }

  getCfgByEntryId(equipId: number): FirstEquipRow | undefined {
    return firstBy(ConfigData.ins().FirstEquip, { equipId });
  }

  getStateById(equipId: number): DropState {
    return this.infoOf(equipId)?.state ?? DropState.missing;
  }

  /** The state that the list shows: `gone` instead of `claimable` if other players have got all rewards. */
  shownState({ entryId, count, state }: FirstExplodeVo): DropState {
    const quota = this.getCfgByEntryId(entryId)?.quota ?? 0;
    const isGone = quota !== ENDLESS && quota <= count;
    return state === DropState.claimable && isGone ? DropState.gone : state;
  }

  /** Whether the player can claim a reward. */
  hasRed(): boolean {
    if (!this.isOn) return false;
    return [...this.dropInfos.values()].some(
      (info) => this.getCfgByEntryId(info.entryId) && this.shownState(info) === DropState.claimable,
    );
  }

  /** Whether the player can still get a reward for a piece of equipment. */
  isWanted(equipId: number): boolean {
    const info = this.infoOf(equipId);
    return this.isOn && info !== undefined && info.state !== DropState.claimed;
  }

  private infoOf(equipId: number): FirstExplodeVo | undefined {
    return [...this.dropInfos.values()].find(({ entryId }) => entryId === equipId);
  }
}
