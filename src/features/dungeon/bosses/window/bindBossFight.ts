/*
 * Registers, in one call, which class stands behind each component of the layout, keyed by the
 * component's URL. The `Extensions` entries in the panel files state the same pairs for the type
 * checker but leave nothing at run time, so these calls make the link.
 */
import {
  UI_Boss1,
  UI_Boss2,
  UI_Boss3,
  UI_PersonalPage,
  UI_personBtn,
  UI_RaleEntryBtn,
  UI_Tab1,
  UI_Tab2,
  UI_Tab3,
  UI_View1,
  UI_WorldPage,
  UI_worldBtn,
} from '../../../../gen/BossFight';
import { Packages } from '../../../../toolkit';
import { BossFightListBar } from './BossFightListBar';
import { BossFightTabBar } from './BossFightTabBar';
import { BossFightView } from './BossFightView';
import { BrandedBossShowPanel } from './BrandedBossShowPanel';
import { BrandedBossSubTabBar } from './BrandedBossSubTabBar';
import { EliteBossShowPanel } from './EliteBossShowPanel';
import { LoneBossShowPanel } from './LoneBossShowPanel';
import { PersonalBossItem } from './PersonalBossItem';
import { PersonalBossPage } from './PersonalBossPage';
import { RaleEntryItem } from './RaleEntryItem';
import { WorldBossItem } from './WorldBossItem';
import { WorldBossPage } from './WorldBossPage';

/** Binds the classes of this folder to the parts of the layout `BossFight`. */
export function bindBossFight(): void {
  Packages.bind(UI_Tab1.URL, BossFightTabBar);
  Packages.bind(UI_Tab2.URL, BossFightListBar);
  Packages.bind(UI_Tab3.URL, BrandedBossSubTabBar);
  Packages.bind(UI_View1.URL, BossFightView);
  // A class must extend the generated class whose URL it is bound to: `EliteBossShowPanel` reads
  // `m_model1` and `m_bossname1`, which come from `UI_Boss1`.
  Packages.bind(UI_Boss1.URL, EliteBossShowPanel);
  Packages.bind(UI_Boss2.URL, BrandedBossShowPanel);
  Packages.bind(UI_Boss3.URL, LoneBossShowPanel);
  Packages.bind(UI_PersonalPage.URL, PersonalBossPage);
  // The list entries extend their generated class directly, without `Panel`, but are bound the
  // same way.
  Packages.bind(UI_personBtn.URL, PersonalBossItem);
  Packages.bind(UI_WorldPage.URL, WorldBossPage);
  Packages.bind(UI_worldBtn.URL, WorldBossItem);
  Packages.bind(UI_RaleEntryBtn.URL, RaleEntryItem);
}
