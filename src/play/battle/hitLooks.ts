import { AnimaType } from '../../core/kinds';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import { CardModel } from '../../model/role/CardModel';
import { ObjetManager } from '../../world/ObjetManager';
import type { Fighter } from './motions';

/** One blow that has struck. */
export interface Hit {
  target: SceneFightAvatar;
  attacker: Fighter | null;
  damage: number;
}

/** How the number of a special blow shows. */
interface HitLook {
  /** Bit of the blow's flags. */
  bit: number;
  state: number;
  type: number;
  /** A blow that takes nothing shows nothing. */
  needsDamage?: true;
  isSeen?: (hit: Hit) => boolean;
  /** Its picture says it all: no number. */
  isWordless?: true;
  /** Falls in several parts. */
  isShared?: true;
  /** Strikes dead at once, and the scene trembles. */
  slays?: true;
}

const look = (bit: number, state: number, more?: Partial<HitLook>): HitLook => ({
  bit,
  state,
  type: state,
  ...more,
});
const needsDamage = true;

/** Beasts strike so only for those who wear the card of it. */
const isBySummoner = ({ attacker }: Hit) =>
  !ObjetManager.ins().isMyMonster(attacker?.id ?? 0) || CardModel.ins().isShengShouCard();

/** The first bit that is set decides, even when its number doesn't show. */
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
  look(12, 43, { needsDamage, slays: true }),
  look(14, 45, { needsDamage }),
  look(15, 46, { isWordless: true }),
  look(17, 47, { isShared: true, isSeen: ({ attacker }) => attacker?.type === AnimaType.SceneHero }),
  look(18, 48),
  look(19, 49),
];

const PLAIN: HitLook = { bit: -1, state: -1, type: 2 };

/** How a blow shows; nothing when it doesn't. */
export function findLook(flags: number, hit: Hit): HitLook | null {
  const found = LOOKS.find(({ bit }) => (flags >>> bit) & 1) ?? PLAIN;
  if (found.needsDamage && hit.damage <= 0) return null;
  return (found.isSeen?.(hit) ?? true) ? found : null;
}
