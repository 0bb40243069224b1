/*
 * Ties nine component URLs of the furnace package to the classes that give those components their
 * behaviour. It holds no state. Windows call it before they use their panels.
 */
import {
  UI_ComposeNewsPanel,
  UI_FurnaceDecomposeSubItem_0,
  UI_FurnaceDecomposeSubItem_1,
  UI_FurnaceDecomposeSubPanel,
  UI_FurnaceResolvePanel,
  UI_merge,
  UI_mergePanel,
  UI_recastPanel,
  UI_splitPanel,
} from '../../../gen/Furnace';
import { Packages } from '../../../toolkit';
import { FusionPage } from '../fusion/FusionPage';
import { MergePanel } from '../fusion/MergePanel';
import { RecastPanel } from '../fusion/RecastPanel';
import { SplitPanel } from '../fusion/SplitPanel';
import { ComposeNewsPanel } from './ComposeNewsPanel';
import { DecomposeCardSetList } from './DecomposeCardSetList';
import { DecomposeEquipSetList } from './DecomposeEquipSetList';
import { DecomposePanel } from './DecomposePanel';
import { ResolvePanel } from './ResolvePanel';

/** Binds our own classes to the components of the furnace. */
export const FurnaceBinderEx = {
  // FurnaceView and FurnaceResolveSettingView call this in their constructors, so the same pairs
  // are bound more than once. Their getters depend on it, because they return parts of the view as
  // these classes without a check at run time.
  bindAll(): void {
    Packages.bind(UI_ComposeNewsPanel.URL, ComposeNewsPanel);
    Packages.bind(UI_FurnaceResolvePanel.URL, ResolvePanel);
    Packages.bind(UI_FurnaceDecomposeSubPanel.URL, DecomposePanel);
    // The numbers run opposite to those in the settings window, where `m_listSub_0` is the list
    // for gear and `m_listSub_1` the one for cards.
    Packages.bind(UI_FurnaceDecomposeSubItem_0.URL, DecomposeCardSetList);
    Packages.bind(UI_FurnaceDecomposeSubItem_1.URL, DecomposeEquipSetList);
    Packages.bind(UI_merge.URL, FusionPage);
    Packages.bind(UI_mergePanel.URL, MergePanel);
    Packages.bind(UI_recastPanel.URL, RecastPanel);
    Packages.bind(UI_splitPanel.URL, SplitPanel);
  },
};
