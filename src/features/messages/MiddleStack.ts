import { TimerManager } from '../../core/TimerManager';
import { DisplayNode, Tween } from '../../engine';
import { MessageTips } from './MessageTips';

const UPDATE_MS = 50;
/** How long a message is shown before it fades out, in milliseconds. */
const SHOWN_MS = 2300;
const FADE_MS = 200;
const MOVE_MS = 100;
/** At most this number of messages is visible. If there are more, the oldest one is removed. */
const LIMIT = 3;
/** When a new message has appeared, the older ones move up after this number of updates. */
const MOVE_DELAY = 5;

/** The y positions of the three messages, in pixels. A new message first appears below them. */
const TOP = -137;
const MIDDLE = -112;
const BOTTOM = -87;
const START = -25;

/**
 * Messages in the middle of the screen. A new message pushes the older ones up. The same text is never visible twice.
 */
export class MiddleStack extends DisplayNode {
  /** All visible messages by their texts, including those that are fading out. */
  private readonly tipsPools = new Map<string, MessageTips>();
  /** The messages that aren't fading out yet, oldest first. */
  private readonly tipsNewsAry: MessageTips[] = [];

  constructor() {
    super();
    this.touchable = false;
  }

  push(text: string): void {
    if (this.tipsPools.has(text)) return;
    const tip = MessageTips.getPools(SHOWN_MS);
    if (!tip) return;
    if (this.tipsPools.size === 0) TimerManager.loop(UPDATE_MS, this, this.update);
    tip.update(text);
    tip.y = START;
    this.tipsPools.set(text, tip);
    this.addChild(tip);
    this.removeSurplus();
    tip.setEndY(BOTTOM);
    for (const older of this.tipsNewsAry) older.state = 1;
    this.tipsNewsAry.push(tip);
  }

  private update(): void {
    this.removeSurplus();
    while (this.tipsNewsAry[0]?.isShow === false) this.fadeOldest();
    this.moveUp();
    if (this.tipsPools.size === 0) TimerManager.clear(this, this.update);
  }

  private removeSurplus(): void {
    while (this.tipsNewsAry.length > LIMIT) this.close(this.tipsNewsAry.shift() as MessageTips);
  }

  private fadeOldest(): void {
    const tip = this.tipsNewsAry.shift() as MessageTips;
    Tween.kill(tip);
    Tween.to(tip, { alpha: 0 }, FADE_MS, { onEnd: () => this.close(tip) });
  }

  /**
   * Finds the newest message that must move up, and moves it to the middle position. The message before it moves to
   * the top.
   */
  private moveUp(): void {
    for (let i = this.tipsNewsAry.length - 1; i >= 0; i--) {
      const tip = this.tipsNewsAry[i];
      if (tip.state === 0) continue;
      tip.stateNum++;
      if (tip.stateNum < MOVE_DELAY) continue;
      moveTo(tip, MIDDLE);
      if (i > 0) moveTo(this.tipsNewsAry[i - 1], TOP);
      return;
    }
  }

  private close(tip: MessageTips): void {
    Tween.kill(tip);
    this.tipsPools.delete(tip.text);
    tip.removeSelf();
    MessageTips.recover(tip);
  }
}

function moveTo(tip: MessageTips, y: number): void {
  tip.state = 0;
  tip.stateNum = 0;
  tip.setEndY(y, MOVE_MS);
}
