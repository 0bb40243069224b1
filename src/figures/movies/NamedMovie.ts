import { ColorConst } from '../../core/ColorConst';
import type { AnimaType } from '../../core/kinds';
import { UI_nameStr } from '../../gen/Common1';
import type { NameHeadBar } from '../bars/NameHeadBar';
import { SceneMovie } from './SceneMovie';

/** An effect with a name above it. Portals and collectables are such effects. */
export abstract class NamedMovie extends SceneMovie {
  protected bar: NameHeadBar | null = null;
  private isShowHpAndName = false;

  /** `top` is the upper end of the picture, and `gap` its distance from the name, both in pixels. */
  constructor(
    type: AnimaType,
    private readonly top: number,
    private readonly gap = 0,
  ) {
    super(type);
    this.showHpAndName(true);
  }

  getTopY(): number {
    return this.top;
  }

  showHpAndName(on: boolean): void {
    if (on === this.isShowHpAndName) return;
    this.isShowHpAndName = on;
    if (!on) {
      this.bar?.removeSelf();
      return;
    }
    this.bar ??= NamedMovie.makeBar();
    if (!this.bar) return;
    this.addChild(this.bar);
    this.setNameColor(ColorConst.WHITE);
    this.updateHead();
  }

  setNameColor(colour: string): void {
    this.bar?.setNameColor(colour);
  }

  /** Places the name, and writes it. */
  updateHead(): void {
    const { bar, info } = this;
    if (!bar) return;
    bar.y = this.top - bar.height - this.gap;
    if (this.isShowHpAndName && info) bar.updateName(info.name);
  }

  /** Only the drawn pixels can be clicked, because the sprite sheet's canvas covers half the screen. */
  override hitTestPoint(stageX: number, stageY: number): boolean {
    return this.parts.body.hitTestPoint(stageX, stageY);
  }

  protected static makeBar(): NameHeadBar | null {
    const bar = UI_nameStr.createInstance();
    if (!bar) return null;
    bar.touchable = false;
    bar.x = Math.floor(-bar.width / 2);
    return bar;
  }
}
