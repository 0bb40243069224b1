/*
 * Gives the three kinds of head bar one interface, so that a figure can update its bar without
 * knowing which one it has. The classes extend generated components and are tied to their
 * addresses by bindHeadBars.
 */
import { UI_MonsterHPBar, UI_nameStr, UI_RoleHPBar } from '../gen/Common1';
import { type Component, Packages } from '../toolkit';

/** The name, and mostly the health, above a figure. */
export interface HeadBar extends Component {
  updateName(name: string): void;
  updateHp(hp: number, maxhp: number): void;
}

export class PlayerHeadBar extends UI_RoleHPBar implements HeadBar {
  updateName(name: string): void {
    this.m_nameLab.text = name;
  }

  updateHp(hp: number, maxhp: number): void {
    // A maximum of 0 or less keeps the last one: after 200, the call (50, 0) shows 50/200.
    if (maxhp > 0) this.m_hpbar.max = maxhp;
    this.m_hpbar.value = hp;
    this.m_hpbar.m_title.text = `${hp}/${this.m_hpbar.max}`;
  }
}

export class MonsterHeadBar extends UI_MonsterHPBar implements HeadBar {
  updateName(name: string): void {
    this.m_nameLab.text = name;
  }

  /** Only a wounded monster shows its health. */
  updateHp(hp: number, maxhp: number): void {
    if (maxhp > 0) this.m_hpbar.max = maxhp;
    this.m_hpbar.value = hp;
    this.m_hpbar.m_hpTxt.visible = false;
    // At 100 of 100 the bar is hidden, at 99 it shows.
    this.m_hpbar.visible = hp < this.m_hpbar.max;
  }
}

/** For those who can't be hurt. */
export class NameHeadBar extends UI_nameStr implements HeadBar {
  updateName(name: string): void {
    this.m_name.text = name;
  }

  updateHp(): void {}
}

/**
 * Has to run before the first figure is made, since SceneAvatar creates bars by these addresses
 * and calls the HeadBar methods on them.
 */
export function bindHeadBars(): void {
  Packages.bind(UI_RoleHPBar.URL, PlayerHeadBar);
  Packages.bind(UI_MonsterHPBar.URL, MonsterHeadBar);
  Packages.bind(UI_nameStr.URL, NameHeadBar);
}
