import { Tween } from '../engine';

type Callback<T> = (target: T) => void;

/** Moves numbers of an object in a straight line; places stay on whole pixels. */
export class ZelTo {
  static to<T extends object>(
    target: T | null | undefined,
    milliseconds: number,
    ends: Record<string, number> | null | undefined,
    onUpdate?: Callback<T> | null,
    onEnd?: Callback<T> | null,
    context: unknown = null,
  ): void {
    if (!target || milliseconds < 1 || !ends) return;
    const has = target as Record<string, unknown>;
    const taken = Object.entries(ends).filter(([key]) => has[key] !== undefined && has[key] !== null);
    if (taken.length === 0) return;
    Tween.to(target as Record<string, number>, Object.fromEntries(taken), milliseconds, {
      wholePixels: true,
      onUpdate: onUpdate ? () => onUpdate.call(context, target) : undefined,
      onEnd: onEnd ? () => onEnd.call(context, target) : undefined,
    });
  }

  /** Stops where it stands; no callback runs. */
  static kill(target: object): void {
    Tween.kill(target);
  }
}
