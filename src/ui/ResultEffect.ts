import type { Component } from '../toolkit';
import { UiEffect } from './exhibits/UiEffect';

/** Id of the effect for a success. The effect for a failure has the next id. */
const SUCCESS = 82;

/** Plays an effect over a panel. It shows whether an upgrade, a fusion or the like has succeeded. */
export class ResultEffect {
  private readonly effect: UiEffect;

  constructor(panel: Component, x: number, y: number) {
    this.effect = new UiEffect(panel, { x, y });
  }

  /** `result` is 0 for a success and 1 for a failure. */
  play(result = 0): void {
    this.effect.play(SUCCESS + result);
  }

  stop(): void {
    this.effect.clear();
  }
}
