/*
 * Checks what a player's record and looks show after changes to what he wears. The first test
 * compares attributes with and without pieces, and the second reads the looks of one role twice,
 * before and after a war soul's skin is set.
 */
import { expect, it } from 'vitest';
import { makePlayer } from '../../../tests/player';
import { cards as cardRows } from '../../content/features/cards';
import { Container } from '../base/records';
import { looksOf, recordOf } from '../base/roles';
import { cards } from './cards';
import { souls } from './souls';
import { wornGear } from './wornGear';

const HAT = 23_122;
const BETTER_HAT = 23_222;
const SHIELD = 23_123;
const SWORD = 20_006;
const MOUNT = 25_001;

it('adds the attributes of worn pieces, their extra attributes, and the bonuses of suits', () => {
  const wear = (...pieces: number[]) => {
    const worn = pieces.map((id) => [id, 1, Container.Worn] as const);
    const { role } = makePlayer([wornGear], worn, 0);
    // The last two digits of an id are the slot, except for the sword.
    for (const [i, item] of role.items.entries()) item.slot = pieces[i] === SWORD ? 1 : pieces[i] % 100;
    return role;
  };
  const fighter = wear(SWORD);
  const before = recordOf(fighter);
  // The first record must be taken before this line, because the entry changes the same role. It
  // alone lifts crit from 400 to 800.
  fighter.items[0].entries = [[2, 5]];
  const after = recordOf(fighter);
  expect([before.crit, before.monsterDamageAdd, after.crit]).toEqual([400, 300, 800]);
  expect(Number(after.power)).toBeGreaterThan(Number(before.power));
  // With the mount he is 30 % faster, and other players see that, too.
  expect([recordOf(wear(MOUNT)).movespeed, looksOf(wear(MOUNT)).movespeed]).toEqual([346, 346]);
  const health = (...pieces: number[]) => Number(recordOf(wear(...pieces)).maxHp);
  // Both sums contain the health of a player without pieces, so that is taken off once. What the
  // two pieces give beyond `alone` is the suit's bonus, 200. A better hat leaves it at 200, since
  // the lowest piece sets the grade.
  const alone = health(HAT) + health(SHIELD) - health();
  expect([health(HAT, SHIELD) - alone, health(BETTER_HAT, SHIELD) - health(BETTER_HAT)]).toEqual([200, 200]);
});

it('shows the ghost of a worn card only while no war soul is shown', () => {
  const { role } = makePlayer([cards, souls], [], 0);
  const { entry, group } = cardRows[3];
  role.cards.worn = [entry, 0];
  const byCard = looksOf(role).cardid;
  role.growth.skin = 3;
  expect([byCard, looksOf(role).cardid]).toEqual([group, 3]);
});
