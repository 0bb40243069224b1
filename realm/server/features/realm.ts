import { Commands } from '../../../src/net/Commands';
import { EXPERIENCE, SUMMIT, TOP, towerFloors } from '../../content/features/realm';
import type { Amount } from '../../content/tables/rows';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { recordOf } from '../base/roles';
import { monster } from '../base/things';
import type { LeaveReason, Visit } from '../world/Copies';
import type { Feature } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';
import { everybody } from './rankings';

declare module '../base/records' {
  interface Role {
    /** The floor that comes next, stages whose reward was taken, and since when income gathers. */
    tower: { floor: number; flag: number[]; since: number };
  }
}

const CODES: Record<LeaveReason, number> = { left: 0, died: 4, timeUp: 3, disconnected: 0 };
const PLACE = { x: 25, y: 32, reach: 3 };
/** Seconds until whoever doesn't go on from a cleared floor is sent home. */
const PATIENCE = 140;
const [MINUTE, DAY] = [60, 86_400];
const LISTED = 50;
const HANGS_FROM = 10;

const clearedOf = ({ tower }: Role) => towerFloors[Math.min(tower.floor - 1, TOP)];

/** Seconds of income; a date that the clock hasn't reached counts from now on. */
function gathered({ tower }: Role): number {
  tower.since = Math.min(tower.since, unixTime());
  return Math.min(unixTime() - tower.since, DAY - 1);
}

function incomeOf(role: Role): Amount[] {
  const { floor, gold, exp } = clearedOf(role);
  const minutes = Math.floor(gathered(role) / MINUTE);
  if (floor < HANGS_FROM || minutes === 0) return [];
  let rest = minutes * exp;
  const things = EXPERIENCE.map(([item, worth]): Amount => {
    const count = Math.floor(rest / worth);
    rest %= worth;
    return [item, count];
  });
  return [[1_019_000, minutes * gold], ...things.filter(([, count]) => count > 0)];
}

/** The secret realm: one lord on every floor, and an income for who has climbed high. */
export const realm: Feature = {
  fields: () => ({ tower: { floor: 1, flag: [], since: unixTime() } }),

  start(game) {
    const tellFloors = (client: Client, { tower: { floor, flag } }: Role) =>
      client.sendJson(Commands.C2286, { floor, flag });
    const tellIncome = (client: Client, role: Role) =>
      client.send(Commands.C2287, (bytes) => bytes.writeInt32(gathered(role)));
    const tellStage = (client: Client, floor: number, visit: Visit) =>
      client.send(Commands.C2282, (bytes) =>
        bytes.writeInt32(floor).writeInt32(visit.endsAt).writeInt32(visit.monsters.length),
      );

    const summit = game.copy({
      scene: SUMMIT,
      onKill(client, visit) {
        if (client.role && visit.monsters.length === 0) clear(client, client.role, visit);
      },
      onLeave: (client, _visit, how) => client.send(Commands.C2281, (bytes) => bytes.writeUint8(CODES[how])),
    });
    const begin = (client: Client, { tower }: Role, visit: Visit) => {
      const { lord, time } = towerFloors[tower.floor];
      visit.add(monster(lord, SUMMIT, PLACE));
      visit.endsAt = unixTime() + time;
      tellStage(client, tower.floor, visit);
    };
    const clear = (client: Client, { tower }: Role, visit: Visit) => {
      const { floor, reward } = towerFloors[tower.floor];
      visit.endsAt = unixTime() + PATIENCE;
      tellStage(client, floor, visit);
      tower.floor++;
      if (floor === HANGS_FROM) tower.since = unixTime();
      giveOrPost(game, client, reward);
      client.send(Commands.C2288, (bytes) => {
        bytes.writeInt32(tower.floor).writeInt32(reward.length);
        for (const [item, count] of reward) bytes.writeInt32(item).writeInt32(count);
      });
    };

    game.on(Commands.C2280, (client) => {
      const { role } = client;
      if (!role || role.hp <= 0 || role.tower.floor > TOP || summit.visitOf(client)) return;
      client.send(Commands.C2280, (bytes) => bytes.writeInt32(0));
      const visit = summit.enter(client);
      if (visit) begin(client, role, visit);
    });
    game.on(Commands.C2281, (client) => summit.leave(client));
    game.on(Commands.C2288, (client) => {
      const { role } = client;
      const visit = summit.visitOf(client);
      if (role && role.hp > 0 && visit?.monsters.length === 0 && role.tower.floor <= TOP)
        begin(client, role, visit);
    });
    game.on(Commands.C2284, (client, payload) => {
      const { role } = client;
      const { floor, stageReward = [] } = towerFloors[payload.readInt32()] ?? {};
      if (!role || floor === undefined || floor >= role.tower.floor || role.tower.flag.includes(floor))
        return;
      if (stageReward.length > 0 && giveOrSay(client, stageReward)) role.tower.flag.push(floor);
    });
    game.on(Commands.C2285, (client) => {
      const { role } = client;
      if (!role) return;
      if (giveOrSay(client, incomeOf(role))) role.tower.since = unixTime();
      tellIncome(client, role);
    });
    game.on(Commands.C2286, (client) => client.role && tellFloors(client, client.role));
    game.on(Commands.C2287, (client) => client.role && tellIncome(client, client.role));
    game.on(Commands.C2283, (client) => {
      const players = new Set(game.roles.all);
      const list = everybody(game)
        .map((one) => ({ one, num: players.has(one) ? one.tower.floor - 1 : Math.floor(one.level / 5) }))
        .filter(({ num }) => num > 0)
        .sort((a, b) => b.num - a.num)
        .slice(0, LISTED)
        .map(({ one, num }, i) => ({
          ...{ id: one.id, num, rank: i + 1 },
          ...{ playername: one.name, guild: recordOf(one).faction },
        }));
      client.sendJson(Commands.C2283, { list });
    });
    game.gmCommand(
      'tower_FLOOR_[HOURS]',
      'goes up to a floor of the secret realm, with income for some hours',
      (master, floor, hours = 0) => {
        const { client, role } = master;
        role.tower = {
          floor: Math.min(Math.max(floor, 1), TOP + 1),
          flag: [],
          since: unixTime() - hours * 3600,
        };
        tellFloors(client, role);
        tellIncome(client, role);
      },
    );
  },
};
