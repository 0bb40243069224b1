import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { Popup } from '../../../core/windows/Popup';
import { UI_CardUpAlert } from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import type { HeroInfoRow } from '../../../model/companion/heroTables';
import { cardRow } from '../../../model/companion/heroTables';
import { heroAttributes, labelOf } from './heroAttributes';
import { showHead } from './heroHead';
import { showStars } from './stars';

/**
 * Pages of the pop-up. `activate` and `raise` offer the next step, `top` is for cards at their highest star, and
 * `nothing` for cards with which nothing can be done now.
 */
const Page = { activate: 0, raise: 1, top: 2, nothing: 3 } as const;

/** The pop-up in which the player activates a companion's card or raises its star. It compares the attributes. */
export class HeroCardUpAlert extends Popup<UI_CardUpAlert> {
  private heroId = 0;

  constructor() {
    super(UI_CardUpAlert);
  }

  override InitUI(): void {
    this.view.m_upBtn.onClick(this, this.raiseCard);
    if (this.heroId > 0) this.upCard(this.heroId);
  }

  /** Shows the card of this companion. */
  upCard(id: number): void {
    this.heroId = id;
    // `InitUI` calls this method again when the content is loaded.
    if (!this.view) return;
    const { view } = this;
    const model = HeroModel.ins();
    const row = model.getHeroCfg(id);
    const star = model.getCardStarValue(id);
    const isActive = star >= 0;
    const isTop = star === row?.maxStar;
    const now = cardRow(id, Math.max(star, 0));
    view.m_c1.selectedIndex = pageOf(model.getHeroCardActType(id));
    if (!row || !now) return;
    if (isTop) view.m_c1.selectedIndex = Page.top;
    view.m_c2.selectedIndex = isActive ? 1 : 0;
    view.m_c4.selectedIndex = row.quality - 1;
    const next = isTop ? now : (cardRow(id, star + 1) ?? now);
    this.showAttributes(isActive ? now : null, next);
    this.showCompanion(row, star);
  }

  /** Shows the companion with the present and the next star of its card. */
  private showCompanion(row: HeroInfoRow, star: number): void {
    const { view } = this;
    const isActive = star >= 0;
    for (const name of [view.m_nameTxt1, view.m_nameTxt2, view.m_manTxt1]) name.text = row.name;
    for (const head of [view.m_hero1, view.m_hero2, view.m_manHero]) showHead(head, row.index);
    view.m_hero1.grayed = !isActive;
    view.m_startList1.grayed = !isActive;
    // Star 0 is shown as one star.
    showStars(view.m_startList1, Math.max(star, 0) + 1);
    showStars(view.m_startList2, star + 2);
    showStars(view.m_startList3, row.maxStar + 1);
  }

  /** Shows the card's attributes now and at the next star. `now` is null for a card that isn't activated. */
  private showAttributes(now: object | null, next: object): void {
    const { view } = this;
    const places = [
      [view.m_attrName1, view.m_level1, view.m_attr1, view.m_manNameTxt1, view.m_manAtt1],
      [view.m_attrName2, view.m_level2, view.m_attr2, view.m_manNameTxt2, view.m_manAtt2],
      [view.m_attrName3, view.m_level3, view.m_attr3, view.m_manNameTxt3, view.m_manAtt3],
      [view.m_attrName4, view.m_level4, view.m_attr4, view.m_manNameTxt4, view.m_manAtt4],
      [view.m_attrName5, view.m_level5, view.m_attr5, view.m_manNameTxt5, view.m_manAtt5],
    ] as const;
    const present = now ? heroAttributes(now) : [];
    const rows = heroAttributes(next).slice(0, places.length);
    view.m_c3.selectedIndex = Math.max(rows.length - 1, 0);
    for (const [i, row] of rows.entries()) {
      const [name, value, nextValue, topName, topValue] = places[i];
      const presentRow = present.find((one) => one.name === row.name);
      name.text = `${labelOf(row)}：`;
      value.text = presentRow ? `${presentRow.value}` : `0${row.per}`;
      nextValue.text = `${row.value}`;
      topName.text = name.text;
      topValue.text = nextValue.text;
    }
  }

  /** Asks the server for the next star, or says what is missing. */
  private raiseCard(): void {
    const canRaise = HeroModel.ins().getHeroCardActType(this.heroId) > 0;
    const isActive = this.view.m_c2.selectedIndex === 1;
    if (canRaise) HeroService.ins().onTuJianUpStar(this.heroId);
    else notices.tip(Lang.get(isActive ? 'hero_tips5' : 'hero_tips4'));
  }
}

/** The page that offers an action: 1 activates the card, 2 raises its star, 0 is for no action. */
function pageOf(action: number): number {
  if (action === 0) return Page.nothing;
  return action === 1 ? Page.activate : Page.raise;
}
