/*
 * Shows what the player can spend in the treasure hunt, and keeps the amounts current while the
 * window is open. Showing the frame subscribes it to changes of money, points and items, and each
 * of them leads to the same full refresh. Hiding or disposing of it ends the subscriptions.
 */
import { ItemConst } from '../../../core/constants/ItemConst';
import { GameEvent } from '../../../core/events/GameEvent';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { Observer } from '../../../core/Observer';
import { ResUrl } from '../../../core/ResUrl';
import { Scope } from '../../../core/Scope';
import { Lang } from '../../../core/texts/Lang';
import { UI_WindowFrame1 } from '../../../gen/Treasure';
import { BagModel } from '../../../model/item/BagModel';
import { ItemEvent } from '../../../model/item/events';
import { PlatHelper } from '../../../model/platform/PlatHelper';
import { RoleModel } from '../../../model/role/RoleModel';
import { TipManager } from '../../../ui/tips/TipManager';
import { TreasureEvent } from './TreasureEvent';
import { TreasureModel } from './TreasureModel';

/** The frame of the treasure hunt's window. It shows the player's treasure points, ingots and draw tokens. */
export class TreasureFrame extends UI_WindowFrame1 {
  /**
   * Holds the subscriptions of one showing; the click handlers are set once and stay.
   */
  private readonly scope = new Scope(this);

  override dispose(): void {
    // Released first, so that no event can reach text fields that are already disposed of.
    this.scope.release();
    super.dispose();
  }

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_coinBtn.onClick(this, () => TipManager.ins().showObtainAlert(ItemConst.TreasuryJifen));
    this.m_diamondBtn.onClick(this, () => TipManager.ins().showObtainAlert(ItemConst.TreasuryItem));
    this.m_ybBtn.onClick(this, () => PlatHelper.ins().openRecharge());
    this.m_ybImg.through = false;
    this.m_ybImg.onClick(this, this.showIngotTip);
    this.listen('shown', this, this.onShown);
    this.listen('hidden', this, () => this.scope.release());
  }

  private onShown(): void {
    // Guards against a second `shown` without a `hidden` in between, which would otherwise
    // subscribe twice.
    this.scope.release();
    this.scope.on(MyselfEvent.MONEY_CHANGE, this.refresh);
    this.scope.on(TreasureEvent.UPDATA_TREASURE, this.refresh);
    this.scope.on(ItemEvent.GET_ITEM_CHANGE, this.refresh);
    this.m_icon0.url = ResUrl.getItemIconUrlByid(ItemConst.TreasuryItem);
    this.refresh();
  }

  private refresh(): void {
    const { ingot, bind_ingot } = RoleModel.ins().info;
    this.m_coinTxt.text = `${TreasureModel.ins().integral}`;
    // Free and bound ingots appear as one sum: 300 and 200 are shown as 500. Only the tip tells
    // them apart.
    this.m_ybTxt.text = `${ingot + bind_ingot}`;
    this.m_diamondTxt.text = `${BagModel.ins().getItemCount(ItemConst.TreasuryItem)}`;
  }

  /** Shows how many of the ingots are bound. */
  private showIngotTip(): void {
    const { ingot, bind_ingot } = RoleModel.ins().info;
    Observer.ins().notify(GameEvent.SHOW_BASE_TIPS, Lang.get('yuanbaotips', ingot, bind_ingot));
  }
}

/**
 * Affects types only: it tells the compiler which class belongs to the URL, and registers nothing
 * at run time.
 */
declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_WindowFrame1.URL]: TreasureFrame;
  }
}
