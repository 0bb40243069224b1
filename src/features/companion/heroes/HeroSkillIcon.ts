import { ResUrl } from '../../../core/ResUrl';
import { UI_Skillicon } from '../../../gen/Hero';
import { SkillModel } from '../../../model/skill/SkillModel';

const Kind = { active: 0, passive: 1, none: 2 } as const;

/** The skill of a companion, with its sign and level. */
export class HeroSkillIcon extends UI_Skillicon {
  /** Shows a level of a skill; the picture is that of its first. */
  show(skill: number, base: number, level: number): void {
    const row = SkillModel.ins().records.getSkillNewById(skill);
    this.m_skill.url = ResUrl.getUiImageUrl(base, 'skill', true);
    this.m_c4.selectedIndex = level - 1;
    this.m_c2.selectedIndex = !row ? Kind.none : row.subType === 0 ? Kind.passive : Kind.active;
    this.m_c3.selectedIndex = row?.skillSigns ?? 0;
    this.m_danTxt.text = row && row.skillSignsDes !== '0' ? row.skillSignsDes : '';
  }
}
