/*
 * Pairs the URLs of shared layout components with the classes that give them behaviour, in one
 * method that `contribute` registers under `interfaceReady`.
 */
import {
  UI_ItemBigSkin,
  UI_ItemCostSkin,
  UI_ItemHasNameSkin,
  UI_ItemMiniSkin,
  UI_ItemSkin,
  UI_PopComMc,
  UI_ProValueItem,
  UI_WindowFrame1,
} from '../../gen/Common1';
import { Packages } from '../../toolkit';
import { AttrKVItem } from '../AttrKVItem';
import { MoneyWindowFrame } from '../MoneyWindowFrame';
import { ItemTipsCom } from '../tips/ItemTipsCom';
import { ItemBigGrid } from './ItemBigGrid';
import { ItemCostGrid } from './ItemCostGrid';
import { ItemGrid } from './ItemGrid';
import { ItemHasNameGrid } from './ItemHasNameGrid';
import { ItemMiniGrid } from './ItemMiniGrid';

/** Binds the shared components for items and money to their classes, so that all layouts create these classes. */
export const ItemBinderEx = {
  // `contribute` passes this method on without its object, so the body must not use `this`.
  bindAll(): void {
    Packages.bind(UI_ItemSkin.URL, ItemGrid);
    // The cost and name cells call `setData` and `clear` on a large cell inside their layouts, so
    // they need this binding too.
    Packages.bind(UI_ItemBigSkin.URL, ItemBigGrid);
    Packages.bind(UI_ItemMiniSkin.URL, ItemMiniGrid);
    Packages.bind(UI_PopComMc.URL, ItemTipsCom);
    Packages.bind(UI_WindowFrame1.URL, MoneyWindowFrame);
    Packages.bind(UI_ItemCostSkin.URL, ItemCostGrid);
    Packages.bind(UI_ProValueItem.URL, AttrKVItem);
    Packages.bind(UI_ItemHasNameSkin.URL, ItemHasNameGrid);
  },
};
