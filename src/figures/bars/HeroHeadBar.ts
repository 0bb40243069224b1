import { UI_HeroHPBar } from '../../gen/Common1';
import { escapeMarkup } from '../../toolkit';
import type { HeadBar } from './HeadBar';

/** The bar above a companion's head: its name and its stars. */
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

  /** Shows the stars of a companion. A single star is hidden. */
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

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_HeroHPBar.URL]: HeroHeadBar;
  }
}
