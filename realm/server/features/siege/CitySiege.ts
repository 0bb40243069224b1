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
import type { Amount } from '../../../content/tables/rows';
import { arrivals, TOWN } from '../../../content/tables/world';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import { PkMode } from '../../base/pkModes';
import type { Appearance, RealmData, Role } from '../../base/records';
import { figureOf } from '../../base/roles';
import { Kind, type Thing } from '../../base/things';
import type { Game } from '../../world/Game';
import type { Timetable } from '../../world/Timetable';
import { award } from '../giveOrPost';
import { giveOrSay } from '../giveOrSay';
import { post } from '../letters';
import { Army, type GuildSign, TOWN_GUILDS } from './Army';

declare module '../../base/records' {
  interface Role {
    siege: {
      /** The player's score in the present siege, or in the last one. */
      score: number;
      /** A bit for each reward that the player has claimed: see `bitOf`. */
      taken: number;
      /** 1 after the player has read the introduction. */
      isOpen: number;
    };
  }
  interface RealmData {
    /** The guild that holds the city, and the second since which it does. */
    city: { holder: GuildSign; since: number };
  }
}

/** Points for every two seconds in the siege, for a dead soldier, and for a broken gate. */
const SCORES = { stay: 2, kill: 20, gate: 60 };
/** The bit of a reward in `taken`. */
const bitOf = (reward: number) => 1 << (reward - 1);
/** The reward of a player's first siege, which he can claim only once. */
const FIRST_GIFT = bitOf(19);
/** Number of lords whose figures stand in the siege window. */
const SHOWN_LORDS = 3;
const DAY = 86_400;

/** Whether a player is on one of the two maps of the siege. */
export const isInSiege = ({ sceneid }: Role) => sceneid === CITY || sceneid === PALACE;

/** Moves a player to the town. */
export function sendToTown(game: Game, client: Client): void {
  const { x, y } = arrivals[TOWN];
  game.world.transfer(client, TOWN, x, y);
}

/** The fight of the guilds for the city. */
export class CitySiege {
  readonly timetable: Timetable;
  private readonly city: RealmData['city'];
  private readonly army: Army;
  /** Players on the maps of the siege, also between two sieges. */
  private readonly inside = new Set<Client>();

  constructor(
    readonly game: Game,
    /** Runs after each siege. */
    private readonly afterSiege: () => void,
  ) {
    game.realmData.city ??= { holder: TOWN_GUILDS[2], since: unixTime() };
    this.city = game.realmData.city;
    this.army = new Army(game);
    this.timetable = game.schedule('siege', {
      ...SIEGE,
      begin: () => this.begin(),
      end: () => this.end(),
    });
    // Players can't attack the gates while their own guild holds the city.
    game.combat.mayHurt = ({ guild }, target) =>
      guild?.id !== this.city.holder.id || !this.army.isGate(target);
  }

  /** The guild that holds the city, with its present name. */
  get holder(): GuildSign {
    const { id, name } = this.city.holder;
    const member = this.players.find(({ guild }) => guild?.id === id);
    return { id, name: member?.guild?.name ?? name };
  }

  /** Records for the ranking, the highest score first. */
  listRanking(): object[] {
    return this.winners.map(({ id, name, siege }, i) => ({
      id,
      rank: i + 1,
      playername: name,
      num: siege.score,
    }));
  }

  /** Tells a player who holds the city, and when the siege is held. */
  tellInfo(client: Client): void {
    const { holder, lords } = this;
    const { isOpen, changesAt } = this.timetable;
    const beginsAt = isOpen ? changesAt - SIEGE.lasts : changesAt;
    client.send(Commands.C1928, (bytes) => {
      bytes.writeUint32(beginsAt).writeUint16(Math.floor((unixTime() - this.city.since) / DAY));
      bytes.writeUint32(holder.id).writeUTFString(holder.name).writeUint16(lords.length);
      for (const [rank, { id: jid, clothtid: clothid = 0, ...lord }] of lords.entries()) {
        writeFields(bytes, HOLDER, {
          jid,
          clothid,
          rank,
          name: lord.name,
          sex: lord.sex ?? 1,
          job: lord.job ?? 1,
          swordid: lord.swordid ?? 0,
          shieldid: lord.shieldid ?? 0,
          dragonid: 0,
          hatid: 0,
        });
      }
      bytes.writeUint32(isOpen ? 1 : 0);
    });
  }

  /** Gives a player the reward for a score, if he has reached it and not claimed it yet. */
  claimReward(client: Client, index: number): void {
    const reward = rewardOf(index);
    const siege = client.role?.siege;
    if (!reward?.isPersonal || !siege) return;
    const isClaimed = (siege.taken & bitOf(index)) !== 0;
    if (!isClaimed && siege.score >= reward.score && giveOrSay(client, reward.items))
      siege.taken |= bitOf(index);
    client.send(Commands.C1930, (bytes) => bytes.writeUint32(siege.taken));
  }

  /**
   * A player has entered a map. On the maps of the siege he fights other guilds; the soldiers are there only while players
   * are.
   */
  onEnterMap(client: Client): void {
    const { role } = client;
    if (!role) return;
    const isInside = isInSiege(role);
    if (isInside === this.inside.has(client)) return;
    if (isInside) this.inside.add(client);
    else this.inside.delete(client);
    if (isInside) client.imposePkMode(PkMode.Guild);
    else client.restorePkMode(PkMode.Guild);
    if (isInside && this.timetable.isOpen && !this.army.isThere) this.army.muster(this.holder);
  }

  onLogout(client: Client): void {
    this.inside.delete(client);
  }

  /** Gives points to the player who has killed a soldier or broken a gate. */
  onHurt(target: Thing, damage: number, attackerId: number): void {
    if (target.hp > damage) return;
    if (this.army.isGate(target)) {
      this.addScore(attackerId, SCORES.gate);
    } else if (this.army.isSoldier(target)) {
      this.addScore(attackerId, SCORES.kill);
      this.army.onSoldierDeath(target);
    }
  }

  /** Runs every two seconds. */
  update(): void {
    const { fighters, army } = this;
    if (fighters.length === 0) {
      if (army.isThere) army.disband();
      return;
    }
    if (!this.timetable.isOpen) return;
    for (const client of fighters) {
      this.tellGates(client);
      this.addScore(client.role?.id ?? 0, SCORES.stay);
    }
    this.checkPalace();
  }

  /** The players on the maps of the siege. */
  private get fighters(): Client[] {
    return [...this.inside].filter(({ role }) => role && isInSiege(role));
  }

  /** The roles of all players, also of those who are offline. */
  private get players(): Role[] {
    return [...new Set([...this.game.roles.all, ...this.game.players()])];
  }

  /** The players with a score, the highest first. */
  private get winners(): Role[] {
    return this.players
      .filter(({ siege }) => siege.score > 0)
      .sort((one, other) => other.siege.score - one.siege.score);
  }

  /** The members of the highest levels in the guild that holds the city. */
  private get lords(): Appearance[] {
    const { holder } = this;
    const players = this.players.filter(({ guild }) => guild?.id === holder.id);
    const memberNames = players[0]?.guild?.members.map(({ name }) => name) ?? [];
    const townspeople = [...this.game.world.things.values()].filter(
      ({ kind, scene, guildid, name }) =>
        kind === Kind.Player && scene === TOWN && (guildid === holder.id || memberNames.includes(name)),
    );
    return [...players.map(figureOf), ...townspeople]
      .sort((one, other) => other.level - one.level)
      .slice(0, SHOWN_LORDS);
  }

  private addScore(id: number, gained: number): void {
    const client = this.game.clientOf(id);
    if (!client?.role || !this.timetable.isOpen) return;
    const { siege } = client.role;
    siege.score += gained;
    client.send(Commands.C1929, (bytes) => bytes.writeUint32(siege.score));
  }

  private tellGates(client: Client): void {
    client.send(Commands.C1932, (bytes) => {
      bytes.writeInt32(gates.length);
      for (const { entry } of gates)
        bytes.writeInt32(entry).writeInt32(Math.max(this.army.gates.get(entry)?.hp ?? 0, 0));
    });
  }

  private tellInfoToAll(): void {
    for (const { id } of this.game.players()) {
      const client = this.game.clientOf(id);
      if (client) this.tellInfo(client);
    }
  }

  private begin(): void {
    for (const role of this.game.roles.all) this.resetScore(role);
    for (const { id, siege } of this.game.players()) {
      const client = this.game.clientOf(id);
      client?.send(Commands.C1929, (bytes) => bytes.writeUint32(siege.score));
      client?.send(Commands.C1930, (bytes) => bytes.writeUint32(siege.taken));
    }
    if (this.fighters.length > 0) this.army.muster(this.holder);
    this.tellInfoToAll();
  }

  /** Resets what a player has from the last siege. Rewards that he hasn't claimed come in letters. */
  private resetScore(role: Role): void {
    const { siege } = role;
    for (const { index, score, items } of scoreRewards) {
      if (siege.score >= score && !(siege.taken & bitOf(index))) this.sendReward(role, '积分奖励', items);
    }
    siege.score = 0;
    siege.taken &= FIRST_GIFT;
  }

  private end(): void {
    this.army.disband();
    const { events } = this.game.world;
    events.emit('auction', spoils.world, 0, this.holder.id);
    events.emit('auction', spoils.guild, 'city', this.holder.id);
    this.rewardFighters();
    // The result comes first: after the news that the siege is over, the client opens the reminders that have waited.
    for (const client of this.fighters) client.send(Commands.C1933);
    this.tellInfoToAll();
    for (const client of this.fighters) sendToTown(this.game, client);
    this.afterSiege();
  }

  private rewardFighters(): void {
    for (const role of this.game.roles.all) {
      if (role.siege.score === 0) continue;
      this.sendReward(role, '参与奖励', fighterReward);
      if (role.guild?.id === this.holder.id) this.sendReward(role, '占城公会奖励', holderReward);
    }
    for (const [i, winner] of this.winners.slice(0, rankRewards.length).entries())
      award(this.game, winner, rankRewards[i]);
  }

  private sendReward(role: Role, title: string, things: readonly Amount[]): void {
    const items = things.map(([item, count]): [number, number] => [item, count]);
    post(this.game, role, { from: '攻城使', title, body: '攻城战已经结束，这是您应得的奖励。', items });
  }

  /** Gives the city to a player's guild if nobody else is alive in the palace. */
  private checkPalace(): void {
    const guilds = this.fighters.flatMap(({ role }) => {
      const isFighting = role && role.sceneid === PALACE && role.hp > 0;
      return isFighting && role.guild ? [role.guild] : [];
    });
    const guildIds = new Set([...this.army.guildsInPalace(), ...guilds.map(({ id }) => id)]);
    const [winner] = guilds;
    if (!winner || guildIds.size !== 1 || winner.id === this.holder.id) return;
    this.city.holder = { id: winner.id, name: winner.name };
    this.city.since = unixTime();
    this.tellInfoToAll();
  }
}
