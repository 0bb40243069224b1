import { notices } from '../../../core/notices';
import { TimerManager } from '../../../core/TimerManager';
import { featurePopups } from '../../../core/windows/featurePopups';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import { BagModel } from '../../../model/item/BagModel';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { HeroChooseAlert } from './HeroChooseAlert';
import type { HeroZhenWei } from './HeroZhenWei';

const PLACED = { effect: 43, y: -210, scale: 0.9 };
const REFRESH_MS = 200;
/** Page of the dialog about what is missing. */
const MISSING_ITEM = 4;

/** The slots of a page, from the first on: who stands in them, and how the player changes that. */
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
    for (const [i, slot] of this.slots.entries()) if (rows[i]) slot.setData(rows[i]);
  }

  /** The server has changed the formation: who came into which slot; below 1 when that is nothing to show. */
  onPlaced(slot: number): void {
    const place = this.slots[slot - 1]?.m_model;
    if (place) UiEffect.at(place).play(PLACED.effect, { y: PLACED.y, scaleX: slot === 1 ? 1 : PLACED.scale });
    this.closeChoice();
    TimerManager.once(REFRESH_MS, this, this.show);
  }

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

  private unlock(index: number): void {
    const { isDaoJu, needItemId, needNum, openTips } = this.slots[index - 1];
    if (!isDaoJu) notices.tip(openTips);
    else if (BagModel.ins().getItemCount(needItemId) < needNum)
      featurePopups.open('TurnNoAlert', (alert) => alert.upAlert(needItemId, MISSING_ITEM, -1));
    else HeroService.ins().unlockSlot(index);
  }
}
