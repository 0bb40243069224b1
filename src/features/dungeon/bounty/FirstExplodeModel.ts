import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { firstBy } from '../../../core/lookups';

/** A piece of equipment that pays, at its place in the list. */
interface FirstEquipRow {
  id: number;
  equipId: number;
  name: string;
  /** How many players it pays; see `ENDLESS`. */
  quota: number;
  goldReward: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    FirstEquip: Table<FirstEquipRow>;
  }
}

/** The quota of what pays everybody. */
export const ENDLESS = 999;

/** How it stands with a piece; the numbers are pages of its row. */
export enum DropState {
  missing = 0,
  claimable = 1,
  taken = 2,
  /** The player was too late. */
  gone = 3,
}

export interface FirstExplodeVo {
  entryId: number;
  /** Players who were paid. */
  count: number;
  state: DropState;
}

/** Equipment that pays whoever gets it to drop while the event lasts. */
export class FirstExplodeModel extends BaseClass {
  /** What the server told, by place in the list. */
  readonly dropInfos = new Map<number, FirstExplodeVo>();
  /** The second at which the event is over; 0 when it is. */
  endTime = 0;

  get cfgMax(): number {
    return Object.keys(ConfigData.ins().FirstEquip).length;
  }

  get isOn(): boolean {
    return this.endTime > GConst.MY_LOGIN_INFO.serverTime;
  }

  /** How many places are known, from the first on without a gap. */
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

  /** The state as the player sees it. */
  shownState({ entryId, count, state }: FirstExplodeVo): DropState {
    const { quota = 0 } = this.getCfgByEntryId(entryId) ?? {};
    return state === DropState.claimable && quota !== ENDLESS && quota <= count ? DropState.gone : state;
  }

  hasRed(): boolean {
    if (!this.isOn) return false;
    return [...this.dropInfos.values()].some(
      (info) => this.getCfgByEntryId(info.entryId) && this.shownState(info) === DropState.claimable,
    );
  }

  /** A piece is worth telling of when it drops. */
  isWanted(equipId: number): boolean {
    const info = this.infoOf(equipId);
    return this.isOn && info !== undefined && info.state !== DropState.taken;
  }

  private infoOf(equipId: number): FirstExplodeVo | undefined {
    return [...this.dropInfos.values()].find(({ entryId }) => entryId === equipId);
  }
}
