import { UI_HeroHPBar } from '../../gen/Common1';
import { escapeMarkup } from '../../toolkit';
import type { HeadBar } from './HeadBar';

/** Name and stars of a companion. */
export class HeroHeadBar extends UI_HeroHPBar implements HeadBar {
  updateName(name: string): void {
    this.m_nameLab.text = escapeMarkup(name);
  }

  setNameColor(colour: string): void {
    this.m_nameLab.color = colour;
  }

  setNameVis(on: boolean): void {
    this.m_nameLab.visible = on;
  }

  /** None of them without at least two. */
  showStars(count: number): void {
    this.m_starList.visible = count > 1;
    if (count > 1) this.m_starList.numItems = count;
  }

  updateHp(): void {}

  setHpVis(): void {}

  setHpTextVis(): void {}

  clear(): void {
    this.updateName('');
    this.setNameColor('#ffffff');
    this.setNameVis(true);
  }
}
