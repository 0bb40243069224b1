import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { DisplayNode, Stage } from '../../engine';
import { RichText } from '../../toolkit';
import { styleAsOutlinedLine } from './styleAsOutlinedLine';

const MOVE_EVERY_MS = 10;
/** How far the text moves in each step, in pixels. */
const STEP = 3;
const HEIGHT = 26;
/** A text is shown for at most this number of seconds. Then the next one starts. */
const LONGEST_SECONDS = 16;
/** At most this number of texts can wait. If there are more, the new text replaces the last one. */
const LONGEST_QUEUE = 21;
/** Some texts begin with a player's name, in the form `玩家[name]`. 玩家 means "player". */
const PLAYER = '玩家[';

/** If a text begins with `玩家[name]`, removes everything around the name. */
function unwrapName(text: string): string {
  const end = text.lastIndexOf(']');
  if (!text.startsWith(PLAYER) || end < 0) return text;
  return text.slice(PLAYER.length, end) + text.slice(end + 1);
}

/** Shows texts that move along the top of the screen, one after the other. */
export class MarqueeBar extends DisplayNode {
  /** The texts that are shown next. */
  private readonly messages: string[] = [];
  private readonly line = styleAsOutlinedLine(new RichText());
  private isRunning = false;
  /** When the present text has started, in Unix seconds. */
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

  /** Adds a text to those that wait. With `toFront`, it is shown next. */
  showMarquee(text: string, toFront = false): void {
    const { messages } = this;
    const markup = `<font size='18' color='#ffe4a1'>${unwrapName(text)}</font>`;
    if (messages.length >= LONGEST_QUEUE) messages.pop();
    if (toFront) messages.unshift(markup);
    else messages.push(markup);
    Observer.ins().notify(GameEvent.UPDATE_FLYTEXT_BG, [true]);
    if (!this.isRunning) this.checkQuee();
  }

  /** Starts the next text. If there is none, hides the bar. */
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

  /** Moves the text to the left. Called by a timer. */
  private marqueeing(turns = 1): void {
    const seconds = GConst.MY_LOGIN_INFO.serverTime - this.curtime;
    if (seconds > LONGEST_SECONDS) {
      // The browser tab may have been hidden for a long time. Skip the texts that would have been shown in that time.
      this.messages.splice(0, Math.trunc(seconds / LONGEST_SECONDS) - 1);
      this.checkQuee();
      return;
    }
    this.line.x -= STEP * turns;
    if (this.line.x <= -(this.line.textWidth + 4)) this.checkQuee();
  }
}
