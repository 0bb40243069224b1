import { type Direction, drawnDirection } from '../../core/kinds';

/** What shows at one stage of a skill. */
export class LSkillEffect {
  /** Number of its sheet; below 1 for nothing. */
  readonly r: number;
  /** Directions that are drawn; with one, the picture is turned. */
  readonly n: number;
  readonly d: number;
  /** Where it lies: 1 on the caster, −1 beneath all objects, else on the floor of effects. */
  readonly iar: number;
  /** Its sound. */
  readonly sid: number;
  /** How often it plays; a flight takes that many milliseconds. */
  readonly time: number;

  /** `s` is a `SkillStage`, or 5 for what replaces the target's stage. */
  constructor(
    readonly s: number,
    values: readonly number[],
  ) {
    [this.r, this.n, this.d, this.iar, this.sid, this.time] = values;
  }

  isEmpty(): boolean {
    return this.r < 1;
  }

  getResourceID(direction: Direction): string {
    return this.n > 1 ? `${this.r}_${drawnDirection(direction)}` : `${this.r}`;
  }
}
