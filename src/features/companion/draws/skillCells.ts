import { ResUrl } from '../../../core/ResUrl';
import type { UI_Skillicon } from '../../../gen/HeroDraw';
import { SkillModel } from '../../../model/skill/SkillModel';
import type { List } from '../../../toolkit';
import { TipManager } from '../../../ui/TipManager';
import type { HeroInfoRow } from '../heroes/heroTables';

const Kind = { active: 0, passive: 1 } as const;

/** Shows a companion's skills, each with its tip; both kinds, or the active one alone. */
export function showSkills(list: List, row: HeroInfoRow, withPassive: boolean): number {
  const { skill, skill2 = 0 } = row;
  const skills = [
    { id: skill, kind: Kind.active },
    { id: withPassive ? skill2 : 0, kind: Kind.passive },
  ].filter(({ id }) => id > 0);
  list.itemRenderer = (i, item) => {
    const cell = item as UI_Skillicon;
    const { id, kind } = skills[i];
    cell.m_c2.selectedIndex = kind;
    cell.m_skill.url = ResUrl.getUiImageUrl(id, 'skill', true);
    cell.m_text_skillname.text = SkillModel.ins.getSkillNewById(id)?.name ?? '';
    cell.setClick(list, (info) => {
      // The window goes on at a click anywhere else.
      info.stop();
      TipManager.ins.showSkillTip(id);
    });
  };
  list.numItems = skills.length;
  return skills.length;
}
