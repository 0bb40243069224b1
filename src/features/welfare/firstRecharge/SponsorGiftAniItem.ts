import { ConfigData } from '../../../core/ConfigData';
import { UI_aniItem } from '../../../gen/Sponsorgift';
import { heroLook, UiFigure } from '../../../ui/exhibits/UiFigure';

/** A cell that shows a companion, a follower that the player gets as a gift. */
export class SponsorGiftAniItem extends UI_aniItem {
  setCompanion(id: number): void {
    const row = ConfigData.ins().HeroInfo[id];
    const figure = UiFigure.at(this.m_model);
    if (row) figure.show(heroLook(row));
    else figure.clear();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_aniItem.URL]: SponsorGiftAniItem;
  }
}
