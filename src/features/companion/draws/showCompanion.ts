import { ResUrl } from '../../../core/ResUrl';
import type { UI_HuanHeroShow } from '../../../gen/Bag';
import type { UI_HeroShow, UI_HeroTips, UI_Skillicon } from '../../../gen/HeroDraw';
import type { HeroInfoRow } from '../../../model/companion/heroTables';
import { SkillModel } from '../../../model/skill/SkillModel';
import { TipManager } from '../../../ui/tips/TipManager';
import { headUrl } from '../heroes/heroHead';

/** Pages of the label that names the kind of a skill. */
const Kind = { active: 0, passive: 1 } as const;

/** A window that describes a companion. */
type Card = UI_HeroTips | UI_HeroShow | UI_HuanHeroShow;

interface Options {
  /** Whether the passive skill is shown beside the active one. */
  withPassive: boolean;
}

/** Fills a window with the data of a companion. Returns the number of skills that are shown. */
export function showCompanion(card: Card, row: HeroInfoRow, { withPassive }: Options): number {
  card.m_heroName.text = row.name;
  card.m_c1.selectedIndex = row.quality - 1;
  card.m_c2.selectedIndex = row.signs - 1;
  card.m_positionDes.text = row.positionDes;
  card.m_head.url = headUrl(row.icon);

  const skills = [{ id: row.skill, kind: Kind.active as number }];
  if (withPassive) skills.push({ id: row.skill2 ?? 0, kind: Kind.passive });
  const existing = skills.filter(({ id }) => id > 0);
  const list = card.m_skillList;
  list.itemRenderer = (i, cell) => showSkill(cell, existing[i]);
  list.numItems = existing.length;
  return existing.length;
}

/** Shows the icon and name of a skill. A click opens the skill's tip. */
function showSkill(cell: UI_Skillicon, { id, kind }: { id: number; kind: number }): void {
  cell.m_c2.selectedIndex = kind;
  cell.m_skill.url = ResUrl.getUiImageUrl(id, 'skill', true);
  cell.m_text_skillname.text = SkillModel.ins().records.getSkillNewById(id)?.name ?? '';
  cell.setClick(cell, (info) => {
    // Otherwise the window takes the click and shows the next companion.
    info.stop();
    TipManager.ins().showSkillTip(id);
  });
}
