/*
 * Links the URLs of generated bag components to classes written by hand, for example
 * UI_BagEquipsPnl to BagEquipsPnl, which adds clicks and worn items to the cells.
 */
import {
  UI_BagEquipsPnl,
  UI_HaunShengPanel,
  UI_HuanFuNode,
  UI_RecRewardNode,
  UI_RolePnl,
  UI_StoragePnl,
} from '../../gen/Bag';
import { Packages } from '../../toolkit';
import { BagEquipsPnl } from './BagEquipsPnl';
import { HaunShengPanel } from './HaunShengPanel';
import { HuanFuNode } from './HuanFuNode';
import { RecRewardNode } from './RecRewardNode';
import { RolePnl } from './RolePnl';
import { StoragePnl } from './StoragePnl';

/** Binds our own classes to components of the package `Bag`. Other windows use these components, too. */
export const BagBinderEx = {
  bindAll(): void {
    // BagEquipsPnl extends the generated class, so code that knows only the generated type can use
    // it as well.
    Packages.bind(UI_BagEquipsPnl.URL, BagEquipsPnl);
    Packages.bind(UI_RolePnl.URL, RolePnl);
    Packages.bind(UI_StoragePnl.URL, StoragePnl);
    Packages.bind(UI_HuanFuNode.URL, HuanFuNode);
    Packages.bind(UI_HaunShengPanel.URL, HaunShengPanel);
    Packages.bind(UI_RecRewardNode.URL, RecRewardNode);
  },
};
