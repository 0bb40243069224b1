/*
 * Builds a complete role from the few fields of a computer player's thing. His worn items are
 * worked out again from level and job on each call.
 */
import { Slot, TIERS, tierEntry } from '../../content/tables/equipment';
import { type BagItem, Container } from '../base/bag';
import { makeRole, type Role } from '../base/roles';
import type { Thing } from '../base/things';

const SET_SLOTS = Object.values(Slot).filter((slot) => slot !== Slot.weapon && slot !== Slot.dress);

/** A player whom the realm plays, as a role: he wears the set of his level. */
export function strangerAsRole(thing: Thing): Role {
  const { id, name, scene: sceneid, x, y, hp, level = 1, job = 1, sex = 1 } = thing;
  // Takes the last tier that his level reaches, which relies on ascending levels in `TIERS`: with
  // tiers at 1, 10 and 20, level 15 gives index 1.
  const tier = TIERS.findLastIndex((one) => one.level <= level);
  const worn = [20_000 + job, 20_100 + job, ...SET_SLOTS.map((slot) => tierEntry(tier, slot))];
  // The position in `worn` sets both id and slot: thing 7 gets item 700 in slot 1.
  const items = worn.map(
    (configId, i): BagItem => ({
      id: id * 100 + i,
      configId,
      container: Container.Worn,
      slot: i + 1,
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
    looks: { ...looks, ...fame },
  });
}
