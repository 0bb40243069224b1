import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { say } from '../base/say';
import type { Feature, Game } from '../world/Game';
import { pick, Result, saysYes, type Team, TeamRegister, THINK_MS } from './TeamRegister';

/** The answer to an invitation or an application that means yes. */
const YES = 1;
const LONGEST_TEAM_NAME = 12;
/** Answers to a captain who calls his team. Members get `received`. */
const Call = { done: 0, notCaptain: 1, received: 2, inDungeon: 3 } as const;
/** Answers to a captain who makes another member the captain. */
const NewCaptain = { done: 0, notMember: 2, notCaptain: 3 } as const;
/** Answers to a new team name. */
const Rename = { done: 0, tooLong: 1, empty: 2, notCaptain: 3 } as const;
/** How often computer players invite players who are in no team. */
const INVITATION_MS = 150_000;
/** Time after which a computer player wants to join a player's new team. */
const FIRST_APPLICATION_MS = 30_000;

/** Teams of players and computer players. */
export const teams: Feature = {
  start(game) {
    const all = new TeamRegister(game);
    addMembership(game, all);
    addInvitations(game, all);
    addApplications(game, all);
    addCaptaincy(game, all);
    addCalls(game, all);
    game.on(Commands.C1841, (client) => sendOwnTeam(all, client));
    game.on(Commands.C1846, (client, payload) => sendTeamList(all, client, payload));
    game.on(Commands.C1768, ({ role }, payload) => {
      if (role) advertise(game, all, role, payload.readInt32());
    });
    // The team's chat channel.
    game.chatReceivers.set(
      Commands.C1752,
      ({ id }) => all.of(id)?.members.flatMap((member) => game.clientOf(member.id) ?? []) ?? [],
    );
  },
};

function sendOwnTeam(all: TeamRegister, client: Client): void {
  const none: Team = { id: 0, type: -1, name: '暂无队伍', leader: 0, mode: 0, members: [], applicants: [] };
  const team = all.of(client.role?.id ?? 0) ?? none;
  client.send(Commands.C1841, (bytes) => all.writeTeam(bytes, team));
}

function sendTeamList(all: TeamRegister, client: Client, payload: GameByteArray): void {
  const size = payload.readUint8();
  const page = payload.readUint8();
  const teamsOfPage = all.page(size, page);
  client.send(Commands.C1846, (bytes) => {
    bytes.writeUint16(teamsOfPage.length).writeUint8(page).writeUint16(teamsOfPage.length);
    for (const team of teamsOfPage) all.writeTeam(bytes, team);
  });
}

/** Shows all players in the chat that a team looks for members. A computer player asks to join it. */
function advertise(game: Game, all: TeamRegister, role: Role, channel: number): void {
  const team = all.of(role.id);
  if (!team) return;
  game.tellAll(Commands.C1768, (bytes) => {
    bytes.writeInt32(channel).writeInt32(role.id).writeUTFString(role.name);
    bytes.writeInt32(0).writeInt32(team.id).writeInt32(team.type);
  });
  const applicant = pick(all.listIdle());
  if (applicant) game.world.after(THINK_MS, () => all.apply(team, applicant.id));
}

// Creating and leaving a team, and removing members

function addMembership(game: Game, all: TeamRegister): void {
  game.answer(Commands.C1830, (_client, role, payload) => {
    const type = payload.readInt32();
    const name = payload.readUTFString().slice(0, LONGEST_TEAM_NAME) || role.name;
    if (all.of(role.id)) return Result.InTeam;
    sendFirstApplicant(game, all, all.create(role.id, name, type));
    return Result.Done;
  });
  game.on(Commands.C1835, ({ role }) => {
    if (role) all.leave(role.id);
  });
  game.answer(Commands.C1840, (_client, role, payload) => {
    const id = payload.readInt32();
    const team = all.ledBy(role);
    if (!team || all.of(id) !== team) return Result.Refused;
    all.leave(id);
    return Result.Done;
  });
}

/** After a while, lets a computer player ask to join a player's new team: one from the captain's map, if there is any. */
function sendFirstApplicant(game: Game, all: TeamRegister, team: Team): void {
  game.world.after(FIRST_APPLICATION_MS, () => {
    const captain = game.clientOf(team.leader)?.role;
    const applicant = pick(all.listIdle(captain?.sceneid)) ?? pick(all.listIdle());
    const exists = all.get(team.id) !== undefined;
    if (applicant && captain && exists) all.apply(team, applicant.id);
  });
}

// Inviting players to a team

function addInvitations(game: Game, all: TeamRegister): void {
  game.answer(Commands.C1836, (_client, role, payload) => {
    const team = all.of(role.id);
    return team ? all.invite(team, payload.readInt32()) : Result.Gone;
  });
  game.answer(Commands.C1838, (client, role, payload) => {
    const hostId = payload.readInt32();
    const isAccepted = payload.readUint8() === YES;
    if (isAccepted) return acceptInvitation(all, role, hostId);
    const team = all.of(hostId);
    if (team) all.tellDeclined(team, role.id);
    client.send(Commands.C1838, (bytes) => bytes.writeUint8(Result.Declined).writeUint32(hostId));
    return undefined;
  });
  game.every(INVITATION_MS, () => {
    for (const role of game.roles.all) {
      const client = game.clientOf(role.id);
      if (client) all.inviteToAnyTeam(client);
    }
  });
}

function acceptInvitation(all: TeamRegister, role: Role, hostId: number): Result {
  const team = all.of(hostId);
  if (!team) return Result.Gone;
  if (all.join(team, role.id)) return Result.Done;
  return all.of(role.id) ? Result.InTeam : Result.Full;
}

// Asking to join a team

function addApplications(game: Game, all: TeamRegister): void {
  game.answer(Commands.C1832, (_client, role, payload) => {
    const team = all.get(payload.readInt32());
    return team ? all.apply(team, role.id) : Result.Gone;
  });
  game.answer(Commands.C1834, (_client, role, payload) => {
    const id = payload.readInt32();
    const isAccepted = payload.readUint8() === YES;
    const team = all.ledBy(role);
    return team ? all.answerApplication(team, id, isAccepted) : Result.Gone;
  });
  game.on(Commands.C1858, (client) => sendApplicants(all, client));
}

function sendApplicants(all: TeamRegister, client: Client): void {
  const team = client.role ? all.ledBy(client.role) : undefined;
  const applicants = (team?.applicants ?? []).flatMap((id) => all.person(id) ?? []);
  client.send(Commands.C1858, (bytes) => {
    bytes.writeUint32(applicants.length);
    for (const { id, name, level, job, sex, faction } of applicants) {
      bytes.writeUint32(id).writeUTFString(name).writeUint32(level).writeUint32(job).writeUint32(sex);
      bytes.writeUint32(0).writeUTFString(faction);
    }
  });
}

// The captain: the team's mode and name, and a new captain

function addCaptaincy(game: Game, all: TeamRegister): void {
  game.on(Commands.C1831, ({ role }, payload) => {
    const team = role && all.ledBy(role);
    if (!team) return;
    team.mode = payload.readUint8();
    all.tell(team, Commands.C1831, (bytes) => bytes.writeUint8(team.mode));
  });
  game.answer(Commands.C1854, (_client, role, payload) =>
    renameTeam(all, role, payload.readUTFString().trim()),
  );
  game.on(Commands.C1842, (client, payload) => changeCaptain(all, client, payload.readInt32()));
  game.on(Commands.C1859, (client) => {
    if (client.role) askForCaptaincy(game, all, client, client.role);
  });
  // The captain has refused to give his place to this member.
  game.on(Commands.C1860, (_client, payload) => game.clientOf(payload.readInt32())?.send(Commands.C1860));
}

/** Gives a team another name, if the player is its captain. Returns a code of `Rename`. */
function renameTeam(all: TeamRegister, role: Role, name: string): number {
  const team = all.ledBy(role);
  if (!team) return Rename.notCaptain;
  if (name.length > LONGEST_TEAM_NAME) return Rename.tooLong;
  if (!name) return Rename.empty;
  team.name = name;
  all.tell(team, Commands.C1855, (bytes) => bytes.writeUTFString(name));
  return Rename.done;
}

/** The captain gives his place to another member. The answer comes before the news for the whole team. */
function changeCaptain(all: TeamRegister, client: Client, id: number): void {
  const answer = (code: number) => client.send(Commands.C1842, (bytes) => bytes.writeUint32(code));
  const team = client.role && all.ledBy(client.role);
  if (!team) {
    answer(NewCaptain.notCaptain);
  } else if (!team.members.some((member) => member.id === id)) {
    answer(NewCaptain.notMember);
  } else {
    answer(NewCaptain.done);
    all.setLeader(team, id);
  }
}

/** A member wants to be the captain. A player is asked, and a computer player decides after a while. */
function askForCaptaincy(game: Game, all: TeamRegister, client: Client, { id, name }: Role): void {
  const team = all.of(id);
  if (!team) return;
  const captain = game.clientOf(team.leader);
  if (captain) {
    captain.send(Commands.C1859, (bytes) => bytes.writeUint32(id).writeUTFString(name));
    return;
  }
  game.world.after(THINK_MS, () => {
    if (all.of(id) !== team) return;
    if (saysYes()) all.setLeader(team, id);
    else client.send(Commands.C1860);
  });
}

// Gathering the team, and leaving for a dungeon together

function addCalls(game: Game, all: TeamRegister): void {
  game.answer(Commands.C1852, (client, role) => {
    const result = callTeam(game, all, client, role);
    client.send(Commands.C1852, (bytes) => bytes.writeUint8(result).writeInt32(role.sceneid));
    return undefined;
  });
  // A member follows the captain's call.
  game.on(Commands.C1853, (client) => {
    const captain = all.person(all.of(client.role?.id ?? 0)?.leader ?? 0);
    if (captain) game.travel(client, captain.scene, captain.x, captain.y);
    else say(client, '队长已离开');
  });
  game.on(Commands.C1851, (client) => {
    const team = client.role && all.ledBy(client.role);
    if (!team) return;
    // A member who reloads the page stays in the team for a while.
    const absent = team.members.flatMap(({ id }) =>
      game.clientOf(id) ? [] : (game.roles.find(id)?.name ?? []),
    );
    if (absent.length > 0) {
      say(client, `${absent.join('、')}暂时离线，无法出发`);
      return;
    }
    const players = team.members.flatMap(({ id }) => game.clientOf(id) ?? []);
    const others = players.filter((other) => other !== client);
    const computerPlayers = team.members.flatMap(({ id }) => game.world.things.get(id) ?? []);
    game.world.events.emit('teamDepart', client, others, computerPlayers);
  });
}

/**
 * Calls the team to its captain: computer players come at once, and players are asked. Nobody can be called into a dungeon,
 * because each dungeon has its own entrance. Returns a code of `Call`.
 */
function callTeam(game: Game, all: TeamRegister, client: Client, role: Role): number {
  const team = all.ledBy(role);
  if (!team) return Call.notCaptain;
  if (game.copies.visitOf(client)) return Call.inDungeon;
  const { sceneid: scene, x, y } = role;
  for (const { id } of team.members) {
    const computerPlayer = game.world.things.get(id);
    if (computerPlayer) all.call(computerPlayer, { scene, x, y });
    else if (id !== role.id)
      game.clientOf(id)?.send(Commands.C1852, (bytes) => bytes.writeUint8(Call.received).writeInt32(scene));
  }
  return Call.done;
}
