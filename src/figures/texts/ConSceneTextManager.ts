import { BaseClass } from '../../core/BaseClass';
import { Direction } from '../../core/kinds';
import type { DisplayNode } from '../../engine';
import { FlyText } from './FlyText';

/** Start of a state's key. The number of the state follows. */
const STATE_KEY = 'damage_state_';

/** Shows the texts that float over the map, such as the numbers of hits. */
export class ConSceneTextManager extends BaseClass {
  private layer: DisplayNode | null = null;

  initStart(layer: DisplayNode): void {
    this.layer = layer;
  }

  /**
   * Shows a text that rises from a place on the map. `stateKey` names the state, for example `damage_state_9`
   * for a critical hit. `direction` leads from the attacker to the target. `aboutMe` is 1 when the own player
   * or his beast was hit, 2 when one of them has hit, and 0 otherwise.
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
    const flyText = FlyText.getFlyText();
    if (!flyText) return;
    const state = stateKey ? Number.parseInt(stateKey.slice(STATE_KEY.length), 10) : -1;
    flyText.moveTo(x, y);
    flyText.flytest(text, type, state, stateKey, direction, attacker, target, aboutMe);
    this.layer?.addChild(flyText);
  }

  /** Adds another object to the layer of the texts. It doesn't move by itself. */
  addOtherText(object: DisplayNode): void {
    this.layer?.addChild(object);
  }

  /** Removes all texts. */
  clearCon(): void {
    for (const child of this.layer?.removeChildren() ?? []) {
      if (child instanceof FlyText) child.clear();
    }
    FlyText.destroy();
  }
}
