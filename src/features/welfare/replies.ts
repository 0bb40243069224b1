import { ActivityEvent } from '../../core/events/ActivityEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { type EventName, Observer } from '../../core/Observer';
import { numberOf, parseList } from '../../core/parseJson';
import { TimerManager } from '../../core/TimerManager';
import { SevenDayModel } from '../../model/day/SevenDayModel';
import { RoleModel } from '../../model/role/RoleModel';
import { M2666Server } from '../../net/M2666Server';
import type { SubReply } from '../../net/plainReplies';
import { BenefitsEvent } from './BenefitsEvent';
import { BenefitsModel } from './BenefitsModel';

/** Result code for success. */
const SUCCESS = 1;
const SECOND_MS = 1000;

function notify<Args extends unknown[]>(name: EventName<Args>, ...args: Args): void {
  Observer.ins().notify(name, args);
}

/** Announces an event, and then updates the red dots. */
function notifyWithRedDots<Args extends unknown[]>(name: EventName<Args>, ...args: Args): void {
  notify(name, ...args);
  notify(operationEvents.ACTIVITY_RED_UPDATE);
}

const model = () => BenefitsModel.ins();

/**
 * Creates a handler for answers that contain only a result code. The handler announces the code. If it isn't success,
 * it also shows a notice.
 */
const announceResult =
  (name: EventName<[code: number]>): SubReply =>
  (text) => {
    const code = numberOf(text);
    if (code !== SUCCESS) M2666Server.ins().showRefusal(code);
    notify(name, code);
  };

/**
 * A timer for the next gift for time online. The server sends no message when the player can claim it, so the client
 * updates the red dots itself.
 */
const onlineGiftTimer = {
  start(): void {
    TimerManager.once(model().secondsToNextGift * SECOND_MS, onlineGiftTimer, onlineGiftTimer.onReached);
  },

  onReached(): void {
    notify(operationEvents.ACTIVITY_RED_UPDATE);
    onlineGiftTimer.start();
  },
};

const handleOnlineGifts: SubReply = (_text, info) => {
  if (!info) return;
  model().setOnlineInfo(info);
  notifyWithRedDots(BenefitsEvent.GET_ONLINE_AWAED_MESSAGE, info);
  onlineGiftTimer.start();
};

const handleSignIns: SubReply = (_text, info) => {
  if (!info) return;
  model().setSignInfo(info);
  notifyWithRedDots(BenefitsEvent.GET_SIGN_PANEL_UPDATE);
};

/** Handles the answer to the second claim of today's sign-in reward. */
const handleSecondClaim: SubReply = (text) => {
  const value = numberOf(text);
  if (value > 0) model().again = true;
  notifyWithRedDots(operationEvents.UPDATE_SIGN_AGAIN, value);
};

const handleChests: SubReply = (text) => {
  const chests = parseList(text);
  if (!chests) return;
  model().setAwardData(chests);
  notifyWithRedDots(BenefitsEvent.GET_SIGN_PANEL_AWARD);
};

const handleFirstSevenDays: SubReply = (_text, info) => {
  if (!info) return;
  SevenDayModel.ins().setData(info);
  RoleModel.ins().info.loginday = numberOf(info.logindays);
  notifyWithRedDots(ActivityEvent.GET_SEVEN_DAY_AWARD);
  // The icon of this activity disappears after the last reward was claimed, so update the icons.
  notify(operationEvents.UPDATE_ACTIVITY_ICON);
};

const handleLevelGifts: SubReply = (text) => {
  model().setLevelAwardData(numberOf(text));
  notifyWithRedDots(operationEvents.GRADEGIFT_RECEIVE_REWARD);
};

const handleOfflineReward: SubReply = (_text, info) => {
  if (!info) return;
  model().setOfflineData(info);
  notifyWithRedDots(operationEvents.OFFLINE_PANEL_UPDATE);
};

/** Registers the handlers for the server's answers about daily rewards. Answers that aren't valid JSON are ignored. */
export function handleBenefitReplies(): void {
  const server = M2666Server.ins();
  server.onReply(6, 1, handleOnlineGifts);
  server.onReply(29, 1, announceResult(BenefitsEvent.GET_SIGN_RESULT));
  server.onReply(29, 2, handleSignIns);
  server.onReply(29, 3, handleSecondClaim);
  server.onReply(29, 4, handleChests);
  server.onReply(29, 5, announceResult(BenefitsEvent.GET_SIGN_AWARD_RESULT));
  server.onReply(140, 1, handleFirstSevenDays);
  server.onReply(142, 1, handleLevelGifts);
  server.onReply(143, 1, handleOfflineReward);
}
