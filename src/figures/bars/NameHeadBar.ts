/*
 * Writes a name, its colour and its visibility straight into the label, without the timer that the
 * bars with health use.
 */
import { UI_nameStr } from '../../gen/Common1';
import { escapeMarkup } from '../../toolkit';
import type { HeadBar } from './HeadBar';

/** The bar above figures that can't be hurt, such as NPCs: only their name. */
export class NameHeadBar extends UI_nameStr implements HeadBar {
  updateName(name: string): void {
    // A `<` becomes `&lt;`, so a name that contains markup is shown as it was typed.
    this.m_name.text = escapeMarkup(name);
  }

  setNameColor(colour: string): void {
    this.m_name.color = colour;
  }

  setNameVis(on: boolean): void {
    this.m_name.visible = on;
  }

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
    [UI_nameStr.URL]: NameHeadBar;
  }
}
