/*
 * Ties the URLs of generated shop components to the classes that give them behaviour. `ShopWin`
 * calls this in its constructor after `ShopBinder.bindAll`, so it runs again for each new window.
 * `ShopWin` depends on these pairs: it calls `show` and `hide` on `m_shopview`, for example, which
 * `ShopView` defines.
 */
import {
  UI_Component1,
  UI_Component2,
  UI_HeroShop,
  UI_RechargeView,
  UI_ShopItem,
  UI_ShopNode,
  UI_ShopView,
  UI_WindowFrame1,
} from '../../../gen/Shop';
import { Packages } from '../../../toolkit';
import { HeroShopNode } from './companions/HeroShopNode';
import { HeroShopPanel } from './companions/HeroShopPanel';
import { RechargeItem } from './recharge/RechargeItem';
import { RechargePanle } from './recharge/RechargePanle';
import { RechargeSingleItem } from './recharge/RechargeSingleItem';
import { ShopItemCell } from './ShopItemCell';
import { ShopMoneyBar } from './ShopMoneyBar';
import { ShopView } from './ShopView';

/** Connects the components of the shop with their classes. */
export const ShopBinderEx = {
  bindAll(): void {
    Packages.bind(UI_WindowFrame1.URL, ShopMoneyBar);
    // The pair must agree with the `Extensions` entry beside the class, which tells the compiler
    // the same.
    Packages.bind(UI_ShopView.URL, ShopView);
    Packages.bind(UI_ShopItem.URL, ShopItemCell);
    Packages.bind(UI_RechargeView.URL, RechargePanle);
    Packages.bind(UI_Component1.URL, RechargeItem);
    Packages.bind(UI_Component2.URL, RechargeSingleItem);
    Packages.bind(UI_HeroShop.URL, HeroShopPanel);
    Packages.bind(UI_ShopNode.URL, HeroShopNode);
  },
};
