import type { EventName } from '../../core/Observer';
import { clockText } from '../../core/texts/times';
import { Panel } from '../../core/windows/Panel';
import { UI_StagePage } from '../../gen/Main';
import { itemOf, type Reward } from '../../model/item/SItem';
import type { ItemBigGrid } from '../cells/ItemBigGrid';
import { showRewards } from '../rewards';
import { makePart } from './makePart';

/** How it stands with a stage of a copy. */
export interface Stage {
  name: string;
  /** Rich text: escape what others have written. */
  text?: string;
  /** A click on the text. */
  follow?(): void;
  /** The second at which it ends. */
  endsAt?: number;
  rewards?: readonly Reward[];
  /** What waits for the player some stages further on. */
  prize?: Reward;
}

/** Beside the fight in most copies: where the player is, what is left to do and to win, and until when. */
class StagePage extends Panel(UI_StagePage) {
  read: () => Stage = () => ({ name: '' });
  events: readonly EventName<unknown[]>[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_desc.onClick(this, () => this.read().follow?.());
  }

  override onShown(): void {
    for (const event of this.events) this.scope.on(event, this.fill);
    this.fill();
  }

  private fill(): void {
    const { name, text = '', endsAt = 0, rewards = [], prize } = this.read();
    this.m_name.text = name;
    this.m_desc.text = text;
    this.m_clock.visible = endsAt > 0;
    if (endsAt > 0) this.scope.countdown(endsAt, this.showTime);
    else this.scope.stopCountdown(this.showTime);
    showRewards(this.m_rewardList, rewards);
    this.m_prize.visible = prize !== undefined;
    if (prize) (this.m_prize as ItemBigGrid).setData(itemOf(...prize));
  }

  private showTime(left: number): void {
    this.m_time.text = clockText(left);
  }
}

/** Makes such a page; it is read anew after the events. */
export function stagePage(read: () => Stage, ...events: readonly EventName<unknown[]>[]): StagePage {
  return Object.assign(makePart(UI_StagePage, StagePage), { read, events });
}
