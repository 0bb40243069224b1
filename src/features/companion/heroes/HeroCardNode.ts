import { UI_CardNode } from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';
import type { HeroInfoRow } from '../../../model/companion/heroTables';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { heroLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { showStars } from './stars';

/** Id of the effect that plays when a card was activated or has got a star. */
const CARD_EFFECT = 82;

/** A card in the book of cards. The companion on it is grey until the player activates the card. */
export class HeroCardNode extends UI_CardNode {
  private figure!: UiFigure;

  setData(row: HeroInfoRow): void {
    const model = HeroModel.ins();
    this.data = row.index;
    this.m_nameTxt.text = row.name;
    this.m_c1.selectedIndex = row.quality - 1;
    this.figure.show(heroLook(row));
    const star = model.getCardStarValue(row.index);
    this.m_missing.visible = !model.getHeroSInfo(row.index);
    this.m_mode.grayed = star < 0;
    this.m_c2.selectedIndex = model.getHeroCardActType(row.index);
    showStars(this.m_starList, star + 1);
  }

  playEffect(): void {
    UiEffect.at(this.m_mode).play(CARD_EFFECT);
  }

  protected override onConstruct(): void {
    this.figure = new UiFigure(this.m_mode);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_CardNode.URL]: HeroCardNode;
  }
}
