import { ConfigData } from '../../core/ConfigData';
import { Observer } from '../../core/Observer';
import type { OwnBuff } from './OwnBuffs';
import { SkillEvent } from './SkillEvent';

/** Memberships that show among the own buffs, though nothing of them is in the game. */
export const memberBuffs = {
  buffAry: [] as OwnBuff[],

  /** Adds one or changes it, or takes it away. */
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
