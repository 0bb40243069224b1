import { FactionEvent } from '../../core/events/FactionEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { Observer } from '../../core/Observer';
import { RoleModel } from './RoleModel';
import { roleHooks } from './roleHooks';

/** The counters whose changes the client reacts to, with their numbers. */
const Counter = {
  honour: 401,
  loginDays: 501,
  bossKills: 229,
  attack: 503,
  strengthenings: 358,
  guildVotes: 404,
  moreGuildVotes: 405,
  freeContestEntries: 604,
  specialSkill: 818,
} as const;

/** The buff that shows the counter `specialSkill`. */
const SPECIAL_SKILL_BUFF = 1203;

const notify = (name: string) => Observer.ins().notify(name);
const notifyGuildVotes = () => notify(FactionEvent.PLAYER_FACTION_NUM);

/** Functions that run when the server changes a single counter, by the number of the counter. */
const REACTIONS: Record<number, (value: number) => void> = {
  [Counter.honour]: () => notify(operationEvents.PLAYER_MEDALNUM_UP),
  [Counter.loginDays](value) {
    RoleModel.ins().info.loginday = value;
    roleHooks.medalProgress.run('loginDays');
    notify(operationEvents.PLAYER_ACHIEVE_LOGINDAY_UP);
  },
  [Counter.bossKills](value) {
    RoleModel.ins().info.killbossnum = value;
    roleHooks.medalProgress.run('bossKills');
    notify(operationEvents.PLAYER_ACHIEVE_KILLBOSSNUM_UP);
  },
  [Counter.attack]: () => notify(operationEvents.PLAYER_ACHIEVE_BATTLE_UP),
  [Counter.strengthenings](value) {
    RoleModel.ins().info.strengnum = value;
    notify(operationEvents.PLAYER_ACHIEVE_STRENGNUM_UP);
  },
  [Counter.guildVotes]: notifyGuildVotes,
  [Counter.moreGuildVotes]: notifyGuildVotes,
  [Counter.freeContestEntries](value) {
    RoleModel.ins().info.qxzbLessfreetimes = value;
  },
  [Counter.specialSkill]: (value) =>
    Observer.ins().notify(operationEvents.ADD_SPECIAL_SKILL_BUFF, [SPECIAL_SKILL_BUFF, value, 0]),
};

/** The server has changed a single counter. */
export function onCounterChanged(index: number, value: number): void {
  REACTIONS[index]?.(value);
}

/** Reacts to a counter that the server has sent together with all others. Only votes in the guild need a reaction. */
export function onCounterReceived(index: number): void {
  if (index === Counter.guildVotes || index === Counter.moreGuildVotes) notifyGuildVotes();
}
