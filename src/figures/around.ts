import type { SceneUnit } from './SceneUnit';

/**
 * What figures ask of the managers around them. Those are built on figures, so figures can't import them: they
 * provide their answers.
 */
export const around = {
  /** The own player's step or strike is still under way. */
  isExecute: () => false,
  startExecute: (_milliseconds: number): void => {},
  /** Whether the own player may fight somebody now. */
  canAttack: (_unit: SceneUnit) => false,
  /** Mounts can be ridden where the own player is. */
  canRideMount: () => false,
  /** The own player sits on one. */
  isRiding: () => false,
  /** Whether somebody's getting onto a mount is worth an effect. */
  showsMounting: (_unit: SceneUnit) => false,
  /** Others are shown disguised. */
  isMatchScene: () => false,
  /** The own player's side in a flag fight. */
  flagTeam: (): number | undefined => undefined,
  /** Takes somebody off the map. */
  remove: (_unit: SceneUnit): void => {},
  /** A buff no longer shows on somebody. */
  buffOver: (_id: number, _buff: number): void => {},
};
