import type { Component } from '../toolkit';
import { UiEffect } from './exhibits/UiEffect';

/** The effect of success; that of failure follows it. */
const SUCCESS = 82;

/** Shows over a panel how the work on a slot ended. */
export class ResultEffect {
  private readonly effect: UiEffect;

  constructor(panel: Component, x: number, y: number) {
    this.effect = new UiEffect(panel, { x, y });
  }

  play(result = 0): void {
    this.effect.play(SUCCESS + result);
  }

  stop(): void {
    this.effect.clear();
  }
}
