import type { EventName } from '../../core/Observer';
import { clockText } from '../../core/texts/times';
import { Panel } from '../../core/windows/Panel';
import { UI_StagePage } from '../../gen/Main';
import { itemOf, type Reward } from '../../model/item/SItem';
import { showRewards } from '../rewards';
import { makePart } from './makePart';

/** What the page shows about the present stage of a dungeon. */
export interface Stage {
  name: string;
  /** What the player has to do, as rich text. Names of players must be escaped. */
  text?: string;
  /** Called when the player clicks the text. */
  follow?(): void;
  /** Server time in seconds at which the stage ends; 0 for no end. */
  endsAt?: number;
  rewards?: readonly Reward[];
  /** A special reward that the player gets after a few more stages. */
  prize?: Reward;
}

/** The page beside the map that most dungeons have: the stage, its goal, the rewards, and the remaining time. */
class StagePage extends Panel(UI_StagePage) {
  /** Returns what the page shows now. */
  read: () => Stage = () => ({ name: '' });
  /** The events after which the page calls `read` again. */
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
    if (prize) this.m_prize.setData(itemOf(...prize));
  }

  /** `left` is in seconds. */
  private showTime(left: number): void {
    this.m_time.text = clockText(left);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_StagePage.URL]: StagePage;
  }
}

/** Creates the page for a dungeon. `read` returns what it shows, and is called again after each of the events. */
export function stagePage(read: () => Stage, ...events: readonly EventName<unknown[]>[]): StagePage {
  return Object.assign(makePart(UI_StagePage, StagePage), { read, events });
}
