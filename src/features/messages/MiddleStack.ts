import { TimerManager } from '../../core/TimerManager';
import { DisplayNode, Tween } from '../../engine';
import { MessageTips } from './MessageTips';

const TICK_MS = 50;
const LIFE_MS = 2300;
const FADE_MS = 200;
const MOVE_MS = 100;
const MOST = 3;
/** Ticks after which a pushed tip makes room. */
const PUSH_TICKS = 5;
/** Where tips rest, the oldest first. */
const endPosAry = [-137, -112, -87];

/** The tips that rise in the middle of the screen; the same text never stands there twice. */
export class MiddleStack extends DisplayNode {
  /** On screen or fading, by text. */
  private readonly tipsPools = new Map<string, MessageTips>();
  /** On screen, the oldest first. */
  private readonly tipsNewsAry: MessageTips[] = [];

  constructor() {
    super();
    this.touchable = false;
  }

  push(text: string): void {
    if (this.tipsPools.has(text)) return;
    const tip = MessageTips.getPools(LIFE_MS);
    if (!tip) return;
    if (this.tipsPools.size === 0) TimerManager.loop(TICK_MS, this, this.tick);
    tip.update(text);
    tip.y = -25;
    this.tipsPools.set(text, tip);
    this.addChild(tip);
    this.dropSurplus();
    tip.setEndY(endPosAry[2]);
    for (const older of this.tipsNewsAry) older.state = 1;
    this.tipsNewsAry.push(tip);
  }

  private dropSurplus(): void {
    for (const tip of this.tipsNewsAry.splice(0, this.tipsNewsAry.length - MOST)) this.close(tip);
  }

  private tick(): void {
    this.dropSurplus();
    while (this.tipsNewsAry[0]?.isShow === false) {
      const tip = this.tipsNewsAry.shift() as MessageTips;
      Tween.kill(tip);
      Tween.to(tip, { alpha: 0 }, FADE_MS, { onEnd: () => this.close(tip) });
    }
    this.makeRoom();
    if (this.tipsPools.size === 0) TimerManager.clear(this, this.tick);
  }

  /** Moves the newest pushed tip, and the one above it, a place up. */
  private makeRoom(): void {
    for (let i = this.tipsNewsAry.length - 1; i >= 0; i--) {
      const tip = this.tipsNewsAry[i];
      if (!tip.state || ++tip.stateNum < PUSH_TICKS) continue;
      tip.state = tip.stateNum = 0;
      tip.setEndY(endPosAry[1], MOVE_MS);
      const older = this.tipsNewsAry[i - 1];
      if (!older) return;
      older.state = older.stateNum = 0;
      older.setEndY(endPosAry[0], MOVE_MS);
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
