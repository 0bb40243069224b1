import {
  HeroBinder,
  UI_CardNode,
  UI_HeroHeadTabBtn,
  UI_HeroInfoPanel,
  UI_HeroPnl,
  UI_HeroShangZhenPanel,
  UI_HeroStarPanel,
  UI_Skillicon,
  UI_ZhenWei,
} from '../../../gen/Hero';
import { Packages } from '../../../toolkit';
import { HeroCardNode } from './HeroCardNode';
import { HeroHeadTabBtn } from './HeroHeadTabBtn';
import { HeroInfoPanel } from './HeroInfoPanel';
import { HeroPnl } from './HeroPnl';
import { HeroShangZhenPanel } from './HeroShangZhenPanel';
import { HeroSkillIcon } from './HeroSkillIcon';
import { HeroStarPanel } from './HeroStarPanel';
import { HeroZhenWei } from './HeroZhenWei';

/** Binds our own classes to components of the package `Hero`. */
const HeroBinderEx = {
  bindAll(): void {
    Packages.bind(UI_HeroInfoPanel.URL, HeroInfoPanel);
    Packages.bind(UI_HeroShangZhenPanel.URL, HeroShangZhenPanel);
    Packages.bind(UI_HeroStarPanel.URL, HeroStarPanel);
    Packages.bind(UI_HeroHeadTabBtn.URL, HeroHeadTabBtn);
    Packages.bind(UI_CardNode.URL, HeroCardNode);
    Packages.bind(UI_HeroPnl.URL, HeroPnl);
    Packages.bind(UI_Skillicon.URL, HeroSkillIcon);
    Packages.bind(UI_ZhenWei.URL, HeroZhenWei);
  },
};

/** Binds all classes of the package `Hero`. Every window of the package calls this before it is built. */
export function bindHeroWindows(): void {
  HeroBinder.bindAll();
  HeroBinderEx.bindAll();
}
