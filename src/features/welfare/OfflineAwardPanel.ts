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

/** The reward for time away: free once, or more of it for ingots. */
export class OfflineAwardPanel extends Panel(UI_Component3) {
  protected override onConstruct(): void {
    super.onConstruct();
    for (const [way, button] of this.buttons.entries()) button.onClick(this, () => this.claim(way));
  }

  override onShown(): void {
    this.scope.on(operationEvents.OFFLINE_PANEL_UPDATE, this.onUpdatePanel);
    M2666Server.ins().ask(143, 1);
    this.onUpdatePanel();
  }

  onUpdatePanel(): void {
    const { talk } = BenefitsModel.ins();
    const isWaiting = BenefitsModel.ins().hasOfflineRed();
    for (const button of this.buttons) button.enabled = isWaiting;
    this.m_get.selectedIndex = isWaiting ? 0 : 1;
    this.m_doubletxt.text = `${talk?.double ?? 0}`;
    this.m_tribletxt.text = `${talk?.treble ?? 0}`;
    this.m_time.text = talk && talk.leave_time > 0 ? filledUnitsText(talk.leave_time) : '0分';
    for (const [way, cells] of this.cells.entries()) {
      for (const [i, cell] of cells.entries()) {
        const reward = talk?.items[i];
        cell.visible = reward !== undefined;
        cell.setData(reward && itemOf(reward[0], reward[1] * (way + 1)));
        cell.disableDrag();
      }
    }
  }

  private get buttons() {
    return [this.m_freebtn, this.m_doublebtn, this.m_triblebtn];
  }

  private get cells(): ItemGrid[][] {
    return [
      [this.m_item00, this.m_item01],
      [this.m_item10, this.m_item11],
      [this.m_item20, this.m_item21],
    ] as ItemGrid[][];
  }

  private claim(way: number): void {
    const { talk } = BenefitsModel.ins();
    const price: Cost = [ItemConst.YUAN_BAO, [0, talk?.double ?? 0, talk?.treble ?? 0][way]];
    if (way === 0) this.take(way);
    else askToPay(this, price, paymentQuestion(price, `领取${way + 1}倍奖励`), () => this.take(way));
  }

  /** The server refuses who can't carry it. */
  private take(way: number): void {
    if (!M2666Server.ins().askOnce(143, 2, way + 1)) return;
    const rewards = BenefitsModel.ins().talk?.items ?? [];
    if (hasRoomFor(rewards))
      for (const [i, cell] of this.cells[way].entries()) if (rewards[i]) flyFrom(cell, rewards[i][0]);
  }
}
