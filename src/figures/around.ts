import type { SceneUnit } from './SceneUnit';

/**
 * Questions and commands of the figures to the managers in `src/play` and `src/world`. Figures can't import
 * those, because they lie in higher layers. At the start of the game `provideMapAnswers` replaces these functions
 * by the real ones.
 */
export const around = {
  /** Whether an action of the own player is still going on. */
  isExecute: () => false,
  /** Keeps the own player from acting for some time. */
  startExecute: (_milliseconds: number): void => {},
  /** Whether the own player may attack a figure now. */
  canAttack: (_unit: SceneUnit) => false,
  canRideMount: () => false,
  isRiding: () => false,
  /** Whether an effect is shown when a player gets on his mount or off it. */
  showsMounting: (_unit: SceneUnit) => false,
  /** Whether other players are shown disguised. */
  isMatchScene: () => false,
  /** The own player's team in a flag fight; nothing when he has none. */
  flagTeam: (): number | undefined => undefined,
  /** Removes an object from the map. */
  remove: (_unit: SceneUnit): void => {},
  /** Tells the managers that a figure has lost a buff. */
  buffOver: (_id: number, _buff: number): void => {},
};
