import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { TEAM_SIZE } from '../../content/features/teams';
import { TOWN } from '../../content/tables/scenes';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { looksOf, maxHpOf, recordOf } from '../base/roles';
import { Kind, type Place, type Thing } from '../base/things';
import type { Game } from '../world/Game';

interface Member {
  id: number;
  /** The second at which the member joined the team. */
  time: number;
  /** The second at which the member was last online. */
  seen: number;
  /** The member's state that the others have last received (see `stateOf`); undefined until the first check. */
  told?: string;
}

export interface Team {
  id: number;
  type: number;
  name: string;
  /** Id of the captain. */
  leader: number;
  /** Bits that say who joins without being asked: see `Mode`. */
  mode: number;
  members: Member[];
  /** Ids of the players who have asked to join. */
  applicants: number[];
}

/** A player or computer player, as teams show him. */
interface Person {
  id: number;
  name: string;
  level: number;
  job: number;
  sex: number;
  /** Name of his guild; '' for none. */
  faction: string;
  scene: number;
  x: number;
  y: number;
  hp: number;
  maxHp: number;
  power: number;
  looks: Role['looks'];
}

/** Answers to the requests of teams. The client has a text for each one. */
export enum Result {
  Done = 0,
  Declined = 1,
  Refused = 2,
  Full = 3,
  InTeam = 4,
  Gone = 5,
  Applied = 7,
}

/** Who joins a team without being asked: members of the captain's guild, and his friends. */
const Mode = { guild: 4, friends: 8 } as const;
const LOOKS = ['clothtid', 'swordid', 'shieldid', 'titleId', 'dragonid', 'hatid'] as const;

/** Time between two messages that tell a player how his team mates are. */
const UPDATE_MS = 4000;
/** Time until a computer player reacts to an invitation or a request. */
export const THINK_MS = 2500;
/** Seconds after which an offline player is removed from his team. Somebody who reloads the page is back sooner. */
const OFFLINE_SECONDS = 60;
/** Chance that a computer player accepts an invitation or a request. */
const YES_CHANCE = 0.8;
/** Computer players from this level on have no team at first, so that players can invite them. */
const FREE_LEVEL = 70;
/** The sizes of the teams that computer players have at first. */
const FIRST_TEAMS = [3, 6, 2, 4];
/** A computer player has this much power per level. */
const POWER_BY_LEVEL = 120;

/** Everything in the list of members that can change while they are in the team. */
const stateOf = ({ name, level, power, scene }: Person): string => [name, level, power, scene].join();

const newMember = (id: number): Member => ({ id, time: unixTime(), seen: unixTime() });

export const pick = <Item>(list: readonly Item[]): Item | undefined =>
  list[Math.floor(Math.random() * list.length)];

/** Decides by chance whether a computer player accepts an invitation or a request. */
export const saysYes = (): boolean => Math.random() < YES_CHANCE;

/** All teams. Players and computer players create, join, lead and leave them in the same way. */
export class TeamRegister {
  private readonly all = new Map<number, Team>();
  private nextId = 11;
  /** Where computer players stood before a captain called them. They go back there later. */
  private readonly homes = new Map<Thing, Place>();
  /** Clients that know their team. A client that has connected again must be told. */
  private readonly informed = new WeakSet<Client>();

  constructor(private readonly game: Game) {
    this.createFirstTeams();
    game.world.teamOf = (id) => this.of(id)?.id ?? 0;
    this.update();
  }

  private createFirstTeams(): void {
    const people = this.listIdle().filter(({ level }) => level < FREE_LEVEL);
    for (const size of FIRST_TEAMS) {
      const [captain, ...others] = people.splice(0, size);
      if (!captain) return;
      const team = this.create(captain.id, captain.name, 1);
      team.members.push(...others.map(({ id }) => newMember(id)));
    }
  }

  // Finding teams and people

  /** The team of a player or computer player. */
  of(id: number): Team | undefined {
    return [...this.all.values()].find(({ members }) => members.some((member) => member.id === id));
  }

  /** The team that a player leads. */
  ledBy({ id }: Role): Team | undefined {
    const team = this.of(id);
    return team?.leader === id ? team : undefined;
  }

  get(id: number): Team | undefined {
    return this.all.get(id);
  }

  /** One page of the list of all teams. Teams with the fewest members come first. */
  page(size: number, page: number): Team[] {
    const sorted = [...this.all.values()].sort((one, other) => one.members.length - other.members.length);
    return sorted.slice(page * size, (page + 1) * size);
  }

  /** A connected player or computer player; `undefined` when nobody has this id. */
  person(id: number): Person | undefined {
    const role = this.game.clientOf(id)?.role;
    if (role) return describePlayer(role);
    const thing = this.game.world.things.get(id);
    return thing?.kind === Kind.Player ? describeComputerPlayer(thing) : undefined;
  }

  /** The computer players of a map who are in no team and have nothing to do. */
  listIdle(scene = TOWN): Person[] {
    const idleMind = scene === TOWN ? 'stroll' : 'stay';
    return [...this.game.world.things.values()]
      .filter(({ kind, mind }) => kind === Kind.Player && mind === idleMind)
      .filter((thing) => thing.scene === scene && !this.of(thing.id))
      .flatMap(({ id }) => this.person(id) ?? []);
  }

  // Creating teams, and adding and removing members

  create(leader: number, name: string, type: number): Team {
    const members = [newMember(leader)];
    const team = { id: this.nextId++, type, name, leader, mode: 0, members, applicants: [] };
    this.all.set(team.id, team);
    this.tellTeamId(leader);
    return team;
  }

  /** Adds a member, and tells the others. Returns false when that isn't possible. */
  join(team: Team, id: number): boolean {
    const person = this.person(id);
    if (!person || this.of(id) || team.members.length >= TEAM_SIZE) return false;
    team.members.push({ ...newMember(id), told: stateOf(person) });
    team.applicants = team.applicants.filter((applicant) => applicant !== id);
    this.tell(team, Commands.C1845, (bytes) => writePerson(bytes, person));
    this.tellTeamId(id);
    return true;
  }

  leave(id: number): void {
    const team = this.of(id);
    if (!team) return;
    this.tell(team, Commands.C1835, (bytes) => bytes.writeUint32(id));
    team.members = team.members.filter((member) => member.id !== id);
    this.tellTeamId(id);
    this.sendHome(id);
    // When the last player has left, the computer players whom a captain had called go home, too.
    const hasPlayers = team.members.some((member) => this.game.roles.find(member.id));
    if (!hasPlayers) {
      for (const member of team.members) this.sendHome(member.id);
    }
    if (team.members.length === 0) this.all.delete(team.id);
    else if (team.leader === id) this.setLeader(team, team.members[0].id);
  }

  setLeader(team: Team, id: number): void {
    // A team that has the name of its captain gets the name of the new one.
    const oldCaptain = this.game.roles.find(team.leader)?.name ?? this.person(team.leader)?.name;
    if (team.name === oldCaptain) team.name = this.person(id)?.name ?? team.name;
    team.leader = id;
    this.tell(team, Commands.C1843, (bytes) => bytes.writeUint32(id));
    this.tell(team, Commands.C1841, (bytes) => this.writeTeam(bytes, team));
    for (const applicant of team.applicants) this.askCaptain(team, applicant);
  }

  /** Brings a computer player beside the captain, until one of them leaves the team. */
  call(mate: Thing, place: Place): void {
    const { scene, home } = mate;
    if (!this.homes.has(mate)) this.homes.set(mate, { scene, x: home.x, y: home.y });
    this.game.world.place(mate, place);
  }

  private sendHome(id: number): void {
    const mate = this.game.world.things.get(id);
    const home = mate && this.homes.get(mate);
    if (!home) return;
    this.homes.delete(mate);
    this.game.world.place(mate, home);
  }

  // Applications of players who want to join a team

  /** Somebody asks to join a team. He joins at once if the team's mode lets him. */
  apply(team: Team, id: number): Result {
    if (this.of(id)) return Result.InTeam;
    if (team.members.length >= TEAM_SIZE) return Result.Full;
    const applicant = this.person(id);
    const leader = this.person(team.leader);
    if (!applicant || !leader) return Result.Gone;
    if (this.isWelcome(team, leader, applicant) && this.join(team, id)) return Result.Done;
    if (!team.applicants.includes(id)) team.applicants.push(id);
    this.askCaptain(team, id);
    return Result.Applied;
  }

  /** Tells a captain that somebody wants to join his team. If he is a computer player, he decides after a while. */
  private askCaptain(team: Team, applicantId: number): void {
    const { game } = this;
    const captain = game.clientOf(team.leader);
    const name = this.person(applicantId)?.name ?? '';
    if (captain) captain.send(Commands.C1833, (bytes) => bytes.writeUint32(applicantId).writeUTFString(name));
    else if (!game.roles.find(team.leader))
      game.world.after(THINK_MS, () => this.answerApplication(team, applicantId, saysYes()));
  }

  /** Whether the team's mode lets somebody join without being asked. */
  private isWelcome({ mode }: Team, leader: Person, applicant: Person): boolean {
    const friends = this.game.clientOf(leader.id)?.role?.acquaintances.friends ?? [];
    if (mode & Mode.friends && friends.includes(applicant.name)) return true;
    return (mode & Mode.guild) > 0 && leader.faction !== '' && leader.faction === applicant.faction;
  }

  /** The captain accepts or declines an application. */
  answerApplication(team: Team, id: number, isAccepted: boolean): Result {
    if (!team.applicants.includes(id)) return Result.Gone;
    team.applicants = team.applicants.filter((applicant) => applicant !== id);
    const client = this.game.clientOf(id);
    if (!isAccepted) {
      client?.send(Commands.C1834, (bytes) => bytes.writeUint8(Result.Declined).writeUint32(team.id));
      return Result.Refused;
    }
    if (!this.join(team, id)) return team.members.length >= TEAM_SIZE ? Result.Full : Result.InTeam;
    client?.send(Commands.C1832, (bytes) => bytes.writeUint8(Result.Done));
    return Result.Done;
  }

  // Inviting players to a team

  invite(team: Team, id: number): Result {
    const guest = this.person(id);
    const host = this.person(team.leader);
    if (!guest || !host) return Result.Gone;
    if (this.of(id)) return Result.InTeam;
    if (team.members.length >= TEAM_SIZE) return Result.Full;
    const client = this.game.clientOf(id);
    if (client) sendInvitation(client, host, team);
    else {
      this.game.world.after(THINK_MS, () => {
        if (!saysYes() || !this.join(team, id)) this.tellDeclined(team, id);
      });
    }
    return Result.Done;
  }

  /** Tells a team that somebody has declined its invitation. */
  tellDeclined(team: Team, id: number): void {
    this.tell(team, Commands.C1838, (bytes) => bytes.writeUint8(Result.Declined).writeUint32(id));
  }

  /** Lets a team of computer players invite a player who is in no team. */
  inviteToAnyTeam(client: Client): void {
    const { role } = client;
    if (!role || this.of(role.id)) return;
    const team = pick(
      [...this.all.values()].filter(
        ({ leader, members }) => members.length < TEAM_SIZE && !this.game.roles.find(leader),
      ),
    );
    const host = team && this.person(team.leader);
    if (host) sendInvitation(client, host, team);
  }

  // Messages to the members of a team

  /** Sends a message to all players of a team. */
  tell(team: Team, command: Commands, write?: (bytes: GameByteArray) => void): void {
    for (const { id } of team.members) this.game.clientOf(id)?.send(command, write);
  }

  /** Tells everybody near of somebody's new team: the names of team mates have a colour of their own. */
  private tellTeamId(id: number): void {
    this.game.world.tellProperties(id, { groupid: this.of(id)?.id ?? 0 });
  }

  writeTeam(bytes: GameByteArray, { id, type, name, leader, mode, members }: Team): void {
    const known = members.flatMap(({ id: memberId, time }) => {
      const role = this.game.roles.find(memberId);
      // A member who reloads the page stays in the list.
      const person = this.person(memberId) ?? (role && describePlayer(role));
      return person ? [{ person, time }] : [];
    });
    bytes.writeInt32(id).writeInt32(type).writeUTFString(name).writeUint32(leader).writeUint8(mode);
    bytes.writeUint16(known.length);
    for (const { person, time } of known) writePerson(bytes.writeUint32(time), person);
  }

  /** Removes offline players from their teams, and sends the others the state of their team mates. Runs every few seconds. */
  private update(): void {
    this.game.world.after(UPDATE_MS, () => this.update());
    for (const team of [...this.all.values()]) {
      this.removeOffline(team);
      if (this.noteStates(team)) this.tell(team, Commands.C1841, (bytes) => this.writeTeam(bytes, team));
      for (const { id } of team.members) {
        const client = this.game.clientOf(id);
        if (client) this.tellMates(client, team);
      }
    }
  }

  /** Remembers the present state of each member. Returns whether a state has changed since the last check. */
  private noteStates(team: Team): boolean {
    let isNew = false;
    for (const member of team.members) {
      const person = this.person(member.id);
      const state = person ? stateOf(person) : member.told;
      if (member.told !== undefined && member.told !== state) isNew = true;
      member.told = state;
    }
    return isNew;
  }

  private removeOffline(team: Team): void {
    for (const member of [...team.members]) {
      if (this.person(member.id)) member.seen = unixTime();
      else if (unixTime() >= member.seen + OFFLINE_SECONDS) this.leave(member.id);
    }
  }

  /** Sends a player the health of his team mates, and the places of those who are on his map. */
  private tellMates(client: Client, team: Team): void {
    if (!this.informed.has(client)) {
      client.send(Commands.C1841, (bytes) => this.writeTeam(bytes, team));
      if (team.leader === client.role?.id) {
        for (const applicant of team.applicants) this.askCaptain(team, applicant);
      }
    }
    this.informed.add(client);
    const mates = team.members.flatMap(({ id }) => this.person(id) ?? []);
    for (const { id, hp: health, maxHp: maxHealth } of mates)
      client.sendJson(Commands.C2620, { id, health, maxHealth });
    const data = mates
      .filter(({ id, scene }) => id !== client.role?.id && scene === client.role?.sceneid)
      .map(({ x, y, name }) => ({ x, y, name }));
    client.sendJson(Commands.C1856, { data });
  }
}

function describePlayer(role: Role): Person {
  const { id, name, level, job, sex, sceneid: scene, x, y, hp } = role;
  const looks = looksOf(role);
  const faction = looks.faction ?? '';
  const power = Number(recordOf(role).power);
  return { id, name, level, job, sex, faction, scene, x, y, hp, maxHp: maxHpOf(role), power, looks };
}

function describeComputerPlayer(thing: Thing): Person {
  const { id, name, level, job = 1, sex = 1, faction = '', scene, x, y, hp, maxhp: maxHp } = thing;
  const power = level * POWER_BY_LEVEL;
  return { id, name, level, job, sex, faction, scene, x, y, hp, maxHp, power, looks: thing };
}

function writePerson(bytes: GameByteArray, person: Person): void {
  const { id, level, job, sex, name, scene, power, faction, looks } = person;
  bytes.writeUint32(id).writeUint16(level).writeUint32(job).writeUint8(sex);
  bytes.writeUTFString(name).writeUint8(0).writeUint32(scene).writeUint8(0);
  bytes.writeUint32(power).writeInt32(0).writeUTFString(faction).writeInt32(1);
  for (const part of LOOKS) bytes.writeUint32(looks[part] ?? 0);
}

function sendInvitation(client: Client, host: Person, team: Team): void {
  client.send(Commands.C1837, (bytes) => {
    bytes.writeUint8(team.type).writeUint32(host.id).writeUTFString(host.name);
    bytes.writeUint32(host.level).writeUint32(host.job).writeUint32(host.sex);
    bytes.writeUTFString(host.faction || '无公会');
  });
}
