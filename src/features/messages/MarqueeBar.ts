import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { DisplayNode, Stage } from '../../engine';
import { RichText } from '../../toolkit';
import { styleAsOutlinedLine } from './styleAsOutlinedLine';

const MOVE_EVERY_MS = 10;
/** Pixels that the text moves each time. */
const STEP = 3;
const HEIGHT = 26;
/** The longest time for one text, in seconds. After that the next one starts. */
const LONGEST_SECONDS = 16;
/** The greatest number of texts that wait. A further one replaces the last. */
const LONGEST_QUEUE = 21;
/** Some texts begin with a player's name in this form: `玩家[name]`. */
const PLAYER = '玩家[';

/** If a text begins with a player's name, removes the word "player" and the brackets around the name. */
function unwrapName(text: string): string {
  const end = text.lastIndexOf(']');
  if (!text.startsWith(PLAYER) || end < 0) return text;
  return text.slice(PLAYER.length, end) + text.slice(end + 1);
}

/** Texts that run along the upper edge of the screen, one after the other. */
export class MarqueeBar extends DisplayNode {
  /** The texts that wait. */
  private readonly messages: string[] = [];
  private readonly line = styleAsOutlinedLine(new RichText());
  private isRunning = false;
  /** When the current text started, in seconds of the server's clock. */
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

  /** Adds a text to the queue. With `toFront` it is the next one. */
  showMarquee(text: string, toFront = false): void {
    const { messages } = this;
    const markup = `<font size='18' color='#ffe4a1'>${unwrapName(text)}</font>`;
    if (messages.length >= LONGEST_QUEUE) messages.pop();
    if (toFront) messages.unshift(markup);
    else messages.push(markup);
    Observer.ins().notify(GameEvent.UPDATE_FLYTEXT_BG, [true]);
    if (!this.isRunning) this.checkQuee();
  }

  /** Starts the next text, or hides the bar if there is none. */
  private checkQuee(): void {
    const text = this.messages.shift();
    this.isRunning = text !== undefined;
    this.visible = this.isRunning;
    if (text === undefined) {
      TimerManager.clear(this, this.marqueeing);
      Observer.ins().notify(GameEvent.UPDATE_FLYTEXT_BG, [false]);
      return;
    }
    this.line.text = text;
    this.line.x = Stage.width;
    this.curtime = GConst.MY_LOGIN_INFO.serverTime;
    TimerManager.loop(MOVE_EVERY_MS, this, this.marqueeing);
  }

  /** Moves the text to the left. */
  private marqueeing(turns = 1): void {
    const seconds = GConst.MY_LOGIN_INFO.serverTime - this.curtime;
    if (seconds > LONGEST_SECONDS) {
      // If the page was hidden for a long time, drop the texts that would have been shown meanwhile.
      this.messages.splice(0, Math.trunc(seconds / LONGEST_SECONDS) - 1);
      this.checkQuee();
      return;
    }
    this.line.x -= STEP * turns;
    if (this.line.x <= -(this.line.textWidth + 4)) this.checkQuee();
  }
}
