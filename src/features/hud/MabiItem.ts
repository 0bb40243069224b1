/*
 * Runs the trial's icon from events. TIME_MABI makes it read the end from GrowModel, show itself
 * and count down to that end. Using the item offers the card and stores the end, while the end of
 * the countdown hides the icon, offers the card and stores 0. A click only offers the card.
 */
import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { ResUrl } from '../../core/ResUrl';
import { Scope } from '../../core/Scope';
import { allUnitsText } from '../../core/texts/times';
import { UI_MabiItem } from '../../gen/Main';
import { GrowModel } from '../growth/souls/GrowModel';
import { offerAndStoreEnd, offerCard } from './paralysisTrial';

/** Shows how long the player can still try the paralysis card for free. When the time is over, offers him the card. */
export class MabiItem extends UI_MabiItem {
  private readonly scope = new Scope(this);

  protected override onConstruct(): void {
    super.onConstruct();
    this.visible = false;
    this.m_icon.url = ResUrl.getItemIconUrlByid(GConst.MABI_ITEM_ID);
    this.onClick(this, () => offerCard());
    this.scope.on(GameEvent.TIME_MABI, this.start);
    this.scope.on(GameEvent.ITEM_USED, this.onItemUsed);
  }

  override dispose(): void {
    this.scope.release();
    super.dispose();
  }

  private onItemUsed(itemId: number): void {
    // Stores the end of the trial, so that a login after this time can still offer the card.
    if (itemId === GConst.MABI_ITEM_ID) offerAndStoreEnd(GrowModel.ins().timeMabi);
  }

  private start(): void {
    const { timeMabi } = GrowModel.ins();
    // An end equal to the present time counts as over. At server time 1000, an end of 1000 starts
    // nothing, and 1090 starts a countdown of 90.
    if (timeMabi <= GConst.MY_LOGIN_INFO.serverTime) return;
    this.visible = true;
    this.scope.countdown(timeMabi, this.showTime, this.end);
  }

  private showTime(left: number): void {
    this.m_txtTime.text = allUnitsText(left);
  }

  private end(): void {
    this.visible = false;
    // The stored 0 marks the offer as made, so the next login doesn't repeat it.
    offerAndStoreEnd(0);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_MabiItem.URL]: MabiItem;
  }
}
