import { AnimaType } from '../../core/kinds';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import { CardModel } from '../../model/role/CardModel';
import { ObjetManager } from '../../world/ObjetManager';
import type { Fighter } from './motions';

/** A hit on a target. */
export interface Hit {
  target: SceneFightAvatar;
  attacker: Fighter | null;
  damage: number;
}

/** How the number of a special hit is shown. */
interface HitLook {
  /** Number of the bit in the hit's flags. */
  bit: number;
  /** Number of the picture that is shown beside the damage, for example for a critical hit; −1 for none. */
  state: number;
  /** Look of the damage number. */
  type: number;
  /** Nothing is shown if the hit did no damage. */
  needsDamage?: true;
  /** The hit is only shown if this returns true. */
  isSeen?: (hit: Hit) => boolean;
  /** Only the picture is shown, without a number. */
  hidesNumber?: true;
  /** The hit is shown in several parts. */
  isShared?: true;
  /** A death blow, which kills at once. The map shakes. */
  isDeathBlow?: true;
}

/** Whether the text may be shown: for a beast of the own player, only while he uses the card that gives this hit. */
const isBySummoner = ({ attacker }: Hit) =>
  !ObjetManager.ins().isMyMonster(attacker?.id ?? 0) || CardModel.ins().isShengShouCard();

/**
 * The looks in the order in which their bits are tested. The first bit that is set counts, even if its text isn't
 * shown.
 */
const LOOKS: readonly HitLook[] = [
  { bit: 1, state: 14, type: 2 },
  { bit: 0, state: 9, type: 2 },
  { bit: 3, state: 29, type: 29 },
  { bit: 4, state: 30, type: 30 },
  { bit: 5, state: 31, type: 31 },
  { bit: 6, state: 32, type: 32 },
  { bit: 7, state: 33, type: 33 },
  { bit: 8, state: 34, type: 34, needsDamage: true },
  { bit: 9, state: 40, type: 40, needsDamage: true },
  { bit: 10, state: 41, type: 41, needsDamage: true, isSeen: isBySummoner },
  { bit: 11, state: 42, type: 42, needsDamage: true },
  { bit: 12, state: 43, type: 43, needsDamage: true, isDeathBlow: true },
  { bit: 14, state: 45, type: 45, needsDamage: true },
  { bit: 15, state: 46, type: 46, hidesNumber: true },
  {
    bit: 17,
    state: 47,
    type: 47,
    isShared: true,
    isSeen: ({ attacker }) => attacker?.type === AnimaType.SceneHero,
  },
  { bit: 18, state: 48, type: 48 },
  { bit: 19, state: 49, type: 49 },
];

const PLAIN: HitLook = { bit: -1, state: -1, type: 2 };

/** Returns how a hit is shown, or null if it isn't. */
export function findLook(flags: number, hit: Hit): HitLook | null {
  const found = LOOKS.find(({ bit }) => (flags >>> bit) & 1) ?? PLAIN;
  if (found.needsDamage && hit.damage <= 0) return null;
  return (found.isSeen?.(hit) ?? true) ? found : null;
}
