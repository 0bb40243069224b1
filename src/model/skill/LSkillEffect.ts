import { type Direction, drawnDirection } from '../../core/kinds';

/** The effect that is shown at one stage of a skill. */
export class LSkillEffect {
  /** Id of the sprite sheet; below 1 for none. */
  readonly r: number;
  /** Number of directions that the sprite sheet contains. If it is 1, the picture is rotated. */
  readonly n: number;
  readonly d: number;
  /** Where the effect is drawn: 1 on the caster, −1 below all objects, otherwise on the layer of effects. */
  readonly iar: number;
  /** Id of the sound. */
  readonly sid: number;
  /** How often the effect is played. For the flying stage: its duration in milliseconds. */
  readonly time: number;

  /** `s` is a `SkillStage`, or 5 for the effect of a double hit. */
  constructor(
    readonly s: number,
    values: readonly number[],
  ) {
    [this.r, this.n, this.d, this.iar, this.sid, this.time] = values;
  }

  isEmpty(): boolean {
    return this.r < 1;
  }

  /** Name of the sprite sheet for a direction. */
  getResourceID(direction: Direction): string {
    return this.n > 1 ? `${this.r}_${drawnDirection(direction)}` : `${this.r}`;
  }
}
