/** Somebody in or near a team. */
class TeamPlayerBaseVo {
  id = 0;
  level = 0;
  job = 0;
  name = '';
}

/** A player as lists of teams tell of him. */
export class TeamPlayerLookVo extends TeamPlayerBaseVo {
  sex = 0;
  vip = 0;
  attack = 0;
  zLevel = 0;
  faction = '';
  /** His home server. */
  serviceId = 0;
  /** What draws his figure: dress, weapon, shield, title, wings and hat. */
  clothtid = 0;
  swordid = 0;
  shieldid = 0;
  titleId = 0;
  dragonid = 0;
  hatid = 0;
}

export class TeamMemberVo extends TeamPlayerLookVo {
  /** When he joined. */
  time = 0;
  state = 0;
  mapId = 0;
  /** 1 for the captain of the own team. */
  isleader = 0;
}

/** The captain stands before the others, who stand as they came. */
export function captainFirst(members: readonly TeamMemberVo[], captain: number): TeamMemberVo[] {
  const isFirst = ({ id }: TeamMemberVo) => Number(id === captain);
  return [...members].sort((one, other) => isFirst(other) - isFirst(one) || one.time - other.time);
}

export class TeamVo {
  teamId = 0;
  /** What it was made for: a `type` of the table `TeamCfg`. */
  type = 0;
  teamName = '';
  leader = 0;
  mode = 0;
  members: TeamMemberVo[] = [];
  /** Where the captain of the own team is. */
  leaderMap = 0;
}

/** Head of a page of nearby teams; the teams themselves are kept by the model. */
export class NearbyTeamListVo {
  num = 0;
  page = 0;
  teams: TeamVo[] = [];
}

export class NearbyPlayerVo extends TeamPlayerLookVo {
  teamId = 0;
  teamstate = 0;
}

export class NearbyPlayerListVo {
  num = 0;
  page = 0;
  players: NearbyPlayerVo[] = [];
}

export class TeammateVo extends TeamPlayerBaseVo {
  x = 0;
  y = 0;
}

export class TeammateListVo {
  teammates: TeammateVo[] = [];
}

/** Somebody who wants to join the own team. */
export class ApplyPlyaVo {
  playID = 0;
  palyName = '';
  level = 0;
  job = 0;
  gende = 0;
  faction_id = 0;
  faction_name = '';
}

/** Somebody who wants the own player in his team. */
export class InvitePlyaVo {
  type = 0;
  id = 0;
  name = '';
  level = 0;
  job = 0;
  gende = 0;
  groupName = '';
}
