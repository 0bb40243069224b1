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

const look = (bit: number, state: number, more?: Partial<HitLook>): HitLook => ({
  bit,
  state,
  type: state,
  ...more,
});
const needsDamage = true;

/** The own summoned monsters show this hit only while the player uses the card for it. */
const isBySummoner = ({ attacker }: Hit) =>
  !ObjetManager.ins().isMyMonster(attacker?.id ?? 0) || CardModel.ins().isShengShouCard();

/**
 * The looks in the order in which their bits are tested. The first bit that is set counts, even if its text isn't
 * shown.
 */
const LOOKS: readonly HitLook[] = [
  look(1, 14, { type: 2 }),
  look(0, 9, { type: 2 }),
  look(3, 29),
  look(4, 30),
  look(5, 31),
  look(6, 32),
  look(7, 33),
  look(8, 34, { needsDamage }),
  look(9, 40, { needsDamage }),
  look(10, 41, { needsDamage, isSeen: isBySummoner }),
  look(11, 42, { needsDamage }),
  look(12, 43, { needsDamage, isDeathBlow: true }),
  look(14, 45, { needsDamage }),
  look(15, 46, { hidesNumber: true }),
  look(17, 47, { isShared: true, isSeen: ({ attacker }) => attacker?.type === AnimaType.SceneHero }),
  look(18, 48),
  look(19, 49),
];

const PLAIN: HitLook = { bit: -1, state: -1, type: 2 };

/** Returns how a hit is shown, or null if it isn't. */
export function findLook(flags: number, hit: Hit): HitLook | null {
  const found = LOOKS.find(({ bit }) => (flags >>> bit) & 1) ?? PLAIN;
  if (found.needsDamage && hit.damage <= 0) return null;
  return (found.isSeen?.(hit) ?? true) ? found : null;
}
