import { KeyInfo, Stage } from '../../src/engine';
import { Pointer } from '../../src/engine/Pointer';
import type { Cell } from '../../src/grid/AStar';
import { BaseSceneManager } from '../../src/world/BaseSceneManager';
import { BUTTON, JOYSTICK } from './client';

// Ids of the fingers. The mouse counts as one, too.
const MOUSE = 1;
const THUMB = 2;
const OTHER = 3;
/** Milliseconds for which a button is pressed. */
const PRESS_MS = 60;
/** Milliseconds between the two presses of a double click. */
const BETWEEN_CLICKS_MS = 80;

/** A place on the stage in pixels. */
export type Spot = readonly [x: number, y: number];

/** The player's input: a mouse or finger on the map, his thumb on the joystick, and the keyboard. */
export class PlayerInput {
  /** Codes of the keys that are held. */
  private readonly keys = new Set<number>();
  /** The mouse button that is held on the map; −1 for none. */
  private button = -1;
  /** Whether the joystick is held. */
  private isPushing = false;

  constructor(private readonly wait: (ms: number) => Promise<void>) {}

  point(spot: Spot): void {
    Pointer.finger = MOUSE;
    Pointer.move(...spot);
  }

  /** Presses a mouse button. Returns the cell under the pointer, which changes while the player moves. */
  press(spot: Spot, button = 0): Cell {
    this.button = button;
    this.point(spot);
    const cell = BaseSceneManager.assets.getMouseLogicPos();
    Pointer.press(...spot, button);
    return cell;
  }

  /** Returns the cell that was clicked last. */
  async click(spot: Spot, times = 1): Promise<Cell> {
    const cell = this.press(spot);
    await this.wait(PRESS_MS);
    this.releaseButton();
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

  /** Touches the joystick and pushes it by some pixels. */
  async push(x: number, y: number): Promise<void> {
    this.isPushing = true;
    Pointer.finger = THUMB;
    Pointer.move(...JOYSTICK);
    Pointer.press(...JOYSTICK);
    await this.wait(PRESS_MS);
    this.turn(x, y);
  }

  /** Pushes the joystick in another direction. */
  turn(x: number, y: number): void {
    Pointer.finger = THUMB;
    Pointer.move(JOYSTICK[0] + x, JOYSTICK[1] + y);
  }

  /** Taps a place with another finger; by default a button of the interface. */
  async tapBeside(spot: Spot = BUTTON): Promise<void> {
    Pointer.finger = OTHER;
    Pointer.press(...spot);
    await this.wait(PRESS_MS);
    Pointer.finger = OTHER;
    Pointer.release(...spot);
  }

  /** Releases all keys, the mouse button and the joystick. */
  releaseAll(): void {
    for (const key of this.keys) this.lift(key);
    if (this.button >= 0) this.releaseButton();
    if (!this.isPushing) return;
    this.isPushing = false;
    Pointer.finger = THUMB;
    Pointer.release(Pointer.x, Pointer.y);
  }

  private releaseButton(): void {
    Pointer.finger = MOUSE;
    Pointer.release(Pointer.x, Pointer.y, this.button);
    this.button = -1;
  }
}
