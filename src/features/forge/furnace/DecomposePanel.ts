import { ConfigData } from '../../../core/ConfigData';
import { type DecomposeGain, ForgeEvent } from '../../../core/events/ForgeEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Scope } from '../../../core/Scope';
import { Lang } from '../../../core/texts/Lang';
import type { UI_Button012 } from '../../../gen/Common1';
import { UI_FurnaceDecomposeSubPanel, type UI_SelectedItemBig } from '../../../gen/Furnace';
import { DecomposeSettings } from '../../../model/equipment/DecomposeSettings';
import { FurnaceService } from '../../../model/equipment/FurnaceService';
import { BagModel } from '../../../model/item/BagModel';
import { BagEvent } from '../../../model/item/events';
import { isFused, itemOf, type SItem } from '../../../model/item/SItem';
import { sumUp } from '../../../model/item/sumUp';
import { RoleModel } from '../../../model/role/RoleModel';
import { isCurTaskArrow } from '../../../model/task/firstFinds';
import type { ItemClick } from '../../../toolkit';
import { showCell } from './itemCell';

/** The smallest number of cells in a list. */
const LEAST_CELLS = 30;
/** A long list ends with 0 to 19 empty cells. Their number is computed with this value. */
const CELLS_TO_SPARE = 10;
/** Number of the arrow that appears while a main task asks the player to take items apart. */
const GUIDE_ARROW = 63;
/** Where the arrow points: nowhere, at an item, or at the button. */
const Guide = { none: 0, target: 1, decompose: 2 } as const;
/** Milliseconds between two materials that fly into the bag. */
const FLIGHT_MS = 150;
/** Distance in pixels between the corner of the list and the point from which materials fly into the bag. */
const FLIGHT_FROM = 15;
const { DECOMPOSE_SET_CARD: CARD, DECOMPOSE_SET_EQUIP: GEAR, DECOMPOSE_SET_MOUNT: MOUNT } = DecomposeSettings;

/** The page of the furnace on which the player takes items apart. It shows beforehand which materials he gets. */
export class DecomposePanel extends UI_FurnaceDecomposeSubPanel {
  private readonly scope = new Scope(this);
  /** Items that can be taken apart. */
  private targets: SItem[] = [];
  /** The items that the player has chosen. */
  private selected: SItem[] = [];
  /** The materials that the chosen items yield. */
  private gains: SItem[] = [];
  private inited = false;

  initPanel(): void {
    if (this.inited) return;
    this.inited = true;
    this.m_listTarget.itemRenderer = (i, cell) => this.onTargetRender(i, cell);
    this.m_listGain.itemRenderer = (i, cell) => this.onGainRender(i, cell);
    this.m_listTarget.setVirtual();
    this.m_listGain.setVirtual();
  }

  /** Opens the page. Nothing is chosen at first. */
  onAdd(): void {
    const { scope } = this;
    scope.release();
    scope.listen(this.m_listTarget, 'clickItem', this.onTargetSelect);
    scope.listen(this.m_btnDecompose, 'click', this.decompose);
    scope.listen(this.m_chb0, 'click', () => this.onKind(this.m_chb0, GEAR));
    scope.listen(this.m_chb1, 'click', () => this.onKind(this.m_chb1, CARD));
    scope.listen(this.m_chb2, 'click', () => this.onKind(this.m_chb2, MOUNT));
    scope.listen(this.m_chbAuto, 'click', this.onAuto);
    scope.listen(this.m_imgSet, 'click', () => this.openSettings());
    scope.on(ForgeEvent.DECOMPOSE_REQUEST, this.onDecomposeRequest);
    scope.on(BagEvent.BAG_DATA_UPDATE, () => this.getDataFromBag());
    scope.on(BagEvent.FURNACE_DECOMPOSE_SETTING, this.upFenjie);
    this.selected = [];
    this.upFenjie();
  }

  onRemove(): void {
    this.scope.release();
    this.m_listTarget.numItems = 0;
    this.m_listGain.numItems = 0;
  }

  /** Lists the items of the pack again. With `reset`, no item is chosen afterwards. */
  private getDataFromBag(reset = false): void {
    this.targets = BagModel.ins()
      .getContainerList(BagModel.ID_PACK)
      .filter((item) => this.isOffered(item))
      .sort(BagModel.ins().sortByIndex);
    // Chosen items may have left the pack, and the others may have new records.
    const chosen = reset ? [] : this.selected.map(({ id }) => id);
    this.selected = chosen.flatMap((id) => this.targets.find((item) => item.id === id) ?? []);
    const { length } = this.targets;
    const spare = Math.abs((length % LEAST_CELLS) - CELLS_TO_SPARE);
    this.m_listTarget.numItems = length >= LEAST_CELLS ? length + spare : LEAST_CELLS;
    this.showGains();
  }

  /**
   * Whether an item is listed. If the player has ticked kinds of items, only items of these kinds are listed that he
   * has chosen in the settings.
   */
  private isOffered(item: SItem): boolean {
    if (!ConfigData.ins().ItemResolve[item.configId]) return false;
    const { tickedKinds } = this;
    if (tickedKinds.length === 0) return true;
    const model = DecomposeSettings.ins();
    return tickedKinds.includes(model.resolveKind(item)) && model.isUnwanted(item);
  }

  private get tickedKinds(): number[] {
    const boxes = [
      { box: this.m_chb0, kind: DecomposeSettings.QUICK_RESOLVE_EQUIP },
      { box: this.m_chb1, kind: DecomposeSettings.QUICK_RESOLVE_CARD },
      { box: this.m_chb2, kind: DecomposeSettings.QUICK_RESOLVE_MOUNT },
    ];
    return boxes.filter(({ box }) => box.selected).map(({ kind }) => kind);
  }

  /** Shows the materials that the chosen items yield. */
  private showGains(): void {
    const parts = this.selected.flatMap(({ configId, num }) =>
      ConfigData.ins().ItemResolve[configId].resolveIitemId.map(
        ([itemId, count]) => [itemId, count * num] as const,
      ),
    );
    this.gains = sumUp(parts).map(([itemId, count]) => itemOf(itemId, count));
    this.m_listGain.numItems = Math.max(this.gains.length, LEAST_CELLS);
    this.m_guide.selectedIndex = this.guideStep;
  }

  private get guideStep(): number {
    if (!isCurTaskArrow(GUIDE_ARROW)) return Guide.none;
    if (this.gains.length > 0) return Guide.decompose;
    return this.targets.length > 0 ? Guide.target : Guide.none;
  }

  private onTargetRender(index: number, cell: UI_SelectedItemBig): void {
    const item = this.targets[index];
    showCell(cell, item, item && this.selected.includes(item));
  }

  private onGainRender(index: number, cell: UI_SelectedItemBig): void {
    showCell(cell, this.gains[index]);
  }

  /** Chooses an item or removes it from the choice. For a strengthened piece, the player is asked first. */
  private onTargetSelect({ index }: ItemClick): void {
    const item = this.targets[index];
    if (!item) return;
    if (isFused(item)) {
      notices.alert('该装备需要进行拆分后才能分解');
      return;
    }
    const isStrong = BagModel.ins().isItemEquip(item.configId) && item.sLevel > 0;
    if (isStrong && !this.selected.includes(item))
      notices.confirm(Lang.get('decompose_attention'), this, () => this.onClickNext(item));
    else this.onClickNext(item);
  }

  /** Adds an item to the choice, or removes it. */
  private onClickNext(item: SItem): void {
    this.selected = this.selected.includes(item)
      ? this.selected.filter((other) => other !== item)
      : [...this.selected, item];
    this.m_listTarget.refresh();
    this.showGains();
  }

  private decompose(): void {
    if (this.selected.length === 0) {
      notices.tip('请先选择物品后再进行分解');
      return;
    }
    const send = () => FurnaceService.ins().takeApart(this.selected);
    if (this.selected.some(({ insurance }) => insurance === 1))
      notices.confirm('存在已投保的装备，是否继续分解？', this, send);
    else send();
  }

  /** Items were taken apart: their materials fly into the bag one after the other. */
  private onDecomposeRequest(gains: readonly DecomposeGain[]): void {
    const corner = this.m_listGain.toStage(-FLIGHT_FROM, -FLIGHT_FROM);
    for (const [i, { itemId }] of gains.entries())
      this.scope.once(FLIGHT_MS * i, () => notices.flyItem(itemId, corner.x, corner.y));
    // Keep the player's choice: these items may have been taken apart automatically.
    this.getDataFromBag();
  }

  /** Handles a click on the checkbox for a kind of items. `tab` is the tab of that kind in the settings. */
  private onKind(box: UI_Button012, tab: number): void {
    if (DecomposeSettings.ins().checkDecomposeByType(tab)) this.getDataFromBag(true);
    else this.askForSettings(box, [GEAR, CARD, MOUNT].indexOf(tab));
  }

  /** Decides whether items are taken apart automatically. The player needs a VIP level and settings for that. */
  private onAuto(): void {
    const model = DecomposeSettings.ins();
    const box = this.m_chbAuto;
    const level = model.getVipLvForAutoDecompose();
    if (RoleModel.ins().info.viplevel < level) {
      box.selected = false;
      const text = Lang.get('vip_privilege_tips5', level);
      notices.offer(text, this, { label: '激活', run: this.gotoTequan });
      return;
    }
    if (!model.hasDecomposeSetting) {
      this.askForSettings(box, 0);
      return;
    }
    model.quickDecompose = box.selected;
    model.setDecomposeQuick();
    FurnaceService.ins().saveTakingApart(model.decomposeSetting);
    if (box.selected) model.onAutoDecompose(BagModel.ins().getContainerList(BagModel.ID_PACK));
    Observer.ins().notify(BagEvent.FURNACE_DECOMPOSE_SETTING);
  }

  private gotoTequan(): void {
    const tab = DecomposeSettings.ins().getVipLvForAutoDecompose();
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_VIPWINDOW, { tab });
  }

  /** Opens the settings on a page, because the player has to choose something there first. */
  private askForSettings(box: UI_Button012, page: number): void {
    notices.tip('请先进行分解设置');
    box.selected = false;
    this.openSettings([page]);
  }

  private openSettings(data: readonly number[] | null = null): void {
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_FURNACE_RESOLVE_SETTING, data);
  }

  /** Updates the checkbox and the list of items after the settings have changed. */
  private upFenjie(): void {
    this.m_chbAuto.selected = DecomposeSettings.ins().quickDecompose;
    this.getDataFromBag();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FurnaceDecomposeSubPanel.URL]: DecomposePanel;
  }
}
