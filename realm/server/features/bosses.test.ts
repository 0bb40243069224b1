/*
 * Checks the entry fee of the forest and the messages about the owner of a boss, by sending
 * requests and hits as players would and then reading the state and the number of messages.
 */
import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { FOREST, TOWN } from '../../content/tables/scenes';
import { arrivals } from '../../content/tables/world';
import { Kind } from '../base/things';
import { bosses } from './bosses';
import { scene } from './scene';

it('takes a fee only from players of low levels whom an NPC leads to the bosses', () => {
  const { ask, role } = makePlayer([bosses, scene], [], 700);
  const { x, y } = arrivals[FOREST];
  /** Goes from the town to the forest. Returns the map on which the player is then, and his gold. */
  const go = ({ isLed, level }: { isLed: boolean; level: number }) => {
    // Starts each trip in the town again, so a refused one shows as `TOWN`. The gold is not reset.
    Object.assign(role, { level, sceneid: TOWN });
    if (isLed) ask(Commands.C2129, 4, FOREST);
    // The request has three numbers of two bytes each.
    ask(Commands.C1510, FOREST | (x << 16), y);
    return [role.sceneid, role.gold];
  };
  // The trips share one purse, so their order matters. Only the third costs 500. The fourth is
  // free because the third used up the NPC's announcement, and the fifth fails because 200 is too
  // little.
  expect([
    go({ isLed: false, level: 5 }),
    go({ isLed: true, level: 10 }),
    go({ isLed: true, level: 5 }),
    go({ isLed: false, level: 5 }),
    go({ isLed: true, level: 5 }),
  ]).toEqual([
    [FOREST, 700],
    [FOREST, 700],
    [FOREST, 200],
    [FOREST, 200],
    [TOWN, 200],
  ]);
});

it('tells a player who joins the fight with a boss to whom it belongs', () => {
  const owner = makePlayer([], [], 0);
  const mate = owner.meet({ id: 2, name: '乙' });
  const { world, combat } = owner.game;
  const boss = [...world.things.values()].find(({ bosstype }) => bosstype);
  if (!boss) throw new Error('there is no boss');
  Object.assign(owner.role, { sceneid: boss.scene, x: boss.x, y: boss.y });
  combat.hurt(boss.id, 1, owner.role.id);
  mate.client.seen.add(boss.id);
  combat.hurt(boss.id, 1, mate.role.id);
  // The second hit leaves the boss with its first attacker.
  expect([boss.belongId, mate.count(Commands.C1603)]).toEqual([owner.role.id, 1]);
  // A computer player gets no reward, so nobody needs his name again.
  const hunter = [...world.things.values()].find(({ kind }) => kind === Kind.Player);
  if (!hunter) throw new Error('there is no computer player');
  boss.belongId = hunter.id;
  combat.hurt(boss.id, 1, hunter.id);
  // The count covers the whole test, so 1 means that no further message came.
  expect(mate.count(Commands.C1603)).toBe(1);
});
