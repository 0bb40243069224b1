import { ResUrl } from '../../../core/ResUrl';
import { UI_Skillicon } from '../../../gen/Hero';
import { SkillModel } from '../../../model/skill/SkillModel';

/** Pages of the label that names the kind of a skill. */
const Kind = { active: 0, passive: 1, none: 2 } as const;

/** The icon of a companion's skill, with the skill's kind and level. */
export class HeroSkillIcon extends UI_Skillicon {
  /** `base` is the id of the skill's first level: all levels have the same picture. */
  show(skill: number, base: number, level: number): void {
    const row = SkillModel.ins().records.getSkillNewById(skill);
    this.m_skill.url = ResUrl.getUiImageUrl(base, 'skill', true);
    this.m_c4.selectedIndex = level - 1;
    this.m_c2.selectedIndex = row ? kindOf(row) : Kind.none;
    this.m_c3.selectedIndex = row?.skillSigns ?? 0;
    this.m_danTxt.text = row && row.skillSignsDes !== '0' ? row.skillSignsDes : '';
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Skillicon.URL]: HeroSkillIcon;
  }
}

const kindOf = ({ subType }: { subType: number }): number => (subType === 0 ? Kind.passive : Kind.active);
