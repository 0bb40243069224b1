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

/** The frame of windows that show the player's money. */
export class MoneyWindowFrame extends UI_WindowFrame1 {
  private readonly scope = new Scope(this);

  override dispose(): void {
    this.scope.release();
    super.dispose();
  }

  protected override onConstruct(): void {
    this.listen('shown', this, this.follow);
    this.listen('hidden', this, this.leave);
  }

  private follow(): void {
    this.leave();
    if (this.m_hasCoin.selectedIndex === 0) return;
    this.scope.listen(this.m_coinBtn, 'click', this.findGold);
    this.scope.listen(this.m_diamondBtn, 'click', this.findDiamonds);
    this.scope.listen(this.m_ybBtn, 'click', this.buyIngots);
    this.scope.listen(this.m_ybImg, 'click', this.tellOfIngots);
    this.m_ybImg.through = false;
    this.scope.on(MyselfEvent.MONEY_CHANGE, this.refresh);
    this.refresh();
  }

  private leave(): void {
    this.scope.release();
  }

  private refresh(): void {
    const { gold, ingot, bind_ingot, diamond } = RoleModel.ins().info;
    this.m_coinTxt.text = `${gold}`;
    this.m_ybTxt.text = `${ingot + bind_ingot}`;
    this.m_diamondTxt.text = `${diamond}`;
  }

  private findGold(): void {
    TipManager.ins().showObtainAlert(ItemConst.JIN_BI);
  }

  private findDiamonds(): void {
    TipManager.ins().showObtainAlert(ItemConst.DIAMOND);
  }

  private buyIngots(): void {
    PlatHelper.ins().openRecharge();
  }

  private tellOfIngots(): void {
    const { ingot, bind_ingot } = RoleModel.ins().info;
    Observer.ins().notify(GameEvent.SHOW_BASE_TIPS, Lang.get('yuanbaotips', ingot, bind_ingot));
  }
}
