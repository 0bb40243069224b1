/*
 * Fills a skill icon either from a companion's star row or from values that the caller passes.
 * Both ways end in `show`, which sets the picture, level, kind and sign; a companion without a
 * skill ends in `clear`.
 */
import { SkillModel } from '../../combat/skill/SkillModel';
import { ResUrl } from '../../core/ResUrl';
import { UI_Skillicon } from '../../gen/Hero';
import { TipManager } from '../../ui/TipManager';
import { HeroModel } from './HeroModel';
import type { HeroVo } from './HeroVo';
import { starRow } from './heroTables';

const Kind = { active: 0, passive: 1, none: 2 } as const;

/** The skill of a companion, with its sign and level. */
export class HeroSkillIcon extends UI_Skillicon {
  setData(hero: HeroVo | null): void {
    const skill = hero ? (starRow(hero.id, hero.star)?.skill ?? 0) : 0;
    if (!hero || skill <= 0) {
      // Without a companion the default '???' appears; a companion without a skill gets an empty
      // text.
      this.clear(hero ? '' : undefined);
      return;
    }
    const base = HeroModel.ins.getHeroCfg(hero.id)?.skill ?? skill;
    // Levels have consecutive ids: base 501 and skill 503 give level 3.
    this.show(skill, base, skill - base + 1);
    this.setClick(this, () => TipManager.ins.showSkillTip(skill, skill - base + 1));
  }

  /** Shows a level of a skill; the picture is that of its first. */
  show(skill: number, base: number, level: number): void {
    const row = SkillModel.ins.getSkillNewById(skill);
    this.m_skill.url = ResUrl.getUiImageUrl(base, 'skill', true);
    this.m_c4.selectedIndex = level - 1;
    this.m_c2.selectedIndex = !row ? Kind.none : row.subType === 0 ? Kind.passive : Kind.active;
    this.m_c3.selectedIndex = row?.skillSigns ?? 0;
    this.m_danTxt.text = row && row.skillSignsDes !== '0' ? row.skillSignsDes : '';
  }

  clear(text = '???'): void {
    // Otherwise a click on the emptied icon would still open the previous skill's tip.
    this.unlistenAll('click');
    this.m_skill.url = '';
    this.m_c2.selectedIndex = Kind.none;
    this.m_c3.selectedIndex = text ? 1 : 0;
    this.m_danTxt.text = text;
  }
}
