/*
 * Connects the layouts of the skill windows with the classes that give them behaviour. Windows
 * call it in their constructors, before their views exist.
 */
import {
  SkillBinder,
  UI_SkillDragItem,
  UI_SkillSetNewPanel,
  UI_SkillView,
  UI_TuiJianBtn,
} from '../../gen/Skill';
import { Packages } from '../../toolkit';
import { SkillLearnPanel } from './SkillLearnPanel';
import { SkillSetPanel } from './SkillSetPanel';
import { SkillSetSlot } from './SkillSetSlot';
import { SkillTuiJianBtn } from './SkillTuiJianBtn';

/** Binds our own classes to the components of the skill windows. */
export function bindSkillWindows(): void {
  // Comes first, so that the bindings below replace the generated classes for their four URLs.
  SkillBinder.bindAll();
  Packages.bind(UI_SkillDragItem.URL, SkillSetSlot);
  Packages.bind(UI_SkillView.URL, SkillLearnPanel);
  Packages.bind(UI_SkillSetNewPanel.URL, SkillSetPanel);
  Packages.bind(UI_TuiJianBtn.URL, SkillTuiJianBtn);
}
