/** The fields that all records of players in or near a team have. */
class TeamPlayerBaseVo {
  id = 0;
  level = 0;
  job = 0;
  name = '';
}

/** A player with his look, as lists of teams and players show him. */
export class TeamPlayerLookVo extends TeamPlayerBaseVo {
  sex = 0;
  vip = 0;
  attack = 0;
  /** Reincarnation level. */
  zLevel = 0;
  /** Name of the player's guild. */
  faction = '';
  /** Id of the player's server. */
  serviceId = 0;
  // Ids of the clothes, weapon, shield, title, wings and hat that the figure wears.
  clothtid = 0;
  swordid = 0;
  shieldid = 0;
  titleId = 0;
  dragonid = 0;
  hatid = 0;
}

export class TeamMemberVo extends TeamPlayerLookVo {
  /** Server second at which the member joined the team. */
  time = 0;
  state = 0;
  mapId = 0;
  /** 1 for the captain of the player's team, otherwise 0. */
  isleader = 0;
}

/** Sorts the members of a team: the captain comes first, then the others in the order in which they joined. */
export function captainFirst(members: readonly TeamMemberVo[], captain: number): TeamMemberVo[] {
  const isCaptain = ({ id }: TeamMemberVo) => Number(id === captain);
  return [...members].sort((a, b) => isCaptain(b) - isCaptain(a) || a.time - b.time);
}

export class TeamVo {
  /** Id of the team; 0 if this record stands for no team. */
  teamId = 0;
  /** The activity for which the team was made: a `type` of `TeamCfg`. */
  type = 0;
  teamName = '';
  /** Id of the captain. */
  leader = 0;
  /** Who can join without the captain's consent: bits of `MODE` in `TeamRequests.ts`. */
  mode = 0;
  members: TeamMemberVo[] = [];
  /** Map where the captain is. Only known for the player's team. */
  leaderMap = 0;
}

/** The number of a page in the list of nearby teams, and how many teams it has. `TeamModel.teamList` has the teams. */
export class NearbyTeamListVo {
  num = 0;
  page = 0;
  teams: TeamVo[] = [];
}

/** A player near the own player. */
export class NearbyPlayerVo extends TeamPlayerLookVo {
  teamId = 0;
  teamstate = 0;
}

export class NearbyPlayerListVo {
  num = 0;
  page = 0;
  players: NearbyPlayerVo[] = [];
}

/** A member of the player's team, with his place on the map. */
export class TeammateVo extends TeamPlayerBaseVo {
  x = 0;
  y = 0;
}

export class TeammateListVo {
  teammates: TeammateVo[] = [];
}

/** An application of a player who wants to join the player's team. */
export class ApplyPlyaVo {
  playID = 0;
  palyName = '';
  level = 0;
  job = 0;
  gende = 0;
  faction_id = 0;
  faction_name = '';
}

/** An invitation to another player's team. */
export class InvitePlyaVo {
  type = 0;
  id = 0;
  name = '';
  level = 0;
  job = 0;
  gende = 0;
  groupName = '';
}
