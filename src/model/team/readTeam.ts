/*
 * Turns the server's binary messages about teams into the records that `TeamService` hands to the
 * model and the views. The payload's read position is the only shared state: each read moves it
 * on, so the order and width of the reads are the message format. One read too many, too few or of
 * another width shifts every value after it. Nothing here checks values or touches the model.
 */
import type { GameByteArray } from '../../net/GameByteArray';
import {
  ApplyPlyaVo,
  captainFirst,
  InvitePlyaVo,
  NearbyPlayerVo,
  TeamMemberVo,
  TeammateVo,
  type TeamPlayerLookVo,
  TeamVo,
} from './records';

/** The parts of a player's look, in the order in which the server sends them. */
const LOOKS = ['clothtid', 'swordid', 'shieldid', 'titleId', 'dragonid', 'hatid'] as const;

/**
 * Fills the look fields in the order of `LOOKS`, so reordering that list would assign the numbers
 * to the wrong parts.
 */
function readLook(payload: GameByteArray, player: TeamPlayerLookVo): void {
  for (const part of LOOKS) player[part] = payload.readUint32();
}

/** Reads a member of a team into `member`. */
export function readMember(payload: GameByteArray, member = new TeamMemberVo()): TeamMemberVo {
  member.id = payload.readUint32();
  member.level = payload.readUint16();
  member.job = payload.readUint32();
  member.sex = payload.readUint8();
  member.name = payload.readUTFString();
  member.state = payload.readUint8();
  member.mapId = payload.readUint32();
  member.vip = payload.readUint8();
  member.attack = payload.readUint32();
  member.zLevel = payload.readInt32();
  member.faction = payload.readUTFString();
  member.serviceId = payload.readInt32();
  readLook(payload, member);
  return member;
}

/** Reads a team. Each member is preceded by the time at which he joined. */
export function readTeam(payload: GameByteArray): TeamVo {
  const team = new TeamVo();
  team.teamId = payload.readInt32();
  team.type = payload.readInt32();
  team.teamName = payload.readUTFString();
  team.leader = payload.readUint32();
  team.mode = payload.readUint8();
  // The count is read before the first entry. The time must be stored before `readMember`
  // continues with the same object, as it comes first in each entry.
  const members = payload.readList(payload.readUint16(), () => {
    const member = new TeamMemberVo();
    member.time = payload.readUint32();
    return readMember(payload, member);
  });
  // `isleader` and `leaderMap` aren't set here; for the player's own team, `setTeam` derives them
  // through `setLeader`.
  team.members = captainFirst(members, team.leader);
  return team;
}

/**
 * Unlike a member, the team's id comes first and no look follows. The unused number must still be
 * read, or `vip` would take its first byte.
 */
export function readNearbyPlayer(payload: GameByteArray): NearbyPlayerVo {
  const player = new NearbyPlayerVo();
  player.teamId = payload.readInt32();
  player.id = payload.readUint32();
  player.level = payload.readUint16();
  player.job = payload.readUint32();
  player.sex = payload.readUint8();
  player.name = payload.readUTFString();
  player.teamstate = payload.readUint8();
  // An unused number.
  payload.readUint32();
  player.vip = payload.readUint8();
  player.attack = payload.readUint32();
  player.zLevel = payload.readUint32();
  player.faction = payload.readUTFString();
  player.serviceId = payload.readUint32();
  return player;
}

export function readTeammate(payload: GameByteArray): TeammateVo {
  const mate = new TeammateVo();
  mate.id = payload.readUint32();
  mate.level = payload.readUint16();
  // One byte here, but four in the other records: with `readUint32`, the name would start three
  // bytes late.
  mate.job = payload.readUint8();
  mate.name = payload.readUTFString();
  mate.x = payload.readUint16();
  mate.y = payload.readUint16();
  return mate;
}

/**
 * `playID` is the key by which `getRemoveApplyID` later drops the application.
 */
export function readApplication(payload: GameByteArray): ApplyPlyaVo {
  const application = new ApplyPlyaVo();
  application.playID = payload.readUint32();
  application.palyName = payload.readUTFString();
  application.level = payload.readUint32();
  application.job = payload.readUint32();
  application.gende = payload.readUint32();
  application.faction_id = payload.readUint32();
  application.faction_name = payload.readUTFString();
  return application;
}

/**
 * The type precedes the id, by which `setinvitePlyaData` recognises a repeated invitation.
 */
export function readInvitation(payload: GameByteArray): InvitePlyaVo {
  const invitation = new InvitePlyaVo();
  invitation.type = payload.readUint8();
  invitation.id = payload.readUint32();
  invitation.name = payload.readUTFString();
  invitation.level = payload.readUint32();
  invitation.job = payload.readUint32();
  invitation.gende = payload.readUint32();
  invitation.groupName = payload.readUTFString();
  return invitation;
}
