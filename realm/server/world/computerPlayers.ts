import { BRANDED_TOP, brandedEntry } from '../../content/features/branded';
import { RING_TOP, ringEntry } from '../../content/features/rings';
import { Slot, TIERS, tierEntry } from '../../content/tables/equipment';
import { type BagItem, Container, type Role } from '../base/records';
import { makeRole } from '../base/roles';
import type { Thing } from '../base/things';

const SET_SLOTS = Object.values(Slot).filter((slot) => slot > Slot.dress && slot < Slot.medal);
/** The branded suit with the first of the guardians, and all rings and pearls. */
const BRANDED_SLOTS = [28, 29, 30, 31, 32, 33, 34];
const RING_SLOTS = [68, 69, 70, 71, 72, 73, 74, 75, 76, 77, 78, 79];

/** A player whom the realm plays, as a role: he wears the sets of his level. */
export function computerPlayerAsRole(thing: Thing): Role {
  const { id, name, scene: sceneid, x, y, hp, level = 1, job = 1, sex = 1 } = thing;
  const tier = TIERS.findLastIndex((one) => one.level <= level);
  const worn = [20_000 + job, 20_100 + job, ...SET_SLOTS.map((slot) => tierEntry(tier, slot))];
  const grade = Math.min(Math.ceil(level / 12), BRANDED_TOP, RING_TOP);
  const special = [
    ...BRANDED_SLOTS.map((slot) => [slot, brandedEntry(grade, slot)] as const),
    ...RING_SLOTS.map((slot) => [slot, ringEntry(grade, slot)] as const),
  ];
  const items = [...worn.map((configId, i) => [i + 1, configId] as const), ...special].map(
    ([slot, configId]): BagItem => ({
      id: id * 100 + slot,
      configId,
      container: Container.Worn,
      slot,
      num: 1,
    }),
  );
  const looks = { clothtid: thing.clothtid, swordid: thing.swordid, dragonid: thing.dragonid };
  const fame = { faction: thing.faction, viplevel: thing.viplevel };
  return makeRole({
    id,
    name,
    job,
    sex,
    level,
    sceneid,
    x,
    y,
    hp: hp ?? 0,
    items,
    formation: { level, exp: 0, state: 0, unlocked: [] },
    looks: { ...looks, ...fame },
  });
}
