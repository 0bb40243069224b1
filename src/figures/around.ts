import { Hook } from '../core/Hook';
import type { SceneFightAvatar } from './avatar/SceneFightAvatar';

/**
 * What figures ask of the managers around them. Those are built on figures, so figures can't import them:
 * each manager puts its answer here when it is loaded.
 */
export const around = {
  /** The own player's step or strike is still under way. */
  isExecute: () => false,
  startExecute: (_milliseconds: number): void => {},
  /** Whether the own player may fight somebody now. */
  canAttack: (_avatar: SceneFightAvatar) => false,
  /** A buff no longer shows on somebody. */
  buffOver: new Hook<[id: number, buff: number]>(),
  /** The own player stands anew, and the camera with it. */
  moved: new Hook(),
};
