import { ItemConst } from '../../core/constants/ItemConst';
import { operationEvents } from '../../core/events/operationEvents';
import { filledUnitsText } from '../../core/texts/times';
import { Panel } from '../../core/windows/Panel';
import { UI_Component3 } from '../../gen/Benefits';
import type { Cost } from '../../model/item/cost';
import { itemOf } from '../../model/item/SItem';
import { M2666Server } from '../../net/M2666Server';
import type { ItemGrid } from '../../ui/cells/ItemGrid';
import { askToPay, paymentQuestion } from '../../ui/costs';
import { flyFrom, hasRoomFor } from '../../ui/rewards';
import { BenefitsModel } from './BenefitsModel';

/**
 * The page with the reward for the time that the player was offline. He gets it for free, or pays ingots to get it
 * two or three times.
 */
export class OfflineAwardPanel extends Panel(UI_Component3) {
  protected override onConstruct(): void {
    super.onConstruct();
    for (const [i, button] of this.buttons.entries()) button.onClick(this, () => this.claim(i + 1));
  }

  override onShown(): void {
    this.scope.on(operationEvents.OFFLINE_PANEL_UPDATE, this.onUpdatePanel);
    M2666Server.ins().ask(143, 1);
    this.onUpdatePanel();
  }

  onUpdatePanel(): void {
    const { talk } = BenefitsModel.ins();
    const canClaim = BenefitsModel.ins().hasOfflineRed();
    for (const button of this.buttons) button.enabled = canClaim;
    this.m_get.selectedIndex = canClaim ? 0 : 1;
    this.m_doubletxt.text = `${talk?.double ?? 0}`;
    this.m_tribletxt.text = `${talk?.treble ?? 0}`;
    this.m_time.text = talk && talk.leave_time > 0 ? filledUnitsText(talk.leave_time) : '0分';
    for (const [i, cells] of this.cells.entries()) this.showItems(cells, i + 1);
  }

  /** The buttons for the single, double and triple reward. */
  private get buttons() {
    return [this.m_freebtn, this.m_doublebtn, this.m_triblebtn];
  }

  /** The item cells for the single, double and triple reward. */
  private get cells(): ItemGrid[][] {
    return [
      [this.m_item00, this.m_item01],
      [this.m_item10, this.m_item11],
      [this.m_item20, this.m_item21],
    ];
  }

  private showItems(cells: readonly ItemGrid[], factor: number): void {
    const { talk } = BenefitsModel.ins();
    for (const [i, cell] of cells.entries()) {
      const reward = talk?.items[i];
      cell.visible = reward !== undefined;
      cell.setData(reward && itemOf(reward[0], reward[1] * factor));
      cell.disableDrag();
    }
  }

  /**
   * Claims the reward. `factor` is 1, 2 or 3, and says how many times the player gets it. For 2 and 3, he must first
   * confirm the price.
   */
  private claim(factor: number): void {
    if (factor === 1) {
      this.sendClaim(factor);
      return;
    }
    const { talk } = BenefitsModel.ins();
    const ingots = (factor === 2 ? talk?.double : talk?.treble) ?? 0;
    const price: Cost = [ItemConst.YUAN_BAO, ingots];
    askToPay(this, price, paymentQuestion(price, `领取${factor}倍奖励`), () => this.sendClaim(factor));
  }

  private sendClaim(factor: number): void {
    const wasSent = M2666Server.ins().askOnce(143, 2, factor);
    const rewards = BenefitsModel.ins().talk?.items ?? [];
    // If the bag is full, the server refuses the claim. Then don't show items that fly to the bag.
    if (!wasSent || !hasRoomFor(rewards)) return;
    for (const [i, cell] of this.cells[factor - 1].entries()) {
      if (rewards[i]) flyFrom(cell, rewards[i][0]);
    }
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_Component3.URL]: OfflineAwardPanel;
  }
}
