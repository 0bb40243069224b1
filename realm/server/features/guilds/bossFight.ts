import { Commands } from '../../../../src/net/Commands';
import type { GameByteArray } from '../../../../src/net/GameByteArray';
import { BOSS_SCENE, boss, lotsOf } from '../../../content/features/guilds';
import { GOLD, INGOTS } from '../../../content/tables/money';
import { pay } from '../../base/bag';
import type { Client } from '../../base/Client';
import { monster, type Thing } from '../../base/things';
import type { Game } from '../../world/Game';
import { award } from '../giveOrPost';
import type { Guild } from './Guild';
import type { GuildRegister } from './GuildRegister';

declare module '../../base/records' {
  interface Role {
    /** Blessings that it has bought in this fight. */
    blessings: { gold: number; ingot: number };
  }
}

const [RUNNING, OVER] = [1, 2];
/** At each hour, so also when the calendar says. */
const ROUND = { every: 3600, lasts: 1800 };
const BLOWS_MS = 5000;
/** Who reads the result is sent home after a while all the same. */
const HOME_MS = 30_000;
/** What a blessing adds to every blow, in percent. */
const BLESSING = 2;
/** For each place of a guild. */
const PRIZES = [2000, 1000, 500];
/** Lots that everybody may bid for, and those of the best guilds. */
const FOR_ALL = 7;
const FOR_THE_BEST = [6, 8];
const KINDS = { 1: 'ingot', 2: 'gold' } as const;

type Damage = Map<string, number>;

/** The guilds' fight with one boss, which comes round every hour. */
class BossFight {
  /** What each player has done to it, by guild. */
  private damage = new Map<number, Damage>();
  private readonly blessed = new Map<number, number>();
  /** What the boss has left while nobody is there. */
  private hp = boss.creature.hp;
  private target: Thing | undefined;
  private readonly timetable;
  private readonly copy;

  constructor(
    private readonly game: Game,
    private readonly all: GuildRegister,
  ) {
    this.copy = game.copy({
      scene: BOSS_SCENE,
      onOpen: (visit) => {
        const { creature, x, y } = boss;
        this.target = visit.add(monster(creature, BOSS_SCENE, { x, y, reach: 2 }), { respawns: true });
        this.target.hp = this.hp;
      },
    });
    this.timetable = game.schedule('guildboss', {
      ...ROUND,
      begin: () => this.begin(),
      end: () => this.end(),
    });
    game.when('hurt', (thing, lost, by) => {
      if (thing !== this.target) return;
      // Whoever strikes it down has it before him again soon: the fight lasts as long as the calendar says.
      this.hp = thing.hp - lost || boss.creature.hp;
      const role = game.clientOf(by)?.role;
      const { guild } = role ?? {};
      if (!role || !guild) return;
      const more = Math.round((lost * BLESSING * (this.blessed.get(guild.id) ?? 0)) / 100);
      this.count(guild.id, role.name, lost + more);
    });
    game.when('login', (client) => this.tellState(client));
    game.every(BLOWS_MS, () => this.fightOn());
  }

  get isOpen(): boolean {
    return this.timetable.isOpen;
  }

  enter(client: Client): number {
    if (!this.isOpen) return 1;
    if (!client.role?.guild) return 2;
    const host = this.guests[0] && this.copy.visitOf(this.guests[0]);
    return this.copy.enter(client, host) ? 0 : 3;
  }

  leave(client: Client): void {
    this.copy.leave(client);
  }

  bless(client: Client, kind: number): number {
    const { role } = client;
    const money = KINDS[kind as keyof typeof KINDS];
    if (!role?.guild) return 3;
    if (!money || !this.isOpen || role.blessings[money] >= boss.blessings[money].most) return 1;
    const { cost } = boss.blessings[money];
    if (!pay(client, [[money === 'gold' ? GOLD : INGOTS, cost]])) return 2;
    role.blessings[money]++;
    const { guild } = role;
    const count = (this.blessed.get(guild.id) ?? 0) + 1;
    this.blessed.set(guild.id, count);
    this.tellBlessings(client);
    for (const one of this.all.clientsOf(guild))
      if (one !== client) one.send(Commands.C2335, (bytes) => bytes.writeInt32(count));
    return 0;
  }

  tellBlessings(client: Client): void {
    const { blessings, guild } = client.role ?? {};
    client.send(Commands.C2333, (bytes) =>
      bytes
        .writeInt32(blessings?.ingot ?? 0)
        .writeInt32(blessings?.gold ?? 0)
        .writeInt32(this.blessed.get(guild?.id ?? 0) ?? 0),
    );
  }

  tellRanking(client: Client): void {
    client.send(Commands.C2331, (bytes) => this.writeRanking(bytes));
  }

  private get guests(): Client[] {
    return this.game.roles.all
      .flatMap(({ id }) => this.game.clientOf(id) ?? [])
      .filter((client) => this.copy.visitOf(client));
  }

  /** GuildRegister from the best on, with what each has done in all. */
  private ranking(): { guild: Guild; sum: number; players: [name: string, damage: number][] }[] {
    return [...this.damage]
      .flatMap(([id, done]) => {
        const guild = this.all.all.get(id);
        const players = [...done].sort(([, a], [, b]) => b - a);
        return guild ? [{ guild, players, sum: players.reduce((sum, [, one]) => sum + one, 0) }] : [];
      })
      .sort((a, b) => b.sum - a.sum);
  }

  private writeRanking(bytes: GameByteArray): void {
    const ranking = this.ranking();
    const people = this.all.people.all();
    bytes.writeInt32(ranking.length);
    for (const { guild, sum, players } of ranking) {
      bytes.writeInt32(players.length);
      for (const [name, damage] of players)
        bytes
          .writeInt32(people.get(name)?.id ?? 0)
          .writeUTFString(`${damage}`)
          .writeUTFString(name);
      bytes.writeInt32(guild.id).writeUTFString(`${sum}`).writeUTFString(guild.name);
    }
  }

  private count(guild: number, name: string, lost: number): void {
    const done: Damage = this.damage.get(guild) ?? new Map();
    done.set(name, (done.get(name) ?? 0) + lost);
    this.damage.set(guild, done);
  }

  /** The other guilds strike from their own side of the mountain. */
  private fightOn(): void {
    if (!this.isOpen) return;
    const people = this.all.people.all();
    for (const guild of this.all.all.values())
      for (const { name } of guild.members) {
        const person = people.get(name);
        const isOfTown = person?.states === 0 && !this.all.roleOf(name);
        if (isOfTown && Math.random() < 0.4)
          this.count(guild.id, name, Math.round(person.level * (2 + Math.random() * 3)));
      }
    for (const client of this.guests) this.tellRanking(client);
  }

  private begin(): void {
    this.damage = new Map();
    this.blessed.clear();
    this.hp = boss.creature.hp;
    for (const role of this.game.roles.all) role.blessings = { gold: 0, ingot: 0 };
    this.tellAll();
  }

  private end(): void {
    const { guests } = this;
    const ranking = this.ranking();
    for (const client of guests) this.tellRanking(client);
    this.tellAll();
    const putUp = (lots: number, guild: number) =>
      this.game.world.events.emit('auction', lotsOf(lots), guild);
    if (ranking.length > 0) putUp(FOR_ALL, 0);
    for (const [i, lots] of FOR_THE_BEST.entries()) if (ranking[i]) putUp(lots, ranking[i].guild.id);
    for (const [i, prize] of PRIZES.entries()) {
      const guild = ranking[i]?.guild;
      if (!guild) continue;
      guild.fund += prize;
      this.all.tellProgress(guild);
    }
    for (const { players } of ranking)
      for (const [name] of players) {
        const role = this.all.roleOf(name);
        if (role) award(this.game, role, boss.rewards);
      }
    this.game.world.after(HOME_MS, () => {
      if (!this.isOpen) for (const client of this.guests) this.copy.leave(client, 'timeUp');
    });
  }

  private tellAll(): void {
    for (const { id } of this.game.roles.all) {
      const client = this.game.clientOf(id);
      if (client) this.tellState(client);
    }
  }

  private tellState(client: Client): void {
    client.send(Commands.C2336, (bytes) =>
      bytes.writeInt32(this.isOpen ? RUNNING : OVER).writeInt32(client.role?.guild?.id ?? 0),
    );
  }
}

export function startBossFight(game: Game, all: GuildRegister): void {
  const fight = new BossFight(game, all);
  game.answer(Commands.C2330, (client) => fight.enter(client));
  game.on(Commands.C2331, (client) => fight.tellRanking(client));
  game.answer(Commands.C2332, (client, _role, payload) => fight.bless(client, payload.readUint32()));
  game.on(Commands.C2333, (client) => fight.tellBlessings(client));
  game.on(Commands.C2334, (client) => fight.leave(client));
}
