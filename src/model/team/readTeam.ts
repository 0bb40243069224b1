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

const LOOKS = ['clothtid', 'swordid', 'shieldid', 'titleId', 'dragonid', 'hatid'] as const;

function readLook(payload: GameByteArray, one: TeamPlayerLookVo): void {
  for (const part of LOOKS) one[part] = payload.readUint32();
}

/** A player who joins now; one who is in the team already comes with the time of that before. */
export function readMember(payload: GameByteArray, one = new TeamMemberVo()): TeamMemberVo {
  one.id = payload.readUint32();
  one.level = payload.readUint16();
  one.job = payload.readUint32();
  one.sex = payload.readUint8();
  one.name = payload.readUTFString();
  one.state = payload.readUint8();
  one.mapId = payload.readUint32();
  one.vip = payload.readUint8();
  one.attack = payload.readUint32();
  one.zLevel = payload.readInt32();
  one.faction = payload.readUTFString();
  one.serviceId = payload.readInt32();
  readLook(payload, one);
  return one;
}

/** A team with its members in their order. */
export function readTeam(payload: GameByteArray): TeamVo {
  const team = new TeamVo();
  team.teamId = payload.readInt32();
  team.type = payload.readInt32();
  team.teamName = payload.readUTFString();
  team.leader = payload.readUint32();
  team.mode = payload.readUint8();
  const members = payload.readList(payload.readUint16(), () => {
    const one = new TeamMemberVo();
    one.time = payload.readUint32();
    return readMember(payload, one);
  });
  team.members = captainFirst(members, team.leader);
  return team;
}

export function readNearbyPlayer(payload: GameByteArray): NearbyPlayerVo {
  const one = new NearbyPlayerVo();
  one.teamId = payload.readInt32();
  one.id = payload.readUint32();
  one.level = payload.readUint16();
  one.job = payload.readUint32();
  one.sex = payload.readUint8();
  one.name = payload.readUTFString();
  one.teamstate = payload.readUint8();
  payload.readUint32();
  one.vip = payload.readUint8();
  one.attack = payload.readUint32();
  one.zLevel = payload.readUint32();
  one.faction = payload.readUTFString();
  one.serviceId = payload.readUint32();
  return one;
}

export function readTeammate(payload: GameByteArray): TeammateVo {
  const one = new TeammateVo();
  one.id = payload.readUint32();
  one.level = payload.readUint16();
  one.job = payload.readUint8();
  one.name = payload.readUTFString();
  one.x = payload.readUint16();
  one.y = payload.readUint16();
  return one;
}

export function readApplication(payload: GameByteArray): ApplyPlyaVo {
  const one = new ApplyPlyaVo();
  one.playID = payload.readUint32();
  one.palyName = payload.readUTFString();
  one.level = payload.readUint32();
  one.job = payload.readUint32();
  one.gende = payload.readUint32();
  one.faction_id = payload.readUint32();
  one.faction_name = payload.readUTFString();
  return one;
}

export function readInvitation(payload: GameByteArray): InvitePlyaVo {
  const one = new InvitePlyaVo();
  one.type = payload.readUint8();
  one.id = payload.readUint32();
  one.name = payload.readUTFString();
  one.level = payload.readUint32();
  one.job = payload.readUint32();
  one.gende = payload.readUint32();
  one.groupName = payload.readUTFString();
  return one;
}
