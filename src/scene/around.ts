import { Hook } from '../core/Hook';
import type { ScenePlayer } from './avatar/ScenePlayer';

/**
 * What figures ask of the managers around them. Those are built on figures, so figures can't import them:
 * each manager puts its answer here when it is loaded.
 */
export const around = {
  /** The own player's step or strike is still under way. */
  isExecute: () => false,
  startExecute: (_milliseconds: number): void => {},
  canAttack: (_player: ScenePlayer) => false,
  /** A buff no longer shows on somebody. */
  buffOver: new Hook<[id: number, buff: number]>(),
  /** The own player stands anew, and the camera with it. */
  moved: new Hook(),
};
