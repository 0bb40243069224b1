import { ResUrl } from '../../../core/ResUrl';
import type { UI_Headicon } from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';

/** Address of a companion's portrait. */
export const headUrl = (icon: number): string => ResUrl.getUiImageUrl(icon, 'heroskin');

/**
 * Shows a companion's portrait with its kind, quality and star. If `level` is given, the level and the sign for
 * companions in the formation are shown, too.
 */
export function showHead(head: UI_Headicon, id: number, level = 0): void {
  const row = HeroModel.ins().getHeroCfg(id);
  head.m_c6.selectedIndex = row ? 1 : 0;
  if (!row) return;
  head.m_head.url = headUrl(row.icon);
  head.m_c2.selectedIndex = row.signs - 1;
  head.m_c5.selectedIndex = row.quality - 1;
  head.m_c1.selectedIndex = HeroModel.ins().getHeroStar(id) + 1;
  head.m_c3.selectedIndex = level > 0 ? 0 : 1;
  head.m_c4.selectedIndex = level > 0 ? HeroModel.ins().isHeroZheng(id) : 0;
  head.m_levelTxt.setVar('level', `${level}`);
}
