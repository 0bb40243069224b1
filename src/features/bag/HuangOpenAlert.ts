import { Popup } from '../../core/windows/Popup';
import { BagBinder, UI_HuangOpenAlert } from '../../gen/Bag';
import { PlatHelper } from '../../model/platform/PlatHelper';
import { RoleModel } from '../../model/role/RoleModel';
import type { HuanshenPositionRow } from '../companion/summon/HuanModel';

/** Asks whether the player wants to buy a summon slot. */
export class HuangOpenAlert extends Popup<UI_HuangOpenAlert> {
  /** The price in ingots. */
  private ybValue = 0;
  private buy: (() => void) | null = null;

  constructor() {
    super(UI_HuangOpenAlert);
    BagBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_okBtn.onClick(this, this.onSure);
    this.view.m_noBtn.onClick(this, this.hide);
  }

  /** Sets the slot, and what happens when the player agrees. Call `show` afterwards. */
  onUpOpen({ open: [, price] }: HuanshenPositionRow, buy: () => void): void {
    this.ybValue = price;
    this.buy = buy;
    if (this.view && this.isShowing) this.fill();
  }

  override onHide(): void {
    this.buy = null;
  }

  protected override fill(): void {
    this.view.m_valueTxt.text = `${this.ybValue}`;
  }

  /** Buys the slot, or offers a recharge if the player has too few ingots. */
  private onSure(): void {
    if (RoleModel.ins().info.ingot >= this.ybValue) this.buy?.();
    else PlatHelper.ins().offerRecharge();
    this.hide();
  }
}
