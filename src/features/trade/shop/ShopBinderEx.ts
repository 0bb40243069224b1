import { UI_ShopItem, UI_ShopView, UI_WindowFrame1 } from '../../../gen/Shop';
import { Packages } from '../../../toolkit';
import { ShopItemCell } from './ShopItemCell';
import { ShopMoneyBar } from './ShopMoneyBar';
import { ShopView } from './ShopView';

/** Gives the parts of the shop their behaviour. */
export const ShopBinderEx = {
  bindAll(): void {
    Packages.bind(UI_WindowFrame1.URL, ShopMoneyBar);
    Packages.bind(UI_ShopView.URL, ShopView);
    Packages.bind(UI_ShopItem.URL, ShopItemCell);
  },
};
