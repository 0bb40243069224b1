/*
 * Fills a companion's cell from its configuration row and, if the player owns it, from his own
 * record.
 */
import { UI_HeroHeadTabBtn } from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';
import type { HeroTabVo } from '../../../model/companion/heroLists';
import { headUrl } from './heroHead';
import { showStars } from './stars';

/** A companion in the list of all companions. It has no stars if the player doesn't own it. */
export class HeroHeadTabBtn extends UI_HeroHeadTabBtn {
  setData({ heroId }: HeroTabVo): void {
    const model = HeroModel.ins();
    const row = model.getHeroCfg(heroId);
    // An id without a row leaves the cell as it was, with any earlier content.
    if (!row) return;
    const hero = model.getHeroSInfo(heroId);
    this.m_headIcon.url = headUrl(row.icon);
    this.m_nameTxt.text = row.name;
    this.m_c1.selectedIndex = row.signs - 1;
    this.m_c2.selectedIndex = hero ? 1 : 0;
    this.m_isRed.selectedIndex = model.hasRedByHeroId(heroId) ? 1 : 0;
    // Stars count from 0, hence the `+ 1`: `maxStar` 4 and `star` 2 pass 5 and 3.
    showStars(this.m_startList, hero ? row.maxStar + 1 : 0, hero ? hero.star + 1 : 0);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_HeroHeadTabBtn.URL]: HeroHeadTabBtn;
  }
}
