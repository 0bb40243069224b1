import { ResUrl } from '../../../core/ResUrl';
import type { UI_HuanHeroShow } from '../../../gen/Bag';
import type { UI_HeroShow, UI_HeroTips, UI_Skillicon } from '../../../gen/HeroDraw';
import type { HeroInfoRow } from '../../../model/companion/heroTables';
import { SkillModel } from '../../../model/skill/SkillModel';
import type { List } from '../../../toolkit';
import { TipManager } from '../../../ui/tips/TipManager';
import { headUrl } from '../heroes/heroHead';

const Kind = { active: 0, passive: 1 } as const;

/** Shows a companion's skills, each with its tip; both kinds, or the active one alone. */
function showSkills(list: List, row: HeroInfoRow, withPassive: boolean): number {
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
    cell.m_text_skillname.text = SkillModel.ins().records.getSkillNewById(id)?.name ?? '';
    cell.setClick(list, (info) => {
      // The window goes on at a click anywhere else.
      info.stop();
      TipManager.ins().showSkillTip(id);
    });
  };
  list.numItems = skills.length;
  return skills.length;
}

/** A window that presents a companion. */
type Card = UI_HeroTips | UI_HeroShow | UI_HuanHeroShow;

/** Says who a companion is; returns how many skills it shows. */
export function introduce(card: Card, row: HeroInfoRow, withPassive: boolean): number {
  card.m_heroName.text = row.name;
  card.m_c1.selectedIndex = row.quality - 1;
  card.m_c2.selectedIndex = row.signs - 1;
  card.m_positionDes.text = row.positionDes;
  card.m_head.url = headUrl(row.icon);
  return showSkills(card.m_skillList, row, withPassive);
}
