import { HOLDER } from '../../../../src/model/war/siege';
import { Commands } from '../../../../src/net/Commands';
import { writeFields } from '../../../../src/net/fields';
import {
  CITY,
  fighterReward,
  gates,
  holderReward,
  PALACE,
  rankRewards,
  rewardOf,
  SIEGE,
  scoreRewards,
  spoils,
} from '../../../content/features/siege';
import { INGOTS } from '../../../content/tables/money';
import type { Amount } from '../../../content/tables/rows';
import { arrivals, TOWN } from '../../../content/tables/world';
import { give } from '../../base/bag';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import { PkMode } from '../../base/pkModes';
import type { Appearance, RealmData, Role } from '../../base/records';
import { figureOf } from '../../base/roles';
import { say } from '../../base/say';
import { Kind } from '../../base/things';
import type { Feature, Game } from '../../world/Game';
import { award } from '../giveOrPost';
import { giveOrSay } from '../giveOrSay';
import { post } from '../letters';
import { addRanking } from '../rankings';
import { Army, type GuildSign, TOWN_GUILDS } from './Army';

declare module '../../base/records' {
  interface Role {
    /** The score of this siege, a bit for each reward that was taken, and whether the first notice was read. */
    siege: { score: number; taken: number; isOpen: number };
  }
  interface RealmData {
    /** Who holds the city, and since which second. */
    city: { holder: GuildSign; since: number };
  }
}

const SIEGE_RANKING = 14;
const SCORES = { stay: 2, kill: 20, gate: 60 };
const BAGS = 20;
const [RED_BAGS, BAG_COUNT, BAG_TOTALS, RAIN, RAIN_NEWS] = [48, 3, 4, 18, 3];
const bitOf = (reward: number) => 1 << (reward - 1);
/** The gift of the first siege stays taken. */
const FIRST_GIFT = 1 << 18;

const DAY = 86_400;
/** Seconds from the end of a siege until red bags fall; meanwhile they are announced. */
const RAIN_DELAY = 60;

const isOnMap = ({ sceneid }: Role) => sceneid === CITY || sceneid === PALACE;

/** The fight for the city, and who holds it. */
class War {
  private readonly city: RealmData['city'];
  readonly army: Army;
  readonly round;
  readonly bags = { left: 0, takers: new Map<number, number>() };
  private readonly inside = new Set<Client>();

  constructor(readonly game: Game) {
    game.realmData.city ??= { holder: TOWN_GUILDS[2], since: unixTime() };
    this.city = game.realmData.city;
    this.army = new Army(game);
    this.round = game.schedule('siege', { ...SIEGE, begin: () => this.begin(), end: () => this.end() });
    game.every(2000, () => this.check());
    game.when('enterMap', (client) => this.onEnter(client));
    game.when('logout', (client) => void this.inside.delete(client));
    game.when('beforeLogin', (role) => {
      if (isOnMap(role)) Object.assign(role, { sceneid: TOWN, ...arrivals[TOWN] });
    });
    game.when('hurt', (target, lost, by) => {
      if (target.hp > lost) return;
      const isGate = [...this.army.gates.values()].includes(target);
      if (isGate) this.score(by, SCORES.gate);
      else if (this.army.has(target)) {
        this.score(by, SCORES.kill);
        this.army.bury(target);
      }
    });
  }

  /** Under the name that the guild bears now. */
  get holder(): GuildSign {
    const { id, name } = this.city.holder;
    return { id, name: this.players.find(({ guild }) => guild?.id === id)?.guild?.name ?? name };
  }

  get fighters(): Client[] {
    return [...this.inside].filter(({ role }) => role && isOnMap(role));
  }

  /** All players, also those who are away. */
  private get players(): Role[] {
    return [...new Set([...this.game.roles.all, ...this.game.players()])];
  }

  /** The best of the guild that holds the city, players and people of the town. */
  private get lords(): Appearance[] {
    const { holder, game } = this;
    const players = this.players.filter(({ guild }) => guild?.id === holder.id);
    const members = players[0]?.guild?.members.map(({ name }) => name) ?? [];
    const people = [...game.world.things.values()].filter(
      ({ kind, scene, guildid, name }) =>
        kind === Kind.Player && scene === TOWN && (guildid === holder.id || members.includes(name)),
    );
    return [...players.map(figureOf), ...people].sort((one, other) => other.level - one.level).slice(0, 3);
  }

  tellInfo(client: Client): void {
    const { holder, round, lords: people } = this;
    const start = round.isOpen ? round.changesAt - SIEGE.lasts : round.changesAt;
    client.send(Commands.C1928, (bytes) => {
      bytes.writeUint32(start).writeUint16(Math.floor((unixTime() - this.city.since) / DAY));
      bytes.writeUint32(holder.id).writeUTFString(holder.name).writeUint16(people.length);
      for (const [rank, { id: jid, clothtid: clothid = 0, ...one }] of people.entries())
        writeFields(bytes, HOLDER, {
          ...{ jid, clothid, rank, name: one.name, sex: one.sex ?? 1, job: one.job ?? 1 },
          ...{ swordid: one.swordid ?? 0, shieldid: one.shieldid ?? 0, dragonid: 0, hatid: 0 },
        });
      bytes.writeUint32(round.isOpen ? 1 : 0);
    });
  }

  tellAll(): void {
    for (const { id } of this.game.players()) {
      const client = this.game.clientOf(id);
      if (client) this.tellInfo(client);
    }
  }

  score(id: number, gained: number): void {
    const client = this.game.clientOf(id);
    if (!client?.role || !this.round.isOpen) return;
    client.role.siege.score += gained;
    const { score } = client.role.siege;
    client.send(Commands.C1929, (bytes) => bytes.writeUint32(score));
  }

  /** Players by their score. */
  get best(): Role[] {
    return this.players
      .filter(({ siege }) => siege.score > 0)
      .sort((one, other) => other.siege.score - one.siege.score);
  }

  ranking(): object[] {
    return this.best.map(({ id, name, siege }, i) => ({
      ...{ id, rank: i + 1, playername: name, num: siege.score },
    }));
  }

  private reward(role: Role, title: string, things: readonly Amount[]): void {
    const items = things.map(([item, count]): [number, number] => [item, count]);
    post(this.game, role, { from: '攻城使', title, body: '攻城战已经结束，这是您应得的奖励。', items });
  }

  private begin(): void {
    for (const role of this.game.roles.all) {
      const { siege } = role;
      for (const { index, score, items } of scoreRewards)
        if (siege.score >= score && !(siege.taken & bitOf(index))) this.reward(role, '积分奖励', items);
      Object.assign(siege, { score: 0, taken: siege.taken & FIRST_GIFT });
    }
    for (const { id, siege } of this.game.players()) {
      const client = this.game.clientOf(id);
      client?.send(Commands.C1929, (bytes) => bytes.writeUint32(siege.score));
      client?.send(Commands.C1930, (bytes) => bytes.writeUint32(siege.taken));
    }
    if (this.fighters.length > 0) this.army.muster(this.holder);
    this.tellAll();
  }

  private end(): void {
    this.army.disband();
    this.game.world.events.emit('auction', spoils.world, 0, this.holder.id);
    this.game.world.events.emit('auction', spoils.guild, 'city', this.holder.id);
    for (const role of this.game.roles.all.filter(({ siege }) => siege.score > 0)) {
      this.reward(role, '参与奖励', fighterReward);
      if (role.guild?.id === this.holder.id) this.reward(role, '占城公会奖励', holderReward);
    }
    for (const [i, winner] of this.best.slice(0, rankRewards.length).entries())
      award(this.game, winner, rankRewards[i]);
    this.bags.left = BAGS;
    this.bags.takers.clear();
    this.tellAll();
    for (const client of this.fighters) {
      client.send(Commands.C1933);
      const { x, y } = arrivals[TOWN];
      this.game.world.transfer(client, TOWN, x, y);
    }
    const rainStart = unixTime() + RAIN_DELAY;
    for (const { id } of this.game.players())
      this.game.clientOf(id)?.sendSigned(RAIN, RAIN_NEWS, { time: rainStart });
  }

  /** Who comes to the map fights guilds there, and whom he meets depends on when he comes. */
  private onEnter(client: Client): void {
    const { role } = client;
    if (!role) return;
    const isHere = isOnMap(role);
    if (isHere === this.inside.has(client)) return;
    if (isHere) this.inside.add(client);
    else this.inside.delete(client);
    client.setPkMode(isHere ? PkMode.Guild : PkMode.Peace);
    if (isHere && this.round.isOpen && !this.army.isThere) this.army.muster(this.holder);
  }

  private check(): void {
    const { fighters, army } = this;
    if (fighters.length === 0) {
      if (army.isThere) army.disband();
      return;
    }
    if (!this.round.isOpen) return;
    for (const client of fighters) {
      client.send(Commands.C1932, (bytes) => {
        bytes.writeInt32(gates.length);
        for (const { entry } of gates)
          bytes.writeInt32(entry).writeInt32(Math.max(army.gates.get(entry)?.hp ?? 0, 0));
      });
      this.score(client.role?.id ?? 0, SCORES.stay);
    }
    this.crown();
  }

  /** The city is whose people stand in the palace alone. */
  private crown(): void {
    const players = this.fighters.flatMap(({ role }) =>
      role && role.sceneid === PALACE && role.hp > 0 && role.guild ? [role.guild] : [],
    );
    const present = new Set([...this.army.guildsInPalace(), ...players.map(({ id }) => id)]);
    const [winner] = players;
    if (!winner || present.size !== 1 || winner.id === this.holder.id) return;
    Object.assign(this.city, { holder: { id: winner.id, name: winner.name }, since: unixTime() });
    this.tellAll();
  }
}

/** Guilds fight for the city every quarter of an hour. */
export const siege: Feature = {
  fields: () => ({ siege: { score: 0, taken: 0, isOpen: 0 } }),

  start(game) {
    const war = new War(game);
    game.on(Commands.C1307, (client) => {
      const { score, taken, isOpen } = client.role?.siege ?? { score: 0, taken: 0, isOpen: 0 };
      client.send(Commands.C1307, (bytes) => bytes.writeUint32(score).writeUint32(taken).writeUint32(isOpen));
    });
    game.on(Commands.C1928, (client) => war.tellInfo(client));
    game.on(Commands.C1931, ({ role }) => {
      if (role) role.siege.isOpen = 1;
    });
    game.on(Commands.C1930, (client, payload) => {
      const index = payload.readUint32();
      const [reward, state] = [rewardOf(index), client.role?.siege];
      if (!reward?.isPersonal || !state) return;
      const bit = bitOf(index);
      if (!(state.taken & bit) && state.score >= reward.score && giveOrSay(client, reward.items))
        state.taken |= bit;
      client.send(Commands.C1930, (bytes) => bytes.writeUint32(state.taken));
    });
    addRanking(game, SIEGE_RANKING, () => war.ranking());
    game.answerSigned(147, 2, (client) => {
      if (client.role && isOnMap(client.role))
        game.world.transfer(client, TOWN, arrivals[TOWN].x, arrivals[TOWN].y);
    });

    // Red bags for those who hold the city
    const mayTake = ({ id, guild }: Role) =>
      war.bags.left > 0 && guild?.id === war.holder.id && !war.bags.takers.has(id);
    game.answerSigned(RED_BAGS, BAG_COUNT, (_client, role) => `${mayTake(role) ? war.bags.left : 0}`);
    game.answerSigned(RED_BAGS, BAG_TOTALS, (_client, role) => ({
      money_value: war.bags.takers.get(role.id) ?? 0,
      residue_num: war.bags.left,
    }));
    const record = (name: string, money: number) => ({ name, type: money > 40 ? 2 : 1, money });
    game.on(Commands.C2453, (client) => {
      const all = [...war.bags.takers].map(([id, money]) =>
        record(game.roles.all.find((one) => one.id === id)?.name ?? '', money),
      );
      client.send(Commands.C2452, (bytes) => {
        bytes.writeUint16(all.length);
        for (const one of all) writeFields(bytes, 'str:name u32:type u32:money', one);
      });
    });
    game.on(Commands.C2450, (client) => {
      const { role } = client;
      if (!role) return;
      if (!mayTake(role)) {
        say(client, war.bags.takers.has(role.id) ? '您已经领取过红包' : '暂时没有可领取的红包');
        client.sendSigned(RED_BAGS, BAG_COUNT, '0');
        return;
      }
      const money = 10 + Math.floor(Math.random() * 50);
      war.bags.left--;
      war.bags.takers.set(role.id, money);
      give(client, INGOTS, money);
      client.send(Commands.C2451, (bytes) =>
        writeFields(bytes, 'str:name u32:type u32:money', record(role.name, money)),
      );
      client.sendSigned(RED_BAGS, BAG_TOTALS, { money_value: money, residue_num: war.bags.left });
      client.sendSigned(RED_BAGS, BAG_COUNT, '0');
    });
  },
};
