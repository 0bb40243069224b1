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

const DONE = 1;
const SECOND = 1000;

const tell = <Args extends unknown[]>(name: EventName<Args>, ...args: Args) =>
  Observer.ins().notify(name, args as never);

/** Tells the panel first, then whoever shows a red dot. */
function tellNews<Args extends unknown[]>(name: EventName<Args>, ...args: Args): void {
  tell(name, ...args);
  tell(operationEvents.ACTIVITY_RED_UPDATE);
}

const model = () => BenefitsModel.ins();

/** Hands on how a claim went; the flight into the bag tells of a success. */
const result =
  (name: EventName<[code: number]>): SubReply =>
  (text) => {
    const code = numberOf(text);
    if (code !== DONE) M2666Server.ins().showRefusal(code);
    tell(name, code);
  };

/** A gift for time online comes without a word of the server: its red mark lights by itself. */
const onlineGifts = {
  await(): void {
    TimerManager.once(model().onlineWait * SECOND, onlineGifts, onlineGifts.tell);
  },

  tell(): void {
    tell(operationEvents.ACTIVITY_RED_UPDATE);
    onlineGifts.await();
  },
};

/** Replies about the daily rewards, by type and sub-type; a malformed one leaves what is known. */
const REPLIES: Readonly<Record<number, Readonly<Record<number, SubReply>>>> = {
  6: {
    1(_text, info) {
      if (!info) return;
      model().setOnlineInfo(info);
      tellNews(BenefitsEvent.GET_ONLINE_AWAED_MESSAGE, info);
      onlineGifts.await();
    },
  },
  29: {
    1: result(BenefitsEvent.GET_SIGN_RESULT),
    2(_text, info) {
      if (!info) return;
      model().setSignInfo(info);
      tellNews(BenefitsEvent.GET_SIGN_PANEL_UPDATE);
    },
    3(text) {
      const value = numberOf(text);
      if (value > 0) model().again = true;
      tellNews(operationEvents.UPDATE_SIGN_AGAIN, value);
    },
    4(text) {
      const boxes = parseList(text);
      if (!boxes) return;
      model().setAwardData(boxes);
      tellNews(BenefitsEvent.GET_SIGN_PANEL_AWARD);
    },
    5: result(BenefitsEvent.GET_SIGN_AWARD_RESULT),
  },
  140: {
    1(_text, info) {
      if (!info) return;
      SevenDayModel.ins().setData(info);
      RoleModel.ins().info.loginday = numberOf(info.logindays);
      tellNews(ActivityEvent.GET_SEVEN_DAY_AWARD);
      // The icon goes with the last reward.
      tell(operationEvents.UPDATE_ACTIVITY_ICON);
    },
  },
  142: {
    1(text) {
      model().setLevelAwardData(numberOf(text));
      tellNews(operationEvents.GRADEGIFT_RECEIVE_REWARD);
    },
  },
  143: {
    1(_text, info) {
      if (!info) return;
      model().setOfflineData(info);
      tellNews(operationEvents.OFFLINE_PANEL_UPDATE);
    },
  },
};

export function answerBenefits(): void {
  for (const [type, replies] of Object.entries(REPLIES))
    for (const [sub, reply] of Object.entries(replies))
      M2666Server.ins().onReply(Number(type), Number(sub), reply);
}
