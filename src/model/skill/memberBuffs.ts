import { ConfigData } from '../../core/ConfigData';
import { Observer } from '../../core/Observer';
import { BuffPart, type OwnBuff } from './OwnBuffs';
import { SkillEvent } from './SkillEvent';

/** Memberships of platforms, shown in the list of the player's buffs. They have no effect in the game. */
export const memberBuffs = {
  buffAry: [] as OwnBuff[],

  /** Adds or changes a buff; with `isOn` false, removes it. */
  addFakeBuff(id: number, left: number, isOn = true, extra = 0): void {
    const known = this.buffAry.find((buff) => buff[BuffPart.id] === id);
    if (!known) {
      if (isOn) this.buffAry.push([id, left, 1, extra, 0]);
    } else if (!isOn) {
      this.buffAry.splice(this.buffAry.indexOf(known), 1);
    } else if (ConfigData.ins().Buff[id]) {
      known[BuffPart.left] = left;
      known[BuffPart.value] = extra;
    }
    Observer.ins().notify(SkillEvent.BUFF_UPDATE);
  },
};
