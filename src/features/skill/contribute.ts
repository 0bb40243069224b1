/*
 * Connects the skill feature to the shared registries: three windows under their ids, one icon,
 * and two pop-ups under text keys. It hands over classes and functions rather than finished
 * windows, so the registries decide when to use them.
 */
import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { featurePopups } from '../../core/windows/featurePopups';
import { RedPointManager } from '../../model/red/RedPointManager';
import { RedGroupEnum } from '../../model/red/redIds';
import { SkillModel } from '../../model/skill/SkillModel';
import { SkillAllView } from './SkillAllView';
import { SkillAwakenAlert } from './SkillAwakenAlert';
import { SkillKeyWin } from './SkillKeyWin';
import { SkillNewsTips } from './SkillNewsTips';
import { SkillSceneSetWin } from './SkillSceneSetWin';

/** Registers the windows, the icon and the pop-ups for skills. */
export function contribute(): void {
  const { windows } = registries;
  windows.register(GConst.WINDOW_MODULE_SKILL, SkillAllView);
  windows.register(GConst.WINDOW_MODULE_SKILL_SCENE, SkillSceneSetWin);
  windows.register(GConst.WINDOW_MODULE_SKILL_KEY, SkillKeyWin);

  registries.icons.add(GConst.WINDOW_MODULE_SKILL, {
    setSeen: () => SkillModel.ins().start(),
    // The strict comparison makes any node state other than true, such as undefined, count as
    // false.
    hasRed: () => RedPointManager.ins().getNodeState(RedGroupEnum.SkillEntrance) === true,
  });
  // A factory is registered, so each call builds a new pop-up.
  featurePopups.register('SkillTips', () => new SkillNewsTips());
  featurePopups.register('SkillAwakening', () => new SkillAwakenAlert());
}
