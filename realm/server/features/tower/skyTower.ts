import { Commands } from '../../../../src/net/Commands';
import type { GameByteArray } from '../../../../src/net/GameByteArray';
import { Party, TowerCommand, TowerRefusal, towerCommand } from '../../../../src/net/towerCommands';
import {
  GATHERING,
  paidFor,
  phaseRewardOf,
  TOP_ALONE,
  TOP_TOGETHER,
  TOWER_TEAM,
} from '../../../content/features/tower';
import type { Client, Handler } from '../../base/Client';
import type { Role } from '../../base/records';
import type { Feature, Game } from '../../world/Game';
import { townsman } from '../../world/inhabitants';
import { giveOrSay } from '../giveOrSay';
import { post } from '../letters';
import { allPlayers, RANKING_REQUESTS } from '../rankings';
import { ClimbAlone } from './ClimbAlone';
import { ClimbTogether, canClimbToday } from './ClimbTogether';
import { tellBuffs, tellRecord, tellTower } from './messages';

const SECOND = 1000;
/** Number of places in the ranking. */
const RANKING_LENGTH = 50;
/** Computer players have climbed one floor for this many of their levels. */
const LEVELS_BY_FLOOR = 6;
/** Computer players who wait for a team at the foot of the tower. */
const CLIMBERS = ['登云客', '摘星', '踏虚', '问天'];
/** Time between two messages in which a computer player looks for a team. */
const TEAM_CALL_EVERY_MS = 240_000;
const WORLD_CHANNEL = 2;

/** The sky tower: players climb it alone or with a team, and get a daily reward for their rank. */
export const skyTower: Feature = {
  fields: () => ({ sky: { floor: 1, seconds: 0, buffs: [], teamFloor: 1, claimed: [] } }),
  daily: () => ({ skyToday: { visits: 0, isPaid: false } }),

  start(game) {
    const alone = new ClimbAlone(game);
    const together = new ClimbTogether(game);
    addTeamClimbs(game, together);
    addRankReward(game);
    answerRequests(game, alone, together);
    addComputerPlayers(game);
    game.every(SECOND, () => {
      for (const { id } of [...game.players()]) {
        const client = game.clientOf(id);
        if (client) alone.update(client);
      }
      together.update();
    });
    addGmCommand(game, alone, together);
  },
};

function addTeamClimbs(game: Game, together: ClimbTogether): void {
  game.when('login', (client) => together.resetPlayer(client));
  game.when('newDay', (client) => together.resetPlayer(client));
  game.when('teamDepart', (captain, players, computerPlayers) =>
    together.enter(captain, players, computerPlayers),
  );
}

function addRankReward(game: Game): void {
  const payRank = ({ role }: Client) => {
    if (role) sendRankReward(game, role);
  };
  game.when('login', payRank);
  game.when('newDay', payRank);
}

/** Sends a player the daily reward for his rank in a letter, if he hasn't got it yet. */
function sendRankReward(game: Game, role: Role): void {
  if (role.skyToday.isPaid) return;
  role.skyToday.isPaid = true;
  const rank = listRanking(game).find(({ id }) => id === role.id)?.rank;
  if (!rank) return;
  const items = paidFor(rank).map(([item, count]): [number, number] => [item, count]);
  const body = `您在通天塔排行中位列第${rank}名，特奉上今日奖励。`;
  post(game, role, { from: '登天使者', title: '通天塔排行奖励', body, items });
}

/** The players and computer players who have climbed highest alone. On the same floor, the faster one is first. */
function listRanking(game: Game): { id: number; rank: number }[] {
  const players = new Set(game.roles.all);
  const resultOf = (role: Role) => {
    if (players.has(role)) return { num: role.sky.floor - 1, num2: role.sky.seconds };
    return { num: Math.floor(role.level / LEVELS_BY_FLOOR), num2: 20 + (role.id % 40) };
  };
  return allPlayers(game)
    .map((role) => ({ id: role.id, job: role.job, playername: role.name, ...resultOf(role) }))
    .filter(({ num }) => num > 0)
    .sort((one, other) => other.num - one.num || one.num2 - other.num2)
    .slice(0, RANKING_LENGTH)
    .map((place, i) => ({ ...place, rank: i + 1 }));
}

function answerRequests(game: Game, alone: ClimbAlone, together: ClimbTogether): void {
  const on = (command: keyof typeof TowerCommand, handler: Handler) =>
    game.on(towerCommand(TowerCommand[command]) as Commands, handler);
  on('enter', (client, payload) => {
    const result = enter(client, payload.readInt32(), alone);
    tellTower(client, 'enter', (bytes) => bytes.writeUint8(result));
  });
  on('ranks', (client) => {
    client.countRequests(RANKING_REQUESTS);
    const text = JSON.stringify({ list: listRanking(game), type: 0 });
    tellTower(client, 'ranks', (bytes) => bytes.writeUTFString(text));
  });
  on('leave', (client) => {
    if (!alone.leave(client)) together.leave(client);
  });
  on('choose', (client, payload) => {
    if (client.role) alone.chooseBuff(client, client.role, payload.readInt32());
  });
  on('record', (client) => tellProgress(client, alone, together));
  on('buffs', (client) => tellBuffs(client, 'buffs', client.role?.sky.buffs ?? []));
  on('claim', claimStageReward);
}

/**
 * Lets a player enter alone, or tells whether his team can enter. The team enters later, when its captain lets it depart.
 * Returns a `TowerRefusal`.
 */
function enter(client: Client, party: number, alone: ClimbAlone): number {
  const { role } = client;
  if (!role) return TowerRefusal.elsewhere;
  if (party === Party.alone) return alone.enter(client, role);
  if (role.sceneid !== GATHERING) return TowerRefusal.elsewhere;
  return canClimbToday(role) ? TowerRefusal.none : TowerRefusal.used;
}

function tellProgress(client: Client, alone: ClimbAlone, together: ClimbTogether): void {
  tellRecord(client, alone.attemptOf(client) ?? together.attemptOf(client));
}

function claimStageReward(client: Client, payload: GameByteArray): void {
  const result = giveStageReward(client, payload.readInt32());
  tellTower(client, 'claim', (bytes) => bytes.writeUint8(result));
}

/** Gives the reward for a team's floor, once in a climb. Returns a `TowerRefusal`. */
function giveStageReward(client: Client, floor: number): number {
  const reward = phaseRewardOf(floor);
  const sky = client.role?.sky;
  if (!sky || reward.length === 0) return TowerRefusal.missing;
  if (floor >= sky.teamFloor) return TowerRefusal.tooLow;
  if (sky.claimed.includes(floor)) return TowerRefusal.used;
  if (!giveOrSay(client, reward)) return TowerRefusal.full;
  sky.claimed.push(floor);
  return TowerRefusal.none;
}

/** Puts computer players at the foot of the tower, who join teams. In turn they call for one in the chat. */
function addComputerPlayers(game: Game): void {
  const climbers = CLIMBERS.map((name, i) => {
    const person = townsman(i + 9, { x: 21 + i * 3, y: 36 });
    return game.world.add({
      ...person,
      level: 30 + i * 5,
      hp: 1600 + i * 200,
      name,
      scene: GATHERING,
      mount: 0,
      mind: 'stay',
    });
  });
  let calls = 0;
  game.every(TEAM_CALL_EVERY_MS, () => {
    const { id, name } = climbers[calls % climbers.length];
    calls++;
    game.tellAll(Commands.C1768, (bytes) => {
      bytes.writeInt32(WORLD_CHANNEL).writeInt32(id).writeUTFString(name);
      bytes.writeInt32(0).writeInt32(0).writeInt32(TOWER_TEAM);
    });
  });
}

function addGmCommand(game: Game, alone: ClimbAlone, together: ClimbTogether): void {
  game.gmCommand(
    'climb_FLOOR_[TEAM]',
    'sets the floors of the sky tower, for the player alone and with a team; he can climb again today',
    ({ client, role }, floor, team = 1) => {
      role.sky.floor = Math.min(Math.max(floor, 1), TOP_ALONE + 1);
      role.sky.teamFloor = Math.min(Math.max(team, 1), TOP_TOGETHER + 1);
      role.skyToday.visits = 0;
      tellProgress(client, alone, together);
    },
  );
}
