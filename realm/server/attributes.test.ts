/*
 * Checks that the attributes which the tables promise really reach a role. An entry of `GRANTS`
 * gives a role what one row describes, and the tests compare the role's values before and after.
 * The first test looks at every promised attribute of sample rows, the second at the attack that
 * each of three professions gains. A table that names attributes must be listed in either `GRANTS`
 * or `OTHERS`, or the first test fails.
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

/** The names of all attributes. */
const COLUMNS = [...new Set([...attributes.map(([column]) => column), ...Object.keys(powers)])];
/** Splits the first column of some tables into an id and a level: 203 stands for id 2, level 3. */
const splitId = (id: number, by = 100) => [Math.floor(id / by), id % by] as const;

/** Puts on the equipment that `isWanted` accepts, one piece for each slot. */
function wear(role: Role, isWanted: (piece: (typeof equipment)[number]) => boolean): void {
  // If several pieces fit a slot, the first in the order of `equipment` gets it. The slot also
  // serves as the item's id, which is enough because no slot is filled twice.
  for (const piece of equipment.filter(isWanted)) {
    const slot = Number(piece.inventorytype);
    if (!itemAt(role, Container.Worn, slot))
      role.items.push({ id: slot, configId: piece.entry, container: Container.Worn, slot, num: 1 });
  }
}

/** For each table that names attributes: gives a role what one of its rows describes. */
const GRANTS: Record<string, (role: Role, id: number, row: Record<string, Cell>) => void> = {
  Artifact({ growth }, id) {
    const [artifact, level] = splitId(id);
    growth.artifacts[artifact] = level;
  },
  CardCfg(role, id) {
    role.cards.worn = [0, id];
  },
  CardGroupCfg({ cards: own }, id) {
    // The row describes a whole group, so all cards of that group become active together.
    own.active = cards.filter(({ group }) => group === id).map(({ entry }) => entry);
  },
  EquipQuench({ quenched }, id) {
    // Levels take three digits here: 5012 stands for piece 5, level 12.
    const [piece, level] = splitId(id, 1000);
    quenched[piece] = level;
  },
  EquipSoul: ({ souls }, id) => souls.push(id),
  EquipStrengthen({ strengthened }, id) {
    const [slot, level] = splitId(id, 1000);
    strengthened[slot] = level;
  },
  EquipSuit(role, _id, { career, reincarnation }) {
    // The row names the profession, so this replaces the job that the role was made with.
    role.job = Number(career);
    wear(role, ({ spquiredlevel }) => spquiredlevel === reincarnation);
  },
  Fashion: ({ fashions }, id) => fashions.push({ id, worn: false }),
  GuildLevel: (role, level) => Object.assign(role, { guild: { level, members: [] } }),
  HeroCard(role, id) {
    const [companion, card] = splitId(id);
    role.companions = [{ id: companion, star: 0, slot: 0, card }];
  },
  HeroLevel(role, level) {
    role.formation.level = level;
    role.companions = [{ id: companions[0].id, star: 0, slot: 1 }];
  },
  HeroStar(role, id) {
    const [companion, star] = splitId(id);
    role.companions = [{ id: companion, star, slot: 0 }];
  },
  Honor: ({ medal }, level) => Object.assign(medal, { level }),
  Meritorious: (role, rank) => Object.assign(role, { rank }),
  PetCreate({ pets }, id) {
    const [pet, level] = splitId(id);
    pets.push({ id: pet, level });
  },
  SoulLevel({ growth }, id) {
    const [soul, level] = splitId(id);
    growth.souls[soul] = level;
  },
  SoulSkill: ({ growth }, id) => growth.skills.push(id),
};
/** Tables that name attributes, but give none by themselves, or are checked through another table. */
const OTHERS = ['EquipEnchantInfo', 'EquipSuitInfo', 'ItemCfg', 'RuvoMember', 'SiegewarDoor'];

it('gives a role at least the attributes that each table promises', () => {
  makePlayer(Object.values(features), [], 0);
  const tables = buildTables();
  // `Index` maps the names of columns to their positions, so one known attribute among its keys is
  // enough.
  const withAttributes = Object.entries(tables).filter(([, { Index }]) =>
    COLUMNS.some((column) => column in Index),
  );
  // Compares in both directions: a new table with attributes fails here until it is listed, and so
  // does a listed name whose table no longer has any.
  expect(withAttributes.map(([name]) => name).sort()).toEqual([...Object.keys(GRANTS), ...OTHERS].sort());
  const broken = Object.entries(GRANTS).flatMap(([name, grant]) => {
    const { Index, Data } = tables[name];
    // Some rows are enough: the others are computed in the same way.
    const some = Object.values(Data).filter((_row, i, all) => i % 7 === 0 || i === all.length - 1);
    // Of 20 rows, those at 0, 7, 14 and 19 are tried. Each gets a new role, so that the grants
    // don't add up.
    return some.flatMap((cells) => {
      const row = Object.fromEntries(Object.entries(Index).map(([column, at]) => [column, cells[at]]));
      const role = makeRole({ companions: [] });
      // Columns that are missing from the table, or hold 0 in this row, promise nothing.
      const promised = COLUMNS.filter((column) => Number(row[column] ?? 0) > 0);
      // Read before the grant, so that only the gain counts. The values stay in the order of
      // `promised`, because the filter below finds them by index.
      const before = promised.map((column) => bonusOf(role, column));
      grant(role, Number(cells[0]), row);
      // A larger gain is accepted. If 50 is promised and the role had 10, then 60 or more passes
      // and 59 is reported.
      return promised
        .filter((column, i) => bonusOf(role, column) - before[i] < Number(row[column]))
        .map((column) => `${name} ${cells[0]} ${column}`);
    });
  });
  expect(broken).toEqual([]);
});

it('gives each profession the same attack from a table', () => {
  makePlayer(Object.values(features), [], 0);
  const tables = buildTables();
  const unfair = Object.entries(GRANTS).flatMap(([name, grant]) => {
    const { Index, Data } = tables[name];
    // Takes the last row that gives any attack. In a table without the column, the index is
    // `undefined`, each row counts as 0, and the table is skipped.
    const cells = Object.values(Data).findLast((row) => Number(row[Index.maxAttack] ?? 0) > 0);
    if (!cells) return [];
    const row = Object.fromEntries(Object.entries(Index).map(([column, at]) => [column, cells[at]]));
    const gains = [1, 2, 3].map((job) => {
      const role = makeRole({ job, companions: [] });
      // Comparing gains instead of totals leaves out any difference in attack that the professions
      // have from the start.
      const before = strengthOf(role).attack;
      grant(role, Number(cells[0]), row);
      return strengthOf(role).attack - before;
    });
    // Equal gains shrink to one element. Gains of 40, 40 and 38 leave two, and the table is
    // reported with all three numbers.
    return new Set(gains).size > 1 ? [`${name} ${gains}`] : [];
  });
  expect(unfair).toEqual([]);
});
