/*
 * Ties the address of each layout to the class that `Packages.create` then builds for it, so it
 * has to run before the first bar is created. The list of a boss's drops is registered here too.
 */
import { UI_BossDropList, UI_HeroHPBar, UI_MonsterHPBar, UI_nameStr, UI_RoleHPBar } from '../../gen/Common1';
import { Packages } from '../../toolkit';
import { BossDropList } from './BossDropList';
import { HeroHeadBar } from './HeroHeadBar';
import { MonsterHeadBar } from './MonsterHeadBar';
import { NameHeadBar } from './NameHeadBar';
import { PlayerHeadBar } from './PlayerHeadBar';

/** Registers the classes of the head bars for their layouts. */
export function bindHeadBars(): void {
  Packages.bind(UI_BossDropList.URL, BossDropList);
  Packages.bind(UI_RoleHPBar.URL, PlayerHeadBar);
  Packages.bind(UI_MonsterHPBar.URL, MonsterHeadBar);
  Packages.bind(UI_HeroHPBar.URL, HeroHeadBar);
  Packages.bind(UI_nameStr.URL, NameHeadBar);
}
