import { Stage } from '../../src/engine';
import { Pointer } from '../../src/engine/Pointer';
import { KeyInfo } from '../../src/engine/Stage';
import type { Cell } from '../../src/grid/AStar';
import { BaseSceneManager } from '../../src/world/BaseSceneManager';
import { BUTTON, JOYSTICK } from './client';

const [MOUSE, THUMB, OTHER] = [1, 2, 3];
const PRESS_MS = 60;
const BETWEEN_CLICKS_MS = 80;

/** A place on the stage. */
export type Spot = readonly [x: number, y: number];

/** The player's hands: a mouse or finger on the map, his thumb on the joystick, and the keys. */
export class Hands {
  private readonly keys = new Set<number>();
  /** The button that is held on the map; −1 for none. */
  private button = -1;
  private isPushing = false;

  constructor(private readonly wait: (ms: number) => Promise<void>) {}

  point(spot: Spot): void {
    Pointer.finger = MOUSE;
    Pointer.move(...spot);
  }

  /** @returns the cell under the pointer. Later it is another: the map moves with the player. */
  press(spot: Spot, button = 0): Cell {
    this.button = button;
    this.point(spot);
    const cell = BaseSceneManager.assets.getMouseLogicPos();
    Pointer.press(...spot, button);
    return cell;
  }

  /** @returns the cell that was clicked last. */
  async click(spot: Spot, times = 1): Promise<Cell> {
    const cell = this.press(spot);
    await this.wait(PRESS_MS);
    this.release();
    if (times === 1) return cell;
    await this.wait(BETWEEN_CLICKS_MS);
    return this.click(spot, times - 1);
  }

  hold(key: number): void {
    this.keys.add(key);
    Stage.root.raise('keydown', new KeyInfo(key, ''));
  }

  lift(key: number): void {
    this.keys.delete(key);
    Stage.root.raise('keyup', new KeyInfo(key, ''));
  }

  /** Pushes the joystick so many pixels. */
  async push(x: number, y: number): Promise<void> {
    this.isPushing = true;
    Pointer.finger = THUMB;
    Pointer.move(...JOYSTICK);
    Pointer.press(...JOYSTICK);
    await this.wait(PRESS_MS);
    this.turn(x, y);
  }

  /** Pushes it elsewhere. */
  turn(x: number, y: number): void {
    Pointer.finger = THUMB;
    Pointer.move(JOYSTICK[0] + x, JOYSTICK[1] + y);
  }

  /** Another finger taps somewhere; by default on something that lies over the map. */
  async tapBeside(spot: Spot = BUTTON): Promise<void> {
    Pointer.finger = OTHER;
    Pointer.press(...spot);
    await this.wait(PRESS_MS);
    Pointer.finger = OTHER;
    Pointer.release(...spot);
  }

  letGo(): void {
    for (const key of this.keys) this.lift(key);
    if (this.button >= 0) this.release();
    if (!this.isPushing) return;
    this.isPushing = false;
    Pointer.finger = THUMB;
    Pointer.release(Pointer.x, Pointer.y);
  }

  private release(): void {
    Pointer.finger = MOUSE;
    Pointer.release(Pointer.x, Pointer.y, this.button);
    this.button = -1;
  }
}
