import { BaseView } from '../../../core/windows/BaseView';
import { Stage, Tween } from '../../../engine';
import { MainUIBinder, UI_RedBagRainAniView } from '../../../gen/MainUI';
import { UiObject } from '../../../toolkit';

const PTIMES = 15;
const BAGS = 10;
const [WAVE_MS, FALL_MS] = [1000, 10_000];
const MOST_DRIFT = 400;
/** Every fifth bag falls off the screen; of the others half stay in the air. */
const FIFTH = 4;

const { random, min, max } = Math;

/** Red bags fall over the whole screen for a while. */
export class RedBagRainAniView extends BaseView<UI_RedBagRainAniView> {
  private idle: UiObject[] = [];
  private waves = 0;

  constructor() {
    super(UI_RedBagRainAniView);
    MainUIBinder.bindAll();
    this.isEsc = false;
    this.touchable = false;
  }

  override InitUI(): void {
    this.idle = this.view.children.filter((bag): bag is UiObject => bag instanceof UiObject);
  }

  override onShown(): void {
    this.fillStage();
    this.waves = 0;
    this.scope.loop(WAVE_MS, this.wave);
  }

  private wave(): void {
    if (this.waves >= PTIMES + FALL_MS / WAVE_MS) {
      this.hide();
      return;
    }
    if (this.waves++ >= PTIMES) return;
    for (let i = 0; i < BAGS; i++) this.throwBag(i);
  }

  private throwBag(i: number): void {
    const bag = this.idle.shift();
    if (!bag) return;
    const { width, height } = Stage;
    const isLong = i % (FIFTH + 1) === FIFTH;
    const x = random() * width;
    const drift = min(max(random() * width - x, -MOST_DRIFT), MOST_DRIFT);
    const bottom = i % 2 === 0 ? height : max(MOST_DRIFT, random() * height);
    const spin = (0.5 + random() * 2.5) * (random() < 0.5 ? -1 : 1);
    bag.setXY(x, -random() * 200);
    Object.assign(bag, { visible: true, alpha: 1 });
    const end = {
      x: min(max(x + drift, 0), width),
      y: isLong ? height + 200 : bottom,
      alpha: isLong ? 1 : 0,
    };
    Tween.to(bag, end, FALL_MS, {
      ease: 'expoOut',
      onUpdate: () => {
        bag.angle = (bag.angle + spin) % 360;
      },
      onEnd: () => {
        bag.visible = false;
        this.idle.push(bag);
      },
    });
  }
}
