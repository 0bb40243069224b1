import {
  DigMineRobType,
  MINE,
  type Mine,
  ROB_LOG,
  ROB_RESULT,
  type RobLog,
} from '../../../src/features/activity/mines/records';
import { Commands } from '../../../src/net/Commands';
import { writeFields } from '../../../src/net/fields';
import { MOST_DIGS, MOST_ROBS, pickaxes } from '../../content/features/mines';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { recordOf } from '../base/roles';
import { Kind } from '../base/things';
import type { Feature, Game } from '../world/Game';
import { fight } from './duels';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** The own dig, until its reward is taken. */
    mine: Mine | null;
    robLog: RobLog[];
    digs: number;
    robs: number;
  }
}

const DIG_SECONDS = 60;
/** Every other dig is robbed that long before its end. */
const ROBBED_BEFORE = 30;
/** People of the realm who dig at a time. */
const DIGGERS = 12;
const SHOWN = 6;
const [ROB, BACK] = [1, 2];

const oneOf = <T>(all: readonly T[]): T => all[Math.floor(Math.random() * all.length)];

let lastId = 0;

function dig(role: Role, type: number, seconds: number): Mine {
  const { id, name, sex, job } = role;
  const { power, faction } = recordOf(role);
  const about = { name, sex, job, power: Number(power), guildName: `${faction ?? ''}` };
  const mineId = (unixTime() % 1_000_000) * 1000 + (++lastId % 1000);
  return {
    ...{ playerId: id, mineId, type, digEndTime: unixTime() + seconds, ...about },
    ...{ robId: 0, robName: '', robTime: 0, robBackTime: 0 },
  };
}

/** The mines of the realm. */
class Mines {
  /** Digs of its people. */
  private theirs: Mine[] = [];

  constructor(private readonly game: Game) {}

  tell(client: Client): void {
    const { role } = client;
    if (!role) return;
    const list = [...(role.mine ? [role.mine] : []), ...this.seenBy(role)];
    client.send(Commands.C2713, (bytes) => {
      bytes.writeInt32(list.length);
      for (const mine of list) writeFields(bytes, MINE, mine);
      bytes.writeInt32(role.digs).writeInt32(role.robs);
    });
  }

  begin(client: Client, role: Role, type: number): number {
    const pickaxe = pickaxes[type - 1];
    if (!pickaxe || role.mine) return 1;
    if (role.digs >= MOST_DIGS) return 4;
    if (!pay(client, [pickaxe.cost])) return 1;
    role.digs++;
    role.mine = dig(role, type, DIG_SECONDS);
    return 0;
  }

  /** Somebody of the realm robs the dig of a player. */
  visit(client: Client): void {
    const mine = client.role?.mine;
    const robber = this.game.world.computerPlayerAsRole(oneOf(this.people()) ?? 0);
    if (!client.role || !mine || mine.robTime || !robber) return;
    Object.assign(mine, { robId: robber.id, robName: robber.name, robTime: unixTime() });
    write(client.role, mine, robber.name, DigMineRobType.Lost);
    this.tell(client);
  }

  visitAll(): void {
    for (const role of this.game.players()) {
      const client = this.game.clientOf(role.id);
      const left = (role.mine?.digEndTime ?? 0) - unixTime();
      if (client && role.digs % 2 === 1 && left > 0 && left <= ROBBED_BEFORE) this.visit(client);
    }
  }

  rob(client: Client, role: Role, id: number): void {
    const mine = this.find(id);
    if (!mine || mine.robTime || mine.playerId === role.id || role.robs >= MOST_ROBS) {
      client.sendJson(Commands.C2714, null);
      return;
    }
    role.robs++;
    if (!this.fightFor(client, role, mine, ROB, mine.playerId)) return;
    Object.assign(mine, { robId: role.id, robName: role.name, robTime: unixTime() });
    write(role, mine, mine.name, DigMineRobType.Rob);
    const victim = this.game.clientOf(mine.playerId);
    if (victim?.role) write(victim.role, mine, role.name, DigMineRobType.Lost);
    if (victim) this.tell(victim);
  }

  /** What was robbed can be taken back as long as the dig's reward hasn't been. */
  takeBack(client: Client, role: Role, id: number): void {
    const { mine } = role;
    if (mine?.mineId !== id || !mine.robTime || mine.robBackTime) {
      client.sendJson(Commands.C2715, null);
      return;
    }
    if (!this.fightFor(client, role, mine, BACK, mine.robId)) return;
    mine.robBackTime = unixTime();
    write(role, mine, mine.robName, DigMineRobType.RobBack);
    this.tell(client);
  }

  claim(client: Client, role: Role): number {
    const { mine } = role;
    if (!mine || mine.digEndTime > unixTime()) return 1;
    const { reward, loot } = pickaxes[mine.type - 1];
    // Whoever took his own back has been given that already.
    const lost = new Map(mine.robTime ? loot : []);
    if (
      !giveOrSay(
        client,
        reward.map(([item, count]) => [item, count - (lost.get(item) ?? 0)]),
      )
    )
      return 1;
    role.mine = null;
    return 0;
  }

  /** Fights with whoever owns the mine, or has robbed it; the winner takes the loot. */
  private fightFor(client: Client, role: Role, mine: Mine, action: number, otherId: number): boolean {
    const other = this.game.world.computerPlayerAsRole(otherId) ?? this.game.roles.find(otherId);
    const answer = action === ROB ? Commands.C2714 : Commands.C2715;
    if (!other) {
      client.sendJson(answer, null);
      return false;
    }
    const { duel, isWon } = fight(role, other);
    const { name, sex, job } = other;
    const about = { mineId: mine.mineId, type: mine.type, action, name, sex, job, power: duel.power2 };
    client.send(Commands.C2716, (bytes) =>
      writeFields(bytes, ROB_RESULT, { ...about, outcome: isWon ? 1 : 0 }),
    );
    client.sendJson(answer, duel);
    if (isWon) giveOrPost(this.game, client, pickaxes[mine.type - 1].loot);
    return isWon;
  }

  /** Other players who dig, then people of the realm. */
  private seenBy(role: Role): Mine[] {
    const open = ({ digEndTime, robTime }: Mine) => digEndTime > unixTime() && !robTime;
    this.theirs = this.theirs.filter(open);
    const idle = this.people().filter((id) => this.theirs.every(({ playerId }) => playerId !== id));
    while (this.theirs.length < DIGGERS && idle.length > 0) {
      const [id] = idle.splice(Math.floor(Math.random() * idle.length), 1);
      const digger = this.game.world.computerPlayerAsRole(id);
      const type = 1 + Math.floor(Math.random() ** 2 * pickaxes.length);
      if (digger) this.theirs.push(dig(digger, type, 120 + Math.floor(Math.random() * 300)));
    }
    const players = [...this.game.players()].flatMap(({ id, mine }) =>
      mine && id !== role.id ? [mine] : [],
    );
    const others = [...this.theirs].sort(() => Math.random() - 0.5);
    return [...players.filter(open), ...others].slice(0, SHOWN);
  }

  private people(): number[] {
    return [...this.game.world.things.values()]
      .filter(({ kind, isTemporary }) => kind === Kind.Player && !isTemporary)
      .map(({ id }) => id);
  }

  private find(id: number): Mine | undefined {
    const players = [...this.game.players()].flatMap(({ mine }) => mine ?? []);
    return [...players, ...this.theirs].find(({ mineId }) => mineId === id);
  }
}

function write({ robLog }: Role, { mineId, type }: Mine, name: string, optType: number): void {
  robLog.unshift({ time: unixTime(), name, mineId, type, optType });
  robLog.length = Math.min(robLog.length, 30);
}

export const mines: Feature = {
  fields: () => ({ mine: null, robLog: [] }),
  daily: () => ({ digs: 0, robs: 0 }),

  start(game) {
    const all = new Mines(game);
    game.answer(Commands.C2712, (client, role, payload) => all.begin(client, role, payload.readInt32()));
    game.on(Commands.C2713, (client) => all.tell(client));
    game.on(
      Commands.C2714,
      (client, payload) => client.role && all.rob(client, client.role, payload.readInt32()),
    );
    game.on(
      Commands.C2715,
      (client, payload) => client.role && all.takeBack(client, client.role, payload.readInt32()),
    );
    game.answer(Commands.C2717, (client, role) => all.claim(client, role));
    game.on(Commands.C2718, (client) => {
      const log = client.role?.robLog ?? [];
      client.send(Commands.C2718, (bytes) => {
        bytes.writeInt32(log.length);
        for (const entry of log) writeFields(bytes, ROB_LOG, entry);
      });
    });
    game.every(1000, () => all.visitAll());
    game.gmCommand('rob', 'has somebody rob the own mine', ({ client }) => all.visit(client));
    game.gmCommand('dug', 'ends the own dig', ({ client, role }) => {
      if (role.mine) role.mine.digEndTime = unixTime();
      all.tell(client);
    });
  },
};
