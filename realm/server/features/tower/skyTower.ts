import { Commands } from '../../../../src/net/Commands';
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
import type { Feature } from '../../world/Game';
import { townsman } from '../../world/inhabitants';
import { giveOrSay } from '../giveOrSay';
import { post } from '../letters';
import { everybody } from '../rankings';
import { ClimbAlone } from './alone';
import { tellIds, tellRecord, tellTower } from './tellTower';
import { ClimbTogether, hasVisit } from './together';

const LISTED = 50;
const SECOND = 1000;
/** Townspeople have climbed a floor for so many of their levels. */
const LEVELS = 6;

/** Who waits for a team at the foot of the tower, and how often one of them calls for others. */
const CLIMBERS = ['登云客', '摘星', '踏虚', '问天'];
const CALLING_MS = 240_000;
const WORLD_CHANNEL = 2;

/** The sky tower: floors for one and for a team, who has climbed highest, and what that is paid. */
export const skyTower: Feature = {
  fields: () => ({ sky: { floor: 1, seconds: 0, buffs: [], teamFloor: 1, claimed: [] } }),
  daily: () => ({ skyToday: { visits: 0, isPaid: false } }),

  start(game) {
    const alone = new ClimbAlone(game);
    const together = new ClimbTogether(game);
    const on = (command: keyof typeof TowerCommand, handler: Handler) =>
      game.on(towerCommand(TowerCommand[command]) as Commands, handler);
    const tellAll = (client: Client) =>
      tellRecord(client, alone.attemptOf(client) ?? together.attemptOf(client));

    const ranking = () => {
      const players = new Set(game.roles.all);
      const placeOf = (one: Role) =>
        players.has(one)
          ? { num: one.sky.floor - 1, num2: one.sky.seconds }
          : { num: Math.floor(one.level / LEVELS), num2: 20 + (one.id % 40) };
      return everybody(game)
        .map((one) => ({ id: one.id, job: one.job, playername: one.name, ...placeOf(one) }))
        .filter(({ num }) => num > 0)
        .sort((one, other) => other.num - one.num || one.num2 - other.num2)
        .slice(0, LISTED)
        .map((place, i) => ({ ...place, rank: i + 1 }));
    };
    /** The day before is paid by letter, as soon as the player is there. */
    const payRank = ({ role }: Client): void => {
      if (!role || role.skyToday.isPaid) return;
      role.skyToday.isPaid = true;
      const rank = ranking().find(({ id }) => id === role.id)?.rank;
      if (!rank) return;
      const items = paidFor(rank).map(([item, count]): [number, number] => [item, count]);
      const body = `您在通天塔排行中位列第${rank}名，特奉上今日奖励。`;
      post(game, role, { from: '登天使者', title: '通天塔排行奖励', body, items });
    };
    for (const moment of ['login', 'newDay'] as const) game.when(moment, payRank);

    const letIn = (client: Client, role: Role, party: number): number => {
      if (party === Party.alone) return alone.enter(client, role);
      if (role.sceneid !== GATHERING) return TowerRefusal.elsewhere;
      return hasVisit(role) ? TowerRefusal.none : TowerRefusal.used;
    };
    on('enter', (client, payload) => {
      const result = client.role ? letIn(client, client.role, payload.readInt32()) : TowerRefusal.elsewhere;
      tellTower(client, 'enter', (bytes) => bytes.writeUint8(result));
    });
    on('ranks', (client) =>
      tellTower(client, 'ranks', (bytes) =>
        bytes.writeUTFString(JSON.stringify({ list: ranking(), type: 0 })),
      ),
    );
    on('leave', (client) => {
      if (!alone.leave(client)) together.leave(client);
    });
    on('choose', (client, payload) => {
      if (client.role) alone.choose(client, client.role, payload.readInt32());
    });
    on('record', tellAll);
    on('buffs', (client) => tellIds(client, 'buffs', client.role?.sky.buffs ?? []));
    on('claim', (client, payload) => {
      const floor = payload.readInt32();
      const reward = phaseRewardOf(floor);
      const { sky } = client.role ?? {};
      const claim = (): number => {
        if (!sky || reward.length === 0) return TowerRefusal.missing;
        if (floor >= sky.teamFloor) return TowerRefusal.tooLow;
        if (sky.claimed.includes(floor)) return TowerRefusal.used;
        if (!giveOrSay(client, reward)) return TowerRefusal.full;
        sky.claimed.push(floor);
        return TowerRefusal.none;
      };
      tellTower(client, 'claim', (bytes) => bytes.writeUint8(claim()));
    });

    const climbers = CLIMBERS.map((name, i) => {
      const place = { x: 21 + i * 3, y: 36 };
      const strength = { level: 30 + i * 5, hp: 1600 + i * 200 };
      return game.world.add({
        ...townsman(i + 9, place),
        ...strength,
        name,
        scene: GATHERING,
        mount: 0,
        mind: 'stay',
      });
    });
    let calls = 0;
    game.every(CALLING_MS, () => {
      const { id, name } = climbers[calls++ % climbers.length];
      game.tellAll(Commands.C1768, (bytes) => {
        bytes.writeInt32(WORLD_CHANNEL).writeInt32(id).writeUTFString(name);
        bytes.writeInt32(0).writeInt32(0).writeInt32(TOWER_TEAM);
      });
    });

    game.every(SECOND, () => {
      for (const { id } of [...game.players()]) {
        const client = game.clientOf(id);
        if (client) alone.check(client);
      }
      together.check();
    });
    game.gmCommand(
      'climb_FLOOR_[TEAM]',
      'goes up to a floor of the sky tower, and to one of its team, with a new visit',
      ({ client, role }, floor, team = 1) => {
        role.sky.floor = Math.min(Math.max(floor, 1), TOP_ALONE + 1);
        role.sky.teamFloor = Math.min(Math.max(team, 1), TOP_TOGETHER + 1);
        role.skyToday.visits = 0;
        tellAll(client);
      },
    );
  },
};
