/*
 * Pairs the URLs of generated `Benefits` components with the classes that add their behaviour, for
 * the panels as well as for the cells inside them. A binding matters when a component is created,
 * so `bindAll` has to run before the window's view is built.
 */
import {
  UI_Component3,
  UI_Component4,
  UI_Component7,
  UI_Component8,
  UI_Component9,
  UI_Component11,
  UI_View,
  UI_View3,
  UI_view4,
} from '../../gen/Benefits';
import { Packages } from '../../toolkit';
import { AwardItem } from './AwardItem';
import { ExchargePanel } from './ExchargePanel';
import { LevelAwardPanel } from './LevelAwardPanel';
import { LevelItem } from './LevelItem';
import { OfflineAwardPanel } from './OfflineAwardPanel';
import { OnlineAwardPanel } from './OnlineAwardPanel';
import { OnlineItem } from './OnlineItem';
import { PrewardItem } from './PrewardItem';
import { SignInPanel } from './SignInPanel';

/** Tells the interface library which classes to create for the parts of the window of daily rewards. */
export const BeneFitsExBinder = {
  // Each class pairs with the generated component it extends. Without its line, the plain
  // component would appear, lacking methods such as `setData` of `AwardItem`.
  bindAll(): void {
    Packages.bind(UI_View3.URL, ExchargePanel);
    Packages.bind(UI_View.URL, LevelAwardPanel);
    Packages.bind(UI_Component11.URL, LevelItem);
    Packages.bind(UI_Component3.URL, OfflineAwardPanel);
    Packages.bind(UI_Component7.URL, OnlineAwardPanel);
    Packages.bind(UI_Component8.URL, OnlineItem);
    Packages.bind(UI_view4.URL, SignInPanel);
    Packages.bind(UI_Component4.URL, AwardItem);
    Packages.bind(UI_Component9.URL, PrewardItem);
  },
};
