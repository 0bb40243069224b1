/*
 * Checks that the attributes promised by the game's tables really reach a player. `WAYS` holds,
 * for each table, a function that changes a role until a given row applies to it. The first test
 * compares the role's bonuses before and after that change with the numbers in the row. The second
 * uses the same functions to compare the attack that three jobs gain.
 */
import { expect, it } from 'vitest';
import { makePlayer } from '../../tests/player';
import { cards } from '../content/features/cards';
import { buildTables } from '../content/tables';
import { attributes } from '../content/tables/attributes';
import { companions } from '../content/tables/companions';
import { equipment } from '../content/tables/equipment';
import { powers } from '../content/tables/powers';
import type { Cell } from '../content/tables/table';
import { bonusOf, itemAt } from './base/bag';
import { Container, type Role } from './base/records';
import { makeRole } from './base/roles';
import * as features from './features';
import { strengthOf } from './world/strength';

const COLUMNS = [...new Set([...attributes.map(([column]) => column), ...Object.keys(powers)])];
/** Rows whose first number is made of somebody's id and how far it has come. */
const parts = (id: number, by = 100) => [Math.floor(id / by), id % by] as const;

/**
 * Puts on the first wanted piece for each slot. Pieces added earlier in the loop count as well, so
 * a slot never gets two, and the slot can serve as the id.
 */
function wear(role: Role, isWanted: (piece: (typeof equipment)[number]) => boolean): void {
  for (const piece of equipment.filter(isWanted)) {
    const slot = Number(piece.inventorytype);
    if (!itemAt(role, Container.Worn, slot))
      role.items.push({ id: slot, configId: piece.entry, container: Container.Worn, slot, num: 1 });
  }
}

/** How somebody comes to what a row promises, by its table. */
const WAYS: Record<string, (role: Role, id: number, row: Record<string, Cell>) => void> = {
  Artifact({ growth }, id) {
    const [artifact, level] = parts(id);
    growth.artifacts[artifact] = level;
  },
  CardCfg(role, id) {
    role.cards.worn = [0, id];
  },
  CardGroupCfg({ cards: own }, id) {
    own.active = cards.filter(({ group }) => group === id).map(({ entry }) => entry);
  },
  // The level takes the last three digits here: 22105003 becomes piece 22105 and level 3.
  EquipQuench({ quenched }, id) {
    const [piece, level] = parts(id, 1000);
    quenched[piece] = level;
  },
  EquipSoul: ({ souls }, id) => souls.push(id),
  EquipStrengthen({ strengthened }, id) {
    const [slot, level] = parts(id, 1000);
    strengthened[slot] = level;
  },
  // The job comes from the row, because the key of a suit's bonus contains it. All matching pieces
  // are worn, even if the row asks for fewer pairs, since a larger number of pairs also reaches
  // the smaller steps.
  EquipSuit(role, _id, { career, reincarnation }) {
    role.job = Number(career);
    wear(role, ({ spquiredlevel }) => spquiredlevel === reincarnation);
  },
  Fashion: ({ fashions }, id) => fashions.push({ id, worn: false }),
  GuildLevel: (role, level) => Object.assign(role, { guild: { level, members: [] } }),
  HeroCard(role, id) {
    const [companion, card] = parts(id);
    role.companions = [{ id: companion, star: 0, slot: 0, card }];
  },
  // The level belongs to the formation, not to a companion, so somebody has to stand in it.
  HeroLevel(role, level) {
    role.formation.level = level;
    role.companions = [{ id: companions[0].id, star: 0, slot: 1 }];
  },
  HeroStar(role, id) {
    const [companion, star] = parts(id);
    role.companions = [{ id: companion, star, slot: 0 }];
  },
  Honor: ({ medal }, level) => Object.assign(medal, { level }),
  Meritorious: (role, rank) => Object.assign(role, { rank }),
  PetCreate({ pets }, id) {
    const [pet, level] = parts(id);
    pets.push({ id: pet, level });
  },
  SoulLevel({ growth }, id) {
    const [soul, level] = parts(id);
    growth.souls[soul] = level;
  },
  SoulSkill: ({ growth }, id) => growth.skills.push(id),
};
/** Tables that say the same of something else: what is worn and its levels, whole suits, and a gate's life. */
const OTHERS = ['EquipEnchantInfo', 'EquipSuitInfo', 'ItemCfg', 'RuvoMember', 'SiegewarDoor'];

it('raises each attribute that a table names for what it costs', () => {
  makePlayer(Object.values(features), [], 0);
  const tables = buildTables();
  const promising = Object.entries(tables).filter(([, { Index }]) =>
    COLUMNS.some((column) => column in Index),
  );
  // The two lists together must name exactly the tables that have an attribute column. A new table
  // of this kind fails here until it is added to one of them.
  expect(promising.map(([name]) => name).sort()).toEqual([...Object.keys(WAYS), ...OTHERS].sort());
  const broken = Object.entries(WAYS).flatMap(([name, grow]) => {
    const { Index, Data } = tables[name];
    // The rows between are made like these.
    const some = Object.values(Data).filter((_row, i, all) => i % 7 === 0 || i === all.length - 1);
    // Of ten rows, those at 0, 7 and 9 are tried. Each gets a new role, so that gains do not add
    // up from row to row.
    return some.flatMap((cells) => {
      const row = Object.fromEntries(Object.entries(Index).map(([column, at]) => [column, cells[at]]));
      const role = makeRole({ companions: [] });
      // An empty cell or a 0 promises nothing.
      const promised = COLUMNS.filter((column) => Number(row[column] ?? 0) > 0);
      // This has to come before `grow`, which changes the role itself.
      const before = promised.map((column) => bonusOf(role, column));
      grow(role, Number(cells[0]), row);
      // Only a gain that is too small is reported: for a promised 50, 49 is broken, but 60 is not.
      // More is allowed because a way can bring more than its row, as a whole suit does. The index
      // fits `before`, as both follow the order of `promised`.
      return promised
        .filter((column, i) => bonusOf(role, column) - before[i] < Number(row[column]))
        .map((column) => `${name} ${cells[0]} ${column}`);
    });
  });
  expect(broken).toEqual([]);
});

it('gives every job the attack that a table promises', () => {
  makePlayer(Object.values(features), [], 0);
  const tables = buildTables();
  const unfair = Object.entries(WAYS).flatMap(([name, grow]) => {
    const { Index, Data } = tables[name];
    // One row stands for the table: the last that promises attack. A table without that column
    // finds none and is left out.
    const cells = Object.values(Data).findLast((row) => Number(row[Index.maxAttack] ?? 0) > 0);
    if (!cells) return [];
    const row = Object.fromEntries(Object.entries(Index).map(([column, at]) => [column, cells[at]]));
    const gains = [1, 2, 3].map((job) => {
      const role = makeRole({ job, companions: [] });
      const before = strengthOf(role).attack;
      grow(role, Number(cells[0]), row);
      return strengthOf(role).attack - before;
    });
    // Equal gains become one element of the set, so 40, 40, 40 passes, while 40, 40, 25 is
    // reported with the table's name.
    return new Set(gains).size > 1 ? [`${name} ${gains}`] : [];
  });
  expect(unfair).toEqual([]);
});
