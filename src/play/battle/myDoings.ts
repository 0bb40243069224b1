import { BaseSceneManager } from '../../world/BaseSceneManager';
import { ActExecuter } from '../actions/ActExecuter';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { NewSkillManager } from '../skill/NewSkillManager';
import type { SpecialSkill } from './SpecialSkill';

/** What the own player does of itself, as far as a special skill holds it still. */
export const myDoings = {
  hold(skill: SpecialSkill, milliseconds: number): void {
    ActMyseflManager.ins().startExecute(milliseconds);
    NewSkillManager.ins.currSpeciaSkill = skill;
  },

  isHeldBy: (skill: SpecialSkill) => NewSkillManager.ins.currSpeciaSkill === skill,

  release(): void {
    NewSkillManager.ins.currSpeciaSkill = null;
  },

  /** Its time is over, and the last frame of its way may still be due. */
  arrive(): void {
    const { myPlayer } = BaseSceneManager;
    myPlayer.stopTween();
    myPlayer.updatePos();
    myPlayer.onUpdatePos();
  },

  goOn(): void {
    ActExecuter.ins().onActionDone();
  },
};
