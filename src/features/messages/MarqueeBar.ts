import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { DisplayNode, Stage } from '../../engine';
import { RichText } from '../../toolkit';
import { outlined } from './outlined';

const TICK_MS = 10;
const SPEED = 3;
const HEIGHT = 26;
/** Server seconds that a text may take. */
const MOST_SECONDS = 16;
const MOST_WAITING = 21;
const PLAYER = '玩家[';

/** A player's name at the start stands without the word and the brackets around it. */
function unwrapName(text: string): string {
  const end = text.lastIndexOf(']');
  if (!text.startsWith(PLAYER) || end < 0) return text;
  return text.slice(PLAYER.length, end) + text.slice(end + 1);
}

/** Broadcasts that scroll along the top edge, one after the other. */
export class MarqueeBar extends DisplayNode {
  private readonly messages: string[] = [];
  private readonly line = outlined(new RichText());
  private isRunning = false;
  /** Server second at which the current text started. */
  private curtime = 0;

  constructor() {
    super();
    this.touchable = false;
    this.visible = false;
    this.line.color = '#ffe4a1';
    this.line.y = 8;
    this.addChild(this.line);
  }

  onResize(): void {
    this.scrollRect = { x: 0, y: 0, width: Stage.width, height: HEIGHT };
  }

  showMarquee(text: string, toFront = false): void {
    const { messages } = this;
    const marked = `<font size='18' color='#ffe4a1'>${unwrapName(text)}</font>`;
    if (messages.length >= MOST_WAITING) messages.pop();
    if (toFront) messages.unshift(marked);
    else messages.push(marked);
    Observer.ins().notify(GameEvent.UPDATE_FLYTEXT_BG, [true]);
    if (!this.isRunning) this.checkQuee();
  }

  /** Starts the next text, or puts the marquee away. */
  private checkQuee(): void {
    const text = this.messages.shift();
    this.isRunning = this.visible = text !== undefined;
    if (text === undefined) {
      TimerManager.clear(this, this.marqueeing);
      Observer.ins().notify(GameEvent.UPDATE_FLYTEXT_BG, [false]);
      return;
    }
    this.line.text = text;
    this.line.x = Stage.width;
    this.curtime = GConst.MY_LOGIN_INFO.serverTime;
    TimerManager.loop(TICK_MS, this, this.marqueeing);
  }

  private marqueeing(turns = 1): void {
    const seconds = GConst.MY_LOGIN_INFO.serverTime - this.curtime;
    if (seconds > MOST_SECONDS) {
      // After a long pause of the page, what should have scrolled by meanwhile is old.
      this.messages.splice(0, Math.trunc(seconds / MOST_SECONDS) - 1);
      this.checkQuee();
      return;
    }
    this.line.x -= SPEED * turns;
    if (this.line.x <= -(this.line.textWidth + 4)) this.checkQuee();
  }
}
