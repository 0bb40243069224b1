import { ResUrl } from '../../core/ResUrl';
import { UI_TuiJianBtn, type UI_TuiSkillNode } from '../../gen/Skill';
import { type RecommendRow, SkillModel } from '../../model/skill/SkillModel';
import { HERO_SKILLS, SKILLS } from '../../model/skill/SkillPlans';
import type { List } from '../../toolkit';
import { TipManager } from '../../ui/tips/TipManager';

/** Ids of the skills of a recommended set, the most important first. Each pair holds a skill and its weight. */
export const byWeight = (pairs: RecommendRow['skillid']): number[] =>
  [...pairs].sort(([, weight], [, otherWeight]) => otherWeight - weight).map(([skill]) => skill);

/** A row in the list of recommended sets of skills. */
export class SkillTuiJianBtn extends UI_TuiJianBtn {
  setData({ name, skillid, heroskillid }: RecommendRow): void {
    this.m_nameTxt.text = name;
    this.fill(this.m_skillList, byWeight(skillid).slice(0, SKILLS));
    this.fill(this.m_heroList, byWeight(heroskillid).slice(0, HERO_SKILLS));
  }

  private fill(list: List<UI_TuiSkillNode>, skills: readonly number[]): void {
    list.itemRenderer = (i, node) => {
      const row = SkillModel.ins().records.getSkillNewById(skills[i]);
      if (!row) return;
      node.m_skillName.text = row.name;
      node.m_iconImg.url = ResUrl.getUiImageUrl(row.initSkill, 'skill');
      node.setClick(this, () => TipManager.ins().showSkillTip(skills[i], 1));
    };
    list.numItems = skills.length;
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_TuiJianBtn.URL]: SkillTuiJianBtn;
  }
}
