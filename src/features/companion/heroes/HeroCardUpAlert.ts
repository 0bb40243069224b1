import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { Popup } from '../../../core/windows/Popup';
import { UI_CardUpAlert } from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import { cardRow } from '../../../model/companion/heroTables';
import { getAttAry } from '../../../model/item/attributeRows';
import { labelOf } from './HeroInfoPanel';
import { showHead } from './heroHead';
import { showStars } from './stars';

/** Pages; the first two also say what can be done with the card, counted from 1. */
const Page = { activate: 0, raise: 1, top: 2, nothing: 3 } as const;

/** Activates a card or raises its star, and shows what that brings. */
export class HeroCardUpAlert extends Popup<UI_CardUpAlert> {
  private heroId = 0;

  constructor() {
    super(UI_CardUpAlert);
  }

  override InitUI(): void {
    this.view.m_upBtn.onClick(this, this.raiseCard);
    if (this.heroId > 0) this.upCard(this.heroId);
  }

  upCard(id: number): void {
    this.heroId = id;
    if (!this.view) return;
    const { view } = this;
    const model = HeroModel.ins();
    const action = model.getHeroCardActType(id);
    const row = model.getHeroCfg(id);
    const star = model.getCardStarValue(id);
    const now = cardRow(id, Math.max(star, 0));
    view.m_c1.selectedIndex = action === 0 ? Page.nothing : action - 1;
    if (!row || !now) return;
    const isTop = star === row.maxStar;
    if (isTop) view.m_c1.selectedIndex = Page.top;
    view.m_c2.selectedIndex = star < 0 ? 0 : 1;
    view.m_c4.selectedIndex = row.quality - 1;
    this.showAttributes(now, cardRow(id, isTop ? star : star + 1) ?? now, star < 0);
    for (const name of [view.m_nameTxt1, view.m_nameTxt2, view.m_manTxt1]) name.text = row.name;
    for (const head of [view.m_hero1, view.m_hero2, view.m_manHero]) showHead(head, id);
    view.m_hero1.grayed = view.m_startList1.grayed = star < 0;
    const stars = Math.max(star, 0) + 1;
    showStars(view.m_startList1, stars);
    showStars(view.m_startList2, star < 0 ? stars : stars + 1);
    showStars(view.m_startList3, row.maxStar + 1);
  }

  private showAttributes(now: object, next: object, isAsleep: boolean): void {
    const { view } = this;
    const places = [
      [view.m_attrName1, view.m_level1, view.m_attr1, view.m_manNameTxt1, view.m_manAtt1],
      [view.m_attrName2, view.m_level2, view.m_attr2, view.m_manNameTxt2, view.m_manAtt2],
      [view.m_attrName3, view.m_level3, view.m_attr3, view.m_manNameTxt3, view.m_manAtt3],
      [view.m_attrName4, view.m_level4, view.m_attr4, view.m_manNameTxt4, view.m_manAtt4],
      [view.m_attrName5, view.m_level5, view.m_attr5, view.m_manNameTxt5, view.m_manAtt5],
    ] as const;
    const current = getAttAry(now, true, false, '-');
    const coming = getAttAry(next, true, false, '-');
    const rows = coming.slice(0, places.length);
    view.m_c3.selectedIndex = Math.max(rows.length - 1, 0);
    for (const [i, row] of rows.entries()) {
      const [name, value, further, topName, topValue] = places[i];
      const had = current.find((one) => one.name === row.name);
      name.text = topName.text = `${labelOf(row)}：`;
      value.text = isAsleep || !had ? `0${row.per}` : `${had.value}`;
      further.text = topValue.text = `${row.value}`;
    }
  }

  private raiseCard(): void {
    const action = HeroModel.ins().getHeroCardActType(this.heroId);
    if (action > 0) HeroService.ins().onTuJianUpStar(this.heroId);
    else notices.tip(Lang.get(this.view.m_c2.selectedIndex === 0 ? 'hero_tips4' : 'hero_tips5'));
  }
}
