import { BRANDED_TOP, brandedEntry } from '../../content/features/branded';
import { RING_TOP, ringEntry } from '../../content/features/rings';
import { Slot, TIERS, tierEntry } from '../../content/tables/equipment';
import { type BagItem, Container, type Role } from '../base/records';
import { makeRole } from '../base/roles';
import type { Thing } from '../base/things';

/** Slots of the ordinary sets of equipment. */
const SET_SLOTS = Object.values(Slot).filter((slot) => slot > Slot.dress && slot < Slot.medal);
/** Slots of the branded suit, and of the first guardian. */
const BRANDED_SLOTS = [28, 29, 30, 31, 32, 33, 34];
/** Slots of rings and pearls. */
const RING_SLOTS = [68, 69, 70, 71, 72, 73, 74, 75, 76, 77, 78, 79];

/** The equipment of a computer player, by slot: the best sets for his level. */
function equipmentOf(level: number, job: number): [slot: number, configId: number][] {
  const tier = TIERS.findLastIndex((one) => one.level <= level);
  const grade = Math.min(Math.ceil(level / 12), BRANDED_TOP, RING_TOP);
  const weapon = 20_000 + job;
  const dress = 20_100 + job;
  const ordinary = [weapon, dress, ...SET_SLOTS.map((slot) => tierEntry(tier, slot))];
  return [
    ...ordinary.map((configId, i): [number, number] => [i + 1, configId]),
    ...BRANDED_SLOTS.map((slot): [number, number] => [slot, brandedEntry(grade, slot)]),
    ...RING_SLOTS.map((slot): [number, number] => [slot, ringEntry(grade, slot)]),
  ];
}

/** Makes a role for a computer player, so that other players can look at his equipment and attributes. */
export function computerPlayerAsRole(thing: Thing): Role {
  const { id, name, scene: sceneid, x, y, hp, level = 1, job = 1, sex = 1 } = thing;
  const items = equipmentOf(level, job).map(
    ([slot, configId]): BagItem => ({
      id: id * 100 + slot,
      configId,
      container: Container.Worn,
      slot,
      num: 1,
    }),
  );
  const { clothtid, swordid, dragonid, faction, viplevel } = thing;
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
    looks: { clothtid, swordid, dragonid, faction, viplevel },
  });
}
