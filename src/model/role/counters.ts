import { FactionEvent } from '../../core/events/FactionEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { Observer } from '../../core/Observer';
import { RoleModel } from './RoleModel';
import { roleHooks } from './roleHooks';

const notify = (name: string) => Observer.ins().notify(name);
const voted = () => notify(FactionEvent.PLAYER_FACTION_NUM);

/** What else happens when a single counter changes. */
const EFFECTS: Record<number, (value: number) => void> = {
  401: () => notify(operationEvents.PLAYER_MEDALNUM_UP),
  501(value) {
    RoleModel.ins().info.loginday = value;
    roleHooks.medalProgress.run('loginDays');
    notify(operationEvents.PLAYER_ACHIEVE_LOGINDAY_UP);
  },
  229(value) {
    RoleModel.ins().info.killbossnum = value;
    roleHooks.medalProgress.run('bossKills');
    notify(operationEvents.PLAYER_ACHIEVE_KILLBOSSNUM_UP);
  },
  503: () => notify(operationEvents.PLAYER_ACHIEVE_BATTLE_UP),
  358(value) {
    RoleModel.ins().info.strengnum = value;
    notify(operationEvents.PLAYER_ACHIEVE_STRENGNUM_UP);
  },
  404: voted,
  405: voted,
  604(value) {
    RoleModel.ins().info.qxzbLessfreetimes = value;
  },
  818: (value) => Observer.ins().notify(operationEvents.ADD_SPECIAL_SKILL_BUFF, [1203, value, 0]),
};

export function onCounterChanged(index: number, value: number): void {
  EFFECTS[index]?.(value);
}

/** Of many counters that come at once, only the guild's votes are told. */
export function onCounterReceived(index: number): void {
  if (index === 404 || index === 405) voted();
}
