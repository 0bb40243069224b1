import { Commands } from '../../../../src/net/Commands';
import { BOSS_FIGHT, BOSS_SCENE, boss, lotsOf } from '../../../content/features/guilds';
import { GOLD, INGOTS } from '../../../content/tables/money';
import { pay } from '../../base/bag';
import type { Client } from '../../base/Client';
import { monster, type Thing } from '../../base/things';
import type { Copy, Visit } from '../../world/Copies';
import type { Game } from '../../world/Game';
import type { Timetable } from '../../world/Timetable';
import { award } from '../giveOrPost';
import type { Guild } from './Guild';
import type { GuildRegister } from './GuildRegister';

declare module '../../base/records' {
  interface Role {
    /** How many blessings the player has bought in this fight, for gold and for ingots. */
    blessings: { gold: number; ingot: number };
  }
}

/** States of the fight, as the client numbers them. */
const State = { running: 1, over: 2 } as const;
/** Time between two attacks of the computer players. */
const ATTACK_EVERY_MS = 5000;
/** Chance that a computer player takes part in an attack on the boss. */
const ATTACK_CHANCE = 0.4;
/** Time for which players can read the result before they are sent home. */
const RESULT_MS = 30_000;
/** Percent of damage that each blessing adds for the whole guild. */
const DAMAGE_BY_BLESSING = 2;
/** Money for the funds of the best three guilds. */
const FUND_PRIZES = [2000, 1000, 500];
/** Kind of auction lots for which everybody may bid. */
const PUBLIC_LOTS = 7;
/** Kinds of auction lots for the best two guilds. */
const GUILD_LOTS = [6, 8];
/** The money with which players pay for each kind of blessing. */
const BLESSING_MONEY: Record<number, 'gold' | 'ingot'> = { 1: 'ingot', 2: 'gold' };

/** Answers to a request to enter. */
const Entry = { done: 0, closed: 1, notInGuild: 2, notPossible: 3 } as const;
/** Answers to a request for a blessing. */
const Blessing = { done: 0, notPossible: 1, noMoney: 2, notInGuild: 3 } as const;

/** Damage to the boss, by the player's name. */
type Damage = Map<string, number>;

/** A guild's place in the ranking. */
interface RankedGuild {
  guild: Guild;
  /** Damage of all members together. */
  sum: number;
  /** The player with the most damage comes first. */
  players: [name: string, damage: number][];
}

/** The fight of all guilds with one boss. Players of all guilds share one copy of its map. */
class BossFight {
  /** The damage that the members of each guild have done, by the id of the guild. */
  private damage = new Map<number, Damage>();
  /** Number of blessings, by the id of the guild. */
  private readonly blessings = new Map<number, number>();
  /** Health of the boss. It is kept here because the boss disappears while no player is on the map. */
  private hp = boss.creature.hp;
  private target: Thing | undefined;
  private readonly timetable: Timetable;
  private readonly copy: Copy;

  constructor(
    private readonly game: Game,
    private readonly register: GuildRegister,
  ) {
    this.copy = game.copy({ scene: BOSS_SCENE, onOpen: (visit) => this.addBoss(visit) });
    this.timetable = game.schedule('guildboss', {
      ...BOSS_FIGHT,
      begin: () => this.begin(),
      end: () => this.end(),
    });
  }

  get isOpen(): boolean {
    return this.timetable.isOpen;
  }

  /** Lets a player into the fight. Returns a code of `Entry`. */
  enter(client: Client): number {
    if (!this.isOpen) return Entry.closed;
    if (!client.role?.guild) return Entry.notInGuild;
    const [guest] = this.guests;
    const host = guest && this.copy.visitOf(guest);
    return this.copy.enter(client, host) ? Entry.done : Entry.notPossible;
  }

  leave(client: Client): void {
    this.copy.leave(client);
  }

  /** Buys a blessing, which strengthens the whole guild. Returns a code of `Blessing`. */
  bless(client: Client, kind: number): number {
    const { role } = client;
    if (!role?.guild) return Blessing.notInGuild;
    const money = BLESSING_MONEY[kind];
    if (!money || !this.isOpen) return Blessing.notPossible;
    const { cost, most } = boss.blessings[money];
    if (role.blessings[money] >= most) return Blessing.notPossible;
    if (!pay(client, [[money === 'gold' ? GOLD : INGOTS, cost]])) return Blessing.noMoney;
    role.blessings[money]++;
    this.addBlessing(client, role.guild);
    return Blessing.done;
  }

  private addBlessing(buyer: Client, guild: Guild): void {
    const count = (this.blessings.get(guild.id) ?? 0) + 1;
    this.blessings.set(guild.id, count);
    this.tellBlessings(buyer);
    for (const client of this.register.clientsOf(guild)) {
      if (client !== buyer) client.send(Commands.C2335, (bytes) => bytes.writeInt32(count));
    }
  }

  tellBlessings(client: Client): void {
    const { blessings, guild } = client.role ?? {};
    client.send(Commands.C2333, (bytes) =>
      bytes
        .writeInt32(blessings?.ingot ?? 0)
        .writeInt32(blessings?.gold ?? 0)
        .writeInt32(this.blessings.get(guild?.id ?? 0) ?? 0),
    );
  }

  tellRanking(client: Client): void {
    const ranking = this.rankGuilds();
    const people = this.register.people.all();
    client.send(Commands.C2331, (bytes) => {
      bytes.writeInt32(ranking.length);
      for (const { guild, sum, players } of ranking) {
        bytes.writeInt32(players.length);
        for (const [name, damage] of players) {
          bytes
            .writeInt32(people.get(name)?.id ?? 0)
            .writeUTFString(`${damage}`)
            .writeUTFString(name);
        }
        bytes.writeInt32(guild.id).writeUTFString(`${sum}`).writeUTFString(guild.name);
      }
    });
  }

  /** Tells whether the fight is on. */
  tellState(client: Client): void {
    const state = this.isOpen ? State.running : State.over;
    client.send(Commands.C2336, (bytes) => bytes.writeInt32(state).writeInt32(client.role?.guild?.id ?? 0));
  }

  /** Adds a player's damage, with the blessings of his guild, to the ranking. */
  recordDamage(target: Thing, damage: number, attackerId: number): void {
    if (target !== this.target) return;
    // A dead boss comes back with full health: the fight ends only when its time is up.
    this.hp = target.hp - damage || boss.creature.hp;
    const role = this.game.clientOf(attackerId)?.role;
    if (!role?.guild) return;
    const percent = DAMAGE_BY_BLESSING * (this.blessings.get(role.guild.id) ?? 0);
    this.addDamage(role.guild.id, role.name, damage + Math.round((damage * percent) / 100));
  }

  /** Lets the computer players of all guilds attack. They aren't on the map; only their damage counts. */
  attackForComputerPlayers(): void {
    if (!this.isOpen) return;
    const people = this.register.people.all();
    for (const guild of this.register.guilds.values()) {
      for (const { name } of guild.members) {
        const person = people.get(name);
        const isAttacker = person?.states === 0 && !this.register.roleOf(name);
        if (isAttacker && Math.random() < ATTACK_CHANCE)
          this.addDamage(guild.id, name, Math.round(person.level * (2 + Math.random() * 3)));
      }
    }
    for (const client of this.guests) this.tellRanking(client);
  }

  private addBoss(visit: Visit): void {
    const { creature, x, y } = boss;
    this.target = visit.add(monster(creature, BOSS_SCENE, { x, y, reach: 2 }), { respawns: true });
    this.target.hp = this.hp;
  }

  /** The players on the boss's map. */
  private get guests(): Client[] {
    return this.clients.filter((client) => this.copy.visitOf(client));
  }

  /** All connected players. */
  private get clients(): Client[] {
    return this.game.roles.all.flatMap(({ id }) => this.game.clientOf(id) ?? []);
  }

  /** The guilds with the most damage first. */
  private rankGuilds(): RankedGuild[] {
    const ranking: RankedGuild[] = [];
    for (const [id, damage] of this.damage) {
      const guild = this.register.guilds.get(id);
      if (!guild) continue;
      const players = [...damage].sort(([, a], [, b]) => b - a);
      ranking.push({ guild, players, sum: players.reduce((sum, [, one]) => sum + one, 0) });
    }
    return ranking.sort((a, b) => b.sum - a.sum);
  }

  private addDamage(guildId: number, name: string, damage: number): void {
    const byName: Damage = this.damage.get(guildId) ?? new Map();
    byName.set(name, (byName.get(name) ?? 0) + damage);
    this.damage.set(guildId, byName);
  }

  private begin(): void {
    this.damage = new Map();
    this.blessings.clear();
    this.hp = boss.creature.hp;
    for (const role of this.game.roles.all) role.blessings = { gold: 0, ingot: 0 };
    // Players may still be there from the last fight, if a game master has begun this one.
    const [guest] = this.guests;
    const visit = guest && this.copy.visitOf(guest);
    if (visit) this.addBoss(visit);
    for (const client of this.clients) this.tellState(client);
  }

  /** Shows the result, gives the prizes, and sends the players home a little later. The boss leaves at once. */
  private end(): void {
    if (this.target) this.game.world.remove(this.target);
    const ranking = this.rankGuilds();
    for (const client of this.guests) this.tellRanking(client);
    for (const client of this.clients) this.tellState(client);
    this.auctionLots(ranking);
    this.giveFundPrizes(ranking);
    for (const { players } of ranking) this.rewardPlayers(players.map(([name]) => name));
    this.game.world.after(RESULT_MS, () => {
      // A game master may have begun the next fight.
      if (!this.isOpen) {
        for (const client of this.guests) this.copy.leave(client, 'timeUp');
      }
    });
  }

  private auctionLots(ranking: readonly RankedGuild[]): void {
    const { events } = this.game.world;
    if (ranking.length > 0) events.emit('auction', lotsOf(PUBLIC_LOTS), 0);
    for (const [i, lots] of GUILD_LOTS.entries()) {
      if (ranking[i]) events.emit('auction', lotsOf(lots), ranking[i].guild.id);
    }
  }

  private giveFundPrizes(ranking: readonly RankedGuild[]): void {
    for (const [i, prize] of FUND_PRIZES.entries()) {
      const guild = ranking[i]?.guild;
      if (!guild) continue;
      guild.fund += prize;
      this.register.tellProgress(guild);
    }
  }

  private rewardPlayers(names: readonly string[]): void {
    for (const name of names) {
      const role = this.register.roleOf(name);
      if (role) award(this.game, role, boss.rewards);
    }
  }
}

export function addBossFight(game: Game, register: GuildRegister): void {
  const fight = new BossFight(game, register);
  game.answer(Commands.C2330, (client) => fight.enter(client));
  game.on(Commands.C2331, (client) => fight.tellRanking(client));
  game.answer(Commands.C2332, (client, _role, payload) => fight.bless(client, payload.readUint32()));
  game.on(Commands.C2333, (client) => fight.tellBlessings(client));
  game.on(Commands.C2334, (client) => fight.leave(client));
  game.when('hurt', (target, damage, attackerId) => fight.recordDamage(target, damage, attackerId));
  game.when('login', (client) => fight.tellState(client));
  game.every(ATTACK_EVERY_MS, () => fight.attackForComputerPlayers());
}
