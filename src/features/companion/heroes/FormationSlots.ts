import { notices } from '../../../core/notices';
import { TimerManager } from '../../../core/TimerManager';
import { featurePopups } from '../../../core/windows/featurePopups';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import { BagModel } from '../../../model/item/BagModel';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { HeroChooseAlert } from './HeroChooseAlert';
import type { HeroZhenWei } from './HeroZhenWei';

/** The effect that plays when a companion is put into a slot. It is smaller in the slots behind the first one. */
const PLACED_EFFECT = { id: 43, y: -210, scaleBehind: 0.9 };
/** After a companion was placed, the slots change with this delay, so that the effect can begin. */
const REFRESH_MS = 200;
/** The page of the pop-up `TurnNoAlert` that names a missing item. */
const MISSING_ITEM = 4;

/** The first slots of the formation, as a panel shows them. The player fills, changes and unlocks them here. */
export class FormationSlots {
  private choose: HeroChooseAlert | null = null;

  constructor(private readonly slots: readonly HeroZhenWei[]) {
    for (const [i, slot] of slots.entries()) {
      slot.m_addBtn.onClick(this, () => this.chooseFor(i + 1));
      slot.m_kong.onClick(this, () => this.chooseFor(i + 1));
      slot.m_lockBtn.onClick(this, () => this.unlock(i + 1));
    }
  }

  show(): void {
    const rows = HeroModel.ins().getZhenAry();
    for (const [i, slot] of this.slots.entries()) {
      if (rows[i]) slot.setData(rows[i]);
    }
  }

  /**
   * The server has changed the formation. `slot` is the number of the slot that has got a companion, or −1 if no effect
   * should play.
   */
  onPlaced(slot: number): void {
    const figure = this.slots[slot - 1]?.m_model;
    const { id, y, scaleBehind } = PLACED_EFFECT;
    if (figure) UiEffect.at(figure).play(id, { y, scaleX: slot === 1 ? 1 : scaleBehind });
    this.closeChoice();
    TimerManager.once(REFRESH_MS, this, this.show);
  }

  /** Releases the figures and effects. `show` brings them back. */
  close(): void {
    TimerManager.clearAll(this);
    this.closeChoice();
    for (const slot of this.slots) slot.onRemoveHander();
  }

  private chooseFor(slot: number): void {
    this.choose ??= new HeroChooseAlert();
    this.choose.upChoose(slot);
    this.choose.show();
  }

  private closeChoice(): void {
    this.choose?.dispose();
    this.choose = null;
  }

  /** Unlocks a slot for an item, or says what the player still needs for it. */
  private unlock(slot: number): void {
    const { isDaoJu, needItemId, needNum, openTips } = this.slots[slot - 1];
    if (!isDaoJu) notices.tip(openTips);
    else if (BagModel.ins().getItemCount(needItemId) < needNum)
      featurePopups.open('TurnNoAlert', (alert) => alert.upAlert(needItemId, MISSING_ITEM, -1));
    else HeroService.ins().unlockSlot(slot);
  }
}
