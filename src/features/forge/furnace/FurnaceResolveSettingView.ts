/*
 * Lets the player edit the shared DecomposeSettings on three pages. The lists for gear and cards
 * look after themselves through `onAdd` and `onRemove`, while the rows for mounts are drawn and
 * handled here. A click on a mount is saved at once. Closing the window saves everything again,
 * applies it to the pack and tells the other views.
 */
import { ForgeEvent } from '../../../core/events/ForgeEvent';
import { Observer } from '../../../core/Observer';
import { BaseView } from '../../../core/windows/BaseView';
import { FurnaceBinder, UI_FurnaceResolveSettingView, type UI_SettingCheck } from '../../../gen/Furnace';
import { DecomposeSettings } from '../../../model/equipment/DecomposeSettings';
import { FurnaceService } from '../../../model/equipment/FurnaceService';
import { BagModel } from '../../../model/item/BagModel';
import { BagEvent } from '../../../model/item/events';
import type { ItemClick } from '../../../toolkit';
import type { DecomposeCardSetList } from './DecomposeCardSetList';
import type { DecomposeEquipSetList } from './DecomposeEquipSetList';
import { FurnaceBinderEx } from './FurnaceBinderEx';
import { type Choices, showChoice } from './settingRows';

/**
 * These are the indices of `m_ctrl`, and also the numbers that callers pass in `data`: `[1]` opens
 * the page for cards.
 */
const Page = { gear: 0, card: 1, mount: 2 } as const;
/** The choices for mounts. */
const MOUNTS: Choices = { tab: 3, sub: 3, count: 12 };

/** The window in which the player chooses the items that are taken apart automatically. */
export class FurnaceResolveSettingView extends BaseView<UI_FurnaceResolveSettingView> {
  /** A list with one element: the index of the page to open. */
  declare data: readonly number[] | null;

  constructor() {
    super(UI_FurnaceResolveSettingView);
    this.modal = true;
    this.isClearRes = false;
    this.center(true);
    FurnaceBinder.bindAll();
    FurnaceBinderEx.bindAll();
  }

  override InitUI(): void {
    const { m_ctrl, m_frame, m_mountList } = this.view;
    this.setCloseButton(m_frame.getChild('closeButton'));
    m_mountList.itemRenderer = (i, row) => this.onMountRender(i, row);
    m_mountList.setVirtual();
    m_ctrl.listen('change', this, this.onChanged);
  }

  override onShown(): void {
    const { m_ctrl, m_mountList } = this.view;
    this.scope.on(ForgeEvent.DECOMPOSE_REQUEST_DATA, this.onUpdateUI);
    this.scope.listen(m_mountList, 'clickItem', this.onMountItemClick);
    // Without `data` the page for gear opens. `??` keeps an index of 0 that was passed on purpose.
    m_ctrl.selectedIndex = this.data?.[0] ?? Page.gear;
    this.onUpdateUI();
    // `onUpdateUI` fills only the lists for gear and cards. This direct call also fills the mounts
    // when `data` is `[2]`, even if the index was 2 already and no change is reported.
    this.onChanged();
  }

  /** Saves the settings, and applies them to the items that are in the pack already. */
  override onHide(): void {
    // The order matters: the lists are detached first, then the text is saved and applied, and the
    // event goes out last, so its listeners find the settings as they were saved.
    const model = DecomposeSettings.ins();
    this.gearList.onRemove();
    this.cardList.onRemove();
    FurnaceService.ins().saveTakingApart(model.decomposeSetting);
    model.onAutoDecompose(BagModel.ins().getContainerList(BagModel.ID_PACK));
    Observer.ins().notify(BagEvent.FURNACE_DECOMPOSE_SETTING);
  }

  private get gearList(): DecomposeEquipSetList {
    return this.view.m_listSub_0;
  }

  private get cardList(): DecomposeCardSetList {
    return this.view.m_listSub_1;
  }

  private onUpdateUI(): void {
    this.gearList.onAdd();
    this.cardList.onAdd();
  }

  private onChanged(): void {
    const page = this.view.m_ctrl.selectedIndex;
    if (page === Page.gear) this.gearList.onAdd();
    else if (page === Page.card) this.cardList.onAdd();
    else this.initMount();
  }

  private initMount(): void {
    this.view.m_mountList.numItems = MOUNTS.count;
  }

  private onMountRender(index: number, row: UI_SettingCheck): void {
    showChoice(MOUNTS, index, row);
  }

  private onMountItemClick({ index, item }: ItemClick<UI_SettingCheck>): void {
    const model = DecomposeSettings.ins();
    // The model gets the index of the row, not the flag that ends up in the saved text. In the
    // tests, row 0 of tab 3, sub 3 is stored as `3_3_4`.
    model.setAutoDecompose(MOUNTS.tab, MOUNTS.sub, index, item.selected);
    FurnaceService.ins().saveTakingApart(model.decomposeSetting);
  }
}
