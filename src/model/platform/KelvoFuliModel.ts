import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { allBy } from '../../core/lookups';
import { Observer } from '../../core/Observer';
import { numberOf, parseObject } from '../../core/parseJson';
import { GiftState, type Gifts, isClaimed } from './gifts';
import { KelvoFuliEvent } from './platEvents';

interface MemberKelvoRow {
  id: number;
  type: number;
  level: readonly [lowest: number, highest: number];
  item: Gifts;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    MemberKelvo: Table<MemberKelvoRow>;
  }
}

export const KelvoGift = { level: 1, phone: 2, identity: 3, card: 4 } as const;

/** What one platform gives its members, and for a phone and an identity. */
export class KelvoFuliModel extends BaseClass {
  nameisget = 0;
  phoneisget = 0;
  memberlevel = 0;
  memberFlag = 0;
  redLevel = false;

  setSerData(text: string): void {
    const state = parseObject(text);
    if (!state) return;
    this.nameisget = numberOf(state.name_isget);
    this.phoneisget = numberOf(state.phone_isget);
    this.memberlevel = numberOf(state.vip_level);
    this.memberFlag = numberOf(state.flag);
    this.checkKelvoFuliRed();
  }

  getCfgDataArr(type: number): { info: MemberKelvoRow; state: number }[] {
    return allBy(ConfigData.ins().MemberKelvo, { type }).map((info) => ({ info, state: this.stateOf(info) }));
  }

  checkKelvoFuliRed(): void {
    this.redLevel = this.getCfgDataArr(KelvoGift.level).some(({ state }) => state === GiftState.due);
    Observer.ins().notify(KelvoFuliEvent.FULI_INFO);
    Observer.ins().notify(operationEvents.ACTIVITY_RED_UPDATE);
  }

  isHasRedTip(): boolean {
    return this.redLevel;
  }

  private stateOf(row: MemberKelvoRow): number {
    if (row.type === KelvoGift.phone) return this.phoneisget;
    if (row.type === KelvoGift.identity) return this.nameisget;
    if (row.type !== KelvoGift.level) return GiftState.due;
    if (isClaimed(this.memberFlag, row)) return GiftState.claimed;
    return this.memberlevel >= row.level[0] ? GiftState.due : GiftState.closed;
  }
}
