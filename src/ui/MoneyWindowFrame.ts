/*
 * Connects the money display of a window frame while the frame is shown. Showing it registers the
 * button clicks and the money event in one Scope and fills in the numbers; hiding or disposing it
 * releases them together. The buttons lead to tips on getting gold or diamonds, or to the recharge
 * page.
 */
import { ItemConst } from '../core/constants/ItemConst';
import { GameEvent } from '../core/events/GameEvent';
import { MyselfEvent } from '../core/events/MyselfEvent';
import { Observer } from '../core/Observer';
import { Scope } from '../core/Scope';
import { Lang } from '../core/texts/Lang';
import { UI_WindowFrame1 } from '../gen/Common1';
import { PlatHelper } from '../model/platform/PlatHelper';
import { RoleModel } from '../model/role/RoleModel';
import { TipManager } from './tips/TipManager';

/** The frame of large windows. It can show the player's money, with buttons that help him to get more. */
export class MoneyWindowFrame extends UI_WindowFrame1 {
  private readonly scope = new Scope(this);

  override dispose(): void {
    // Released before the base class disposes the fields, so that no money event can reach
    // refresh() afterwards.
    this.scope.release();
    super.dispose();
  }

  protected override onConstruct(): void {
    this.listen('shown', this, this.onShown);
    this.listen('hidden', this, this.onHidden);
  }

  private onShown(): void {
    // Starts from an empty scope, so a repeated 'shown' doesn't register the handlers twice.
    this.scope.release();
    // Read at every showing, so a page chosen before the frame appears takes effect. Page 0 stands
    // for a frame without money, which registers nothing.
    const showsMoney = this.m_hasCoin.selectedIndex !== 0;
    if (!showsMoney) return;
    this.scope.listen(this.m_coinBtn, 'click', this.showWaysToGold);
    this.scope.listen(this.m_diamondBtn, 'click', this.showWaysToDiamonds);
    this.scope.listen(this.m_ybBtn, 'click', this.buyIngots);
    this.scope.listen(this.m_ybImg, 'click', this.explainIngots);
    this.m_ybImg.through = false;
    this.scope.on(MyselfEvent.MONEY_CHANGE, this.refresh);
    // The event reports later changes only, so the present amounts are written here.
    this.refresh();
  }

  private onHidden(): void {
    this.scope.release();
  }

  private refresh(): void {
    const { gold, ingot, bind_ingot, diamond } = RoleModel.ins().info;
    this.m_coinTxt.text = `${gold}`;
    // With 30 free and 12 bound ingots the field shows 42.
    this.m_ybTxt.text = `${ingot + bind_ingot}`;
    this.m_diamondTxt.text = `${diamond}`;
  }

  private showWaysToGold(): void {
    TipManager.ins().showObtainAlert(ItemConst.JIN_BI);
  }

  private showWaysToDiamonds(): void {
    TipManager.ins().showObtainAlert(ItemConst.DIAMOND);
  }

  private buyIngots(): void {
    PlatHelper.ins().openRecharge();
  }

  /** The frame shows the sum of free and bound ingots; this tip shows the two numbers. */
  private explainIngots(): void {
    const { ingot, bind_ingot } = RoleModel.ins().info;
    Observer.ins().notify(GameEvent.SHOW_BASE_TIPS, Lang.get('yuanbaotips', ingot, bind_ingot));
  }
}

/**
 * Tells the compiler which class belongs to the URL of this skin. It has no effect at run time.
 */
declare module '../toolkit/Extensions' {
  interface Extensions {
    [UI_WindowFrame1.URL]: MoneyWindowFrame;
  }
}
