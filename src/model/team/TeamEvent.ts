import { eventName } from '../../core/Observer';
import type { NearbyPlayerListVo, NearbyTeamListVo, TeammateListVo, TeamVo } from './records';

/** Events about teams. Most contain the command that has caused them. */
export const TeamEvent = {
  GET_TEAM_CREATE_RESULT: eventName<[command: number, result: number]>('GET_TEAM_CREATE_RESULT'),
  GET_TEAM_JOIN_REQ_RESULT: eventName('GET_TEAM_JOIN_REQ_RESULT'),
  /** A player has left the team. This event also comes, without a player, whenever the map changes. */
  GET_TEAM_LEAVE_RESULT: eventName<[command?: number, player?: number]>('GET_TEAM_LEAVE_RESULT'),
  GET_TEAM_INVITE_REQ_RESULT: eventName('GET_TEAM_INVITE_REQ_RESULT'),
  GET_TEAM_DISMISS_RESULT:
    eventName<[command: number, result: number, own: TeamVo | null]>('GET_TEAM_DISMISS_RESULT'),
  GET_TEAM_MEMBER_UPDATE: eventName<[command: number]>('GET_TEAM_MEMBER_UPDATE'),
  GET_TEAM_KICKED_OUT_RESULT: eventName<[result: number]>('GET_TEAM_KICKED_OUT_RESULT'),
  GET_TEAM_LEAVE_FAIL_RESULT: eventName<[command: number, result: number]>('GET_TEAM_LEAVE_FAIL_RESULT'),
  GET_TEAM_NEW_CAPTAIN: eventName<[command: number, captain: number]>('GET_TEAM_NEW_CAPTAIN'),
  GET_TEAM_LIST: eventName<[command: number, own: TeamVo | null]>('GET_TEAM_LIST'),
  GET_TEAMMATE_LIST: eventName<[command: number, mates: TeammateListVo]>('GET_TEAMMATE_LIST'),
  GET_NEARBY_TEAM_LIST: eventName<[command: number, page: NearbyTeamListVo]>('GET_NEARBY_TEAM_LIST'),
  GET_NEARBY_PLAYER_LIST: eventName<[command: number, page: NearbyPlayerListVo]>('GET_NEARBY_PLAYER_LIST'),
  GET_TEAM_NAME_UPDATE: eventName<[command: number]>('GET_TEAM_NAME_UPDATE'),
  QUITTHETEAM: eventName('QUITTHETEAM'),
  /** The player isn't in a team any more. */
  /** The open team window must show another tab. */
  ENTRY_TEAM: eventName<[tab: number]>('entry_team'),
  /** The applications to the player's team have changed. */
  UPDATA_APPLY_PLAY: eventName('updata_apply_play'),
};
