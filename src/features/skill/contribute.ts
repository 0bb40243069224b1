import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { neighbours } from '../../model/neighbours';
import { RedPointManager } from '../../model/red/RedPointManager';
import { RedGroupEnum } from '../../model/red/redIds';
import { SkillModel } from '../../model/skill/SkillModel';
import { SkillAllView } from './SkillAllView';
import { SkillAwakenAlert } from './SkillAwakenAlert';
import { SkillKeyWin } from './SkillKeyWin';
import { SkillNewsTips } from './SkillNewsTips';
import { SkillSceneSetWin } from './SkillSceneSetWin';

/** Brings the windows of the skills. The pop-ups are made when they are first needed, and used again. */
export function contribute(): void {
  const { windows } = registries;
  windows.register(GConst.WINDOW_MODULE_SKILL, SkillAllView);
  windows.register(GConst.WINDOW_MODULE_SKILL_SCENE, SkillSceneSetWin);
  windows.register(GConst.WINDOW_MODULE_SKILL_KEY, SkillKeyWin);

  registries.icons.add(GConst.WINDOW_MODULE_SKILL, {
    follow: () => SkillModel.ins.start(),
    hasRed: () => RedPointManager.ins().getNodeState(RedGroupEnum.SkillEntrance) === true,
  });

  let tips: SkillNewsTips | null = null;
  neighbours.tips.showSkillTip = (skill, level, place, forCompanions) => {
    tips ??= new SkillNewsTips();
    tips.upSkillData(skill, level, place, forCompanions);
    if (!tips.isShowing) tips.show();
  };
  const { hideOthers } = neighbours.tips;
  neighbours.tips.hideOthers = () => {
    hideOthers();
    tips?.hideImmediately();
  };
  let alert: SkillAwakenAlert | null = null;
  neighbours.tips.alertSkillAlert = (skill, awakened) => {
    if (skill < 0) {
      alert?.hideImmediately();
      return;
    }
    alert ??= new SkillAwakenAlert();
    alert.setSkillA(skill, awakened);
    if (!alert.isShowing) alert.show();
  };
}
