import { BaseClass } from '../../core/BaseClass';
import { Direction } from '../../core/kinds';
import type { DisplayNode } from '../../engine';
import { FlyText } from './FlyText';

const STATE_KEY = 'damage_state_';

/** Keeps the texts that float over the scene. */
export class ConSceneTextManager extends BaseClass {
  private layer: DisplayNode | null = null;

  initStart(layer: DisplayNode): void {
    this.layer = layer;
  }

  /**
   * `aboutMe` is 1 when the own player or one of its own was struck, 2 when one of them struck. The direction
   * leads from the attacker to the struck.
   */
  show(
    x: number,
    y: number,
    text: string,
    stateKey: string | null = null,
    type = 2,
    direction = Direction.top,
    attacker = 0,
    target = 0,
    aboutMe = 0,
  ): void {
    const floating = FlyText.getFlyText();
    if (!floating) return;
    const state = stateKey ? Number.parseInt(stateKey.slice(STATE_KEY.length), 10) : -1;
    floating.moveTo(x, y);
    floating.flytest(text, type, state, stateKey, direction, attacker, target, aboutMe);
    this.layer?.addChild(floating);
  }

  addOtherText(object: DisplayNode): void {
    this.layer?.addChild(object);
  }

  clearCon(): void {
    for (const child of this.layer?.removeChildren() ?? []) if (child instanceof FlyText) child.clear();
    FlyText.destroy();
  }
}
