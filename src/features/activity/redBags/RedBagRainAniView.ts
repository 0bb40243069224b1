import { BaseView } from '../../../core/windows/BaseView';
import { Stage, Tween } from '../../../engine';
import { MainUIBinder, UI_RedBagRainAniView } from '../../../gen/MainUI';
import { UiObject } from '../../../toolkit';

/** Number of waves in which the bags are thrown. One begins every second. */
const PTIMES = 15;
const WAVE_MS = 1000;
const BAGS_PER_WAVE = 10;
const FALL_MS = 10_000;
/** How many pixels a bag moves to the side at most while it falls. */
const MAX_DRIFT = 400;
/** Every fifth bag falls off the screen. The others fade out on the way. */
const BAGS_PER_LONG_FALL = 5;

const { random, min, max } = Math;

/** An animation: for a while, red bags fall over the whole screen. */
export class RedBagRainAniView extends BaseView<UI_RedBagRainAniView> {
  /** The bags that aren't falling at present. */
  private idleBags: UiObject[] = [];
  private wavesBegun = 0;

  constructor() {
    super(UI_RedBagRainAniView);
    MainUIBinder.bindAll();
    this.isEsc = false;
    this.touchable = false;
  }

  override InitUI(): void {
    this.idleBags = this.view.children.filter((bag): bag is UiObject => bag instanceof UiObject);
  }

  override onShown(): void {
    this.fillStage();
    this.wavesBegun = 0;
    this.scope.loop(WAVE_MS, this.beginWave);
  }

  /** Throws the bags of the next wave. When all waves are over, it hides the window. */
  private beginWave(): void {
    if (this.wavesBegun >= PTIMES + FALL_MS / WAVE_MS) {
      this.hide();
      return;
    }
    this.wavesBegun++;
    // After the last wave, the window only waits until all bags have fallen.
    if (this.wavesBegun > PTIMES) return;
    for (let i = 0; i < BAGS_PER_WAVE; i++) this.throwBag(i);
  }

  private throwBag(i: number): void {
    const bag = this.idleBags.shift();
    if (!bag) return;
    const { width, height } = Stage;
    const fallsOffScreen = (i + 1) % BAGS_PER_LONG_FALL === 0;
    const x = random() * width;
    const drift = min(max(random() * width - x, -MAX_DRIFT), MAX_DRIFT);
    const fadesOutAt = i % 2 === 0 ? height : max(MAX_DRIFT, random() * height);
    const degreesPerFrame = (0.5 + random() * 2.5) * (random() < 0.5 ? -1 : 1);
    bag.setXY(x, -random() * 200);
    bag.visible = true;
    bag.alpha = 1;
    const end = {
      x: min(max(x + drift, 0), width),
      y: fallsOffScreen ? height + 200 : fadesOutAt,
      alpha: fallsOffScreen ? 1 : 0,
    };
    const onUpdate = () => {
      bag.angle = (bag.angle + degreesPerFrame) % 360;
    };
    const onEnd = () => {
      bag.visible = false;
      this.idleBags.push(bag);
    };
    Tween.to(bag, end, FALL_MS, { ease: 'expoOut', onUpdate, onEnd });
  }
}
