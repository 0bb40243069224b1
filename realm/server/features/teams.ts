import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { TEAM_SIZE } from '../../content/features/teams';
import { TOWN } from '../../content/tables/scenes';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { looksOf, maxHpOf, recordOf } from '../base/roles';
import { Kind, type Place, type Thing } from '../base/things';
import type { Feature, Game } from '../world/Game';

interface Member {
  id: number;
  /** The seconds at which he came, and was last there. */
  time: number;
  seen: number;
}

interface Team {
  id: number;
  type: number;
  name: string;
  leader: number;
  mode: number;
  members: Member[];
  /** Who wants to join. */
  applicants: number[];
}

interface Person {
  id: number;
  name: string;
  level: number;
  job: number;
  sex: number;
  faction: string;
  scene: number;
  x: number;
  y: number;
  hp: number;
  maxHp: number;
  power: number;
  looks: Role['looks'];
}

/** Codes that the client has texts for. */
enum Result {
  Done = 0,
  Declined = 1,
  Refused = 2,
  Full = 3,
  InTeam = 4,
  Gone = 5,
  Applied = 7,
}

const YES = 1;
const CALLED = 2;
/** How a captain's call went. */
const Call = { done: 0, notLed: 1, inCopy: 3 } as const;
const TICK_MS = 4000;
const THINK_MS = 2500;
/** Seconds until a team goes on without somebody who is gone: he may only load the page anew. */
const PATIENCE = 60;
/** The first invitation comes after a while, and then one now and then. */
const COURTING_MS = 150_000;
const APPLYING_MS = 30_000;
const FRIENDLY = 0.8;
const LOOKS = ['clothtid', 'swordid', 'shieldid', 'titleId', 'dragonid', 'hatid'] as const;
/** From this level on townspeople are in no team. */
const MASTERS = 70;
/** Teams of townspeople, by how many are in them. */
const STROLLING = [3, 6, 2, 4];
const SAME_GUILD = 4;
const FRIENDS = 8;
const LONGEST_NAME = 12;
/** Of townspeople, for each of their levels. */
const POWER = 120;

const newMember = (id: number): Member => ({ id, time: unixTime(), seen: unixTime() });

const pick = <Item>(list: readonly Item[]): Item | undefined => list[Math.floor(Math.random() * list.length)];

/** Teams of players and townspeople, who join, lead and leave them as players do. */
class Teams {
  private readonly all = new Map<number, Team>();
  private nextId = 11;
  /** Townspeople whom a captain has called to him, and where they belong. */
  private readonly called = new Map<Thing, Place>();
  /** Clients that know of their team; one that comes back must be told. */
  private readonly told = new WeakSet<Client>();

  constructor(private readonly game: Game) {
    // Masters are free, so that players may invite them.
    const people = this.townspeople().filter(({ level }) => level < MASTERS);
    for (const size of STROLLING) {
      const [captain, ...others] = people.splice(0, size);
      if (!captain) break;
      const team = this.create(captain.id, captain.name, 1);
      team.members.push(...others.map(({ id }) => newMember(id)));
    }
    game.world.teamOf = (id) => this.of(id)?.id ?? 0;
    this.tick();
  }

  of(id: number): Team | undefined {
    return [...this.all.values()].find(({ members }) => members.some((one) => one.id === id));
  }

  get(id: number): Team | undefined {
    return this.all.get(id);
  }

  create(leader: number, name: string, type: number): Team {
    const members = [newMember(leader)];
    const team = { id: this.nextId++, type, name, leader, mode: 0, members, applicants: [] };
    this.all.set(team.id, team);
    this.colour(leader);
    return team;
  }

  /** Names of team mates have a colour of their own. */
  private colour(id: number): void {
    this.game.world.tellProperties(id, { groupid: this.of(id)?.id ?? 0 });
  }

  person(id: number): Person | undefined {
    const role = this.game.clientOf(id)?.role;
    if (role) {
      const { name, level, job, sex, sceneid: scene, x, y, hp } = role;
      const looks = looksOf(role);
      const faction = looks.faction ?? '';
      const power = Number(recordOf(role).power);
      return { id, name, level, job, sex, faction, scene, x, y, hp, maxHp: maxHpOf(role), power, looks };
    }
    const thing = this.game.world.things.get(id);
    if (thing?.kind !== Kind.Player) return undefined;
    const { name, level, job = 1, sex = 1, faction = '', scene, x, y, hp, maxhp: maxHp } = thing;
    const power = level * POWER;
    return { id, name, level, job, sex, faction, scene, x, y, hp, maxHp, power, looks: thing };
  }

  /** Townspeople who are in no team, or those who wait somewhere else for one. */
  townspeople(scene = TOWN): Person[] {
    const idle = scene === TOWN ? 'stroll' : 'stay';
    return [...this.game.world.things.values()]
      .filter(
        (one) => one.kind === Kind.Player && one.mind === idle && one.scene === scene && !this.of(one.id),
      )
      .flatMap(({ id }) => this.person(id) ?? []);
  }

  tell(team: Team, command: Commands, write?: (bytes: GameByteArray) => void): void {
    for (const { id } of team.members) this.game.clientOf(id)?.send(command, write);
  }

  /** Takes somebody in, and says so to all. */
  join(team: Team, id: number): boolean {
    const person = this.person(id);
    if (!person || this.of(id) || team.members.length >= TEAM_SIZE) return false;
    team.members.push(newMember(id));
    team.applicants = team.applicants.filter((one) => one !== id);
    this.tell(team, Commands.C1845, (bytes) => this.writePerson(bytes, person));
    this.colour(id);
    return true;
  }

  leave(id: number): void {
    const team = this.of(id);
    if (!team) return;
    this.tell(team, Commands.C1835, (bytes) => bytes.writeUint32(id));
    team.members = team.members.filter((one) => one.id !== id);
    this.colour(id);
    // Without a player nobody stays where he was called.
    const isOver = !team.members.some((one) => this.game.roles.find(one.id));
    for (const one of [id, ...(isOver ? team.members.map((member) => member.id) : [])]) this.sendHome(one);
    if (team.members.length === 0) this.all.delete(team.id);
    else if (team.leader === id) this.lead(team, team.members[0].id);
  }

  /** Brings somebody of the town beside the captain, for as long as they are a team. */
  call(mate: Thing, place: Place): void {
    const { scene, home } = mate;
    if (!this.called.has(mate)) this.called.set(mate, { scene, x: home.x, y: home.y });
    this.game.world.place(mate, place);
  }

  private sendHome(id: number): void {
    const mate = this.game.world.things.get(id);
    const home = mate && this.called.get(mate);
    if (!home) return;
    this.called.delete(mate);
    this.game.world.place(mate, home);
  }

  lead(team: Team, id: number): void {
    // A team without a name of its own bears that of its leader.
    const before = this.game.roles.find(team.leader)?.name ?? this.person(team.leader)?.name;
    if (team.name === before) team.name = this.person(id)?.name ?? team.name;
    team.leader = id;
    this.tell(team, Commands.C1843, (bytes) => bytes.writeUint32(id));
    this.tellTeam(team);
  }

  tellTeam(team: Team): void {
    this.tell(team, Commands.C1841, (bytes) => this.writeTeam(bytes, team));
  }

  /** Somebody asks to join; who is welcome comes at once. */
  apply(team: Team, id: number): Result {
    if (this.of(id)) return Result.InTeam;
    if (team.members.length >= TEAM_SIZE) return Result.Full;
    const captain = this.game.clientOf(team.leader);
    const [applicant, leader] = [this.person(id), this.person(team.leader)];
    if (!applicant || !leader) return Result.Gone;
    const isFriend = captain?.role?.acquaintances.friends.includes(applicant.name) === true;
    const isOfGuild = leader.faction !== '' && leader.faction === applicant.faction;
    const isWelcome = (team.mode & FRIENDS && isFriend) || (team.mode & SAME_GUILD && isOfGuild);
    if (isWelcome && this.join(team, id)) return Result.Done;
    if (!team.applicants.includes(id)) team.applicants.push(id);
    if (captain)
      captain.send(Commands.C1833, (bytes) => bytes.writeUint32(id).writeUTFString(applicant.name));
    else this.game.world.after(THINK_MS, () => this.answer(team, id, Math.random() < FRIENDLY));
    return Result.Applied;
  }

  /** A captain's answer to who asked to join. */
  answer(team: Team, id: number, isYes: boolean): Result {
    if (!team.applicants.includes(id)) return Result.Gone;
    team.applicants = team.applicants.filter((one) => one !== id);
    const client = this.game.clientOf(id);
    if (isYes) {
      if (!this.join(team, id)) return team.members.length >= TEAM_SIZE ? Result.Full : Result.InTeam;
      client?.send(Commands.C1832, (bytes) => bytes.writeUint8(Result.Done));
      return Result.Done;
    }
    client?.send(Commands.C1834, (bytes) => bytes.writeUint8(Result.Declined).writeUint32(team.id));
    return Result.Refused;
  }

  invite(team: Team, id: number): Result {
    const [guest, host] = [this.person(id), this.person(team.leader)];
    if (!guest || !host) return Result.Gone;
    if (this.of(id)) return Result.InTeam;
    if (team.members.length >= TEAM_SIZE) return Result.Full;
    const client = this.game.clientOf(id);
    if (client) this.sendInvitation(client, host, team);
    else
      this.game.world.after(THINK_MS, () => {
        if (Math.random() < FRIENDLY && this.join(team, id)) return;
        this.decline(team, id);
      });
    return Result.Done;
  }

  /** Tells a team that somebody whom it invited won't come. */
  decline(team: Team, id: number): void {
    this.tell(team, Commands.C1838, (bytes) => bytes.writeUint8(Result.Declined).writeUint32(id));
  }

  writeTeam(bytes: GameByteArray, { id, type, name, leader, mode, members }: Team): void {
    const known = members.flatMap(({ id: member, time }) => {
      const person = this.person(member);
      return person ? [{ person, time }] : [];
    });
    bytes.writeInt32(id).writeInt32(type).writeUTFString(name).writeUint32(leader).writeUint8(mode);
    bytes.writeUint16(known.length);
    for (const { person, time } of known) this.writePerson(bytes.writeUint32(time), person);
  }

  /** Teams from the one with most room. */
  page(count: number, page: number): Team[] {
    const sorted = [...this.all.values()].sort((one, other) => one.members.length - other.members.length);
    return sorted.slice(page * count, (page + 1) * count);
  }

  /** Somebody of the town invites a player who is alone. */
  court(client: Client): void {
    const { role } = client;
    if (!role || this.of(role.id)) return;
    // Players invite for themselves.
    const open = [...this.all.values()].filter(
      ({ leader, members }) => members.length < TEAM_SIZE && !this.game.roles.find(leader),
    );
    const team = pick(open);
    const host = team && this.person(team.leader);
    if (team && host) this.sendInvitation(client, host, team);
  }

  private sendInvitation(client: Client, host: Person, team: Team): void {
    client.send(Commands.C1837, (bytes) => {
      bytes.writeUint8(team.type).writeUint32(host.id).writeUTFString(host.name);
      bytes.writeUint32(host.level).writeUint32(host.job).writeUint32(host.sex);
      bytes.writeUTFString(host.faction || '无公会');
    });
  }

  private writePerson(bytes: GameByteArray, one: Person): void {
    bytes.writeUint32(one.id).writeUint16(one.level).writeUint32(one.job).writeUint8(one.sex);
    bytes.writeUTFString(one.name).writeUint8(0).writeUint32(one.scene).writeUint8(0);
    bytes.writeUint32(one.power).writeInt32(0).writeUTFString(one.faction).writeInt32(1);
    for (const part of LOOKS) bytes.writeUint32(one.looks[part] ?? 0);
  }

  /** Tells members how the others are, and lets those go who aren't there any more. */
  private tick(): void {
    this.game.world.after(TICK_MS, () => this.tick());
    for (const team of [...this.all.values()]) {
      for (const member of [...team.members])
        if (this.person(member.id)) member.seen = unixTime();
        else if (unixTime() >= member.seen + PATIENCE) this.leave(member.id);
      for (const { id } of team.members) {
        const client = this.game.clientOf(id);
        if (!client) continue;
        if (!this.told.has(client)) client.send(Commands.C1841, (bytes) => this.writeTeam(bytes, team));
        this.told.add(client);
        this.tellMates(client, team);
      }
    }
  }

  private tellMates(client: Client, team: Team): void {
    const mates = team.members.flatMap(({ id }) => this.person(id) ?? []);
    for (const { id, hp: health, maxHp: maxHealth } of mates)
      client.sendJson(Commands.C2620, { id, health, maxHealth });
    const data = mates
      .filter(({ id, scene }) => id !== client.role?.id && scene === client.role?.sceneid)
      .map(({ x, y, name }) => ({ x, y, name }));
    client.sendJson(Commands.C1856, { data });
  }
}

/** Teams, with townspeople in them. */
export const teams: Feature = {
  start(game) {
    const all = new Teams(game);
    const { world } = game;
    game.chatReceivers.set(
      Commands.C1752,
      ({ id }) => all.of(id)?.members.flatMap((member) => game.clientOf(member.id) ?? []) ?? [],
    );
    const led = ({ id }: Role) => {
      const team = all.of(id);
      return team?.leader === id ? team : undefined;
    };

    /** Once the player leads a team, somebody who is near or in the town asks to join it. */
    const attract = (team: Team) =>
      world.after(APPLYING_MS, () => {
        const captain = game.clientOf(team.leader)?.role;
        const one = pick(all.townspeople(captain?.sceneid)) ?? pick(all.townspeople());
        if (one && captain && all.get(team.id)) all.apply(team, one.id);
      });

    game.answer(Commands.C1830, (_client, role, payload) => {
      const [type, name] = [payload.readInt32(), payload.readUTFString()];
      if (all.of(role.id)) return Result.InTeam;
      attract(all.create(role.id, name.slice(0, LONGEST_NAME) || role.name, type));
      return Result.Done;
    });
    game.on(Commands.C1831, ({ role }, payload) => {
      const team = role && led(role);
      if (!team) return;
      team.mode = payload.readUint8();
      all.tell(team, Commands.C1831, (bytes) => bytes.writeUint8(team.mode));
    });
    game.answer(Commands.C1832, (_client, role, payload) => {
      const team = all.get(payload.readInt32());
      return team ? all.apply(team, role.id) : Result.Gone;
    });
    game.answer(Commands.C1834, (_client, role, payload) => {
      const [id, answer] = [payload.readInt32(), payload.readUint8()];
      const team = led(role);
      return team ? all.answer(team, id, answer === YES) : Result.Gone;
    });
    game.on(Commands.C1835, ({ role }) => {
      if (role) all.leave(role.id);
    });
    game.answer(Commands.C1836, (_client, role, payload) => {
      const team = all.of(role.id);
      return team ? all.invite(team, payload.readInt32()) : Result.Gone;
    });
    game.answer(Commands.C1838, (client, role, payload) => {
      const [host, answer] = [payload.readInt32(), payload.readUint8()];
      const team = all.of(host);
      if (answer !== YES) {
        if (team) all.decline(team, role.id);
        client.send(Commands.C1838, (bytes) => bytes.writeUint8(Result.Declined).writeUint32(host));
        return undefined;
      }
      if (!team) return Result.Gone;
      if (all.join(team, role.id)) return Result.Done;
      return all.of(role.id) ? Result.InTeam : Result.Full;
    });
    game.answer(Commands.C1840, (_client, role, payload) => {
      const id = payload.readInt32();
      const team = led(role);
      if (!team || all.of(id) !== team) return Result.Refused;
      all.leave(id);
      return Result.Done;
    });
    game.on(Commands.C1841, (client) => {
      const team = all.of(client.role?.id ?? 0);
      const none = { id: 0, type: -1, name: '暂无队伍', leader: 0, mode: 0, members: [], applicants: [] };
      client.send(Commands.C1841, (bytes) => all.writeTeam(bytes, team ?? none));
    });
    game.on(Commands.C1842, (client, payload) => {
      const id = payload.readInt32();
      const team = client.role && led(client.role);
      const isMember = team?.members.some((one) => one.id === id);
      client.send(Commands.C1842, (bytes) => bytes.writeUint32(isMember ? 0 : team ? 2 : 3));
      if (team && isMember) all.lead(team, id);
    });
    game.on(Commands.C1846, (client, payload) => {
      const [count, page] = [payload.readUint8(), payload.readUint8()];
      const found = all.page(count, page);
      client.send(Commands.C1846, (bytes) => {
        bytes.writeUint16(found.length).writeUint8(page).writeUint16(found.length);
        for (const team of found) all.writeTeam(bytes, team);
      });
    });
    game.on(Commands.C1851, (client) => {
      const team = client.role && led(client.role);
      const clients = team?.members.map(({ id }) => game.clientOf(id)) ?? [];
      const others = clients.filter((one): one is Client => one !== undefined && one !== client);
      const mates = team?.members.flatMap(({ id }) => world.things.get(id) ?? []) ?? [];
      if (team) world.events.emit('teamDepart', client, others, mates);
    });
    /** Calls the team to its captain; a copy is entered by its feature alone. */
    const callTeam = (client: Client, role: Role): number => {
      const team = led(role);
      if (!team) return Call.notLed;
      if (game.copies.visitOf(client)) return Call.inCopy;
      for (const { id } of team.members) {
        const mate = world.things.get(id);
        if (mate) all.call(mate, { scene: role.sceneid, x: role.x, y: role.y });
        else if (id !== role.id)
          game
            .clientOf(id)
            ?.send(Commands.C1852, (bytes) => bytes.writeUint8(CALLED).writeInt32(role.sceneid));
      }
      return Call.done;
    };
    game.answer(Commands.C1852, (client, role) => {
      const result = callTeam(client, role);
      client.send(Commands.C1852, (bytes) => bytes.writeUint8(result).writeInt32(role.sceneid));
      return undefined;
    });
    game.on(Commands.C1853, (client) => {
      const captain = all.person(all.of(client.role?.id ?? 0)?.leader ?? 0);
      if (captain) game.travel(client, captain.scene, captain.x, captain.y);
    });
    game.answer(Commands.C1854, (_client, role, payload) => {
      const name = payload.readUTFString().trim();
      const team = led(role);
      if (!team) return 3;
      if (name.length > LONGEST_NAME) return 1;
      if (!name) return 2;
      team.name = name;
      all.tell(team, Commands.C1855, (bytes) => bytes.writeUTFString(name));
      return Result.Done;
    });
    game.on(Commands.C1858, (client) => {
      const team = client.role && led(client.role);
      const people = (team?.applicants ?? []).flatMap((id) => all.person(id) ?? []);
      client.send(Commands.C1858, (bytes) => {
        bytes.writeUint32(people.length);
        for (const { id, name, level, job, sex, faction } of people) {
          bytes.writeUint32(id).writeUTFString(name).writeUint32(level).writeUint32(job).writeUint32(sex);
          bytes.writeUint32(0).writeUTFString(faction);
        }
      });
    });
    game.on(Commands.C1859, (client) => {
      const { role } = client;
      const team = role && all.of(role.id);
      if (!role || !team) return;
      const captain = game.clientOf(team.leader);
      if (captain)
        captain.send(Commands.C1859, (bytes) => bytes.writeUint32(role.id).writeUTFString(role.name));
      else
        world.after(THINK_MS, () => {
          if (all.of(role.id) !== team) return;
          if (Math.random() < FRIENDLY) all.lead(team, role.id);
          else client.send(Commands.C1860);
        });
    });
    game.on(Commands.C1860, (_client, payload) => game.clientOf(payload.readInt32())?.send(Commands.C1860));

    game.on(Commands.C1768, ({ role }, payload) => {
      const channel = payload.readInt32();
      const team = role && all.of(role.id);
      if (!team) return;
      game.tellAll(Commands.C1768, (bytes) => {
        bytes.writeInt32(channel).writeInt32(role.id).writeUTFString(role.name);
        bytes.writeInt32(0).writeInt32(team.id).writeInt32(team.type);
      });
      const one = pick(all.townspeople());
      if (one) world.after(THINK_MS, () => all.apply(team, one.id));
    });

    game.every(COURTING_MS, () => {
      for (const role of game.roles.all) {
        const client = game.clientOf(role.id);
        if (client) all.court(client);
      }
    });
  },
};
