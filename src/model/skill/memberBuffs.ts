import { ConfigData } from '../../core/ConfigData';
import { Observer } from '../../core/Observer';
import type { OwnBuff } from './OwnBuffs';
import { SkillEvent } from './SkillEvent';

/** Memberships of platforms, shown in the list of the player's buffs. They have no effect in the game. */
export const memberBuffs = {
  buffAry: [] as OwnBuff[],

  /** Adds or changes a buff; with `isOn` false, removes it. */
  addFakeBuff(id: number, left: number, isOn = true, extra = 0): void {
    const known = this.buffAry.findIndex((buff) => buff[0] === id);
    if (known < 0 && isOn) this.buffAry.push([id, left, 1, extra, 0]);
    else if (known >= 0 && !isOn) this.buffAry.splice(known, 1);
    else if (known >= 0 && ConfigData.ins().Buff[id]) {
      this.buffAry[known][1] = left;
      this.buffAry[known][3] = extra;
    }
    Observer.ins().notify(SkillEvent.BUFF_UPDATE);
  },
};
