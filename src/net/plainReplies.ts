import { ForgeEvent } from '../core/events/ForgeEvent';
import { operationEvents as events } from '../core/events/operationEvents';
import { GConst } from '../core/GConst';
import { Logger } from '../core/Logger';
import { type EventName, Observer } from '../core/Observer';
import { numberOf } from '../core/parseJson';

/** Handles the answer to a sub-command. `object` is null if the text isn't a JSON object. */
export type SubReply = (text: string, object: Record<string, unknown> | null) => void;

type Fields = Record<string, unknown>;

/** The style of the message at the end of a match: one of `MessageType`. */
const CENTRE = 14;
/** The kind of progress bar that is shown while the player worships. */
const WORSHIP = 0;

function tell<Args extends unknown[]>(name: EventName<Args>, ...args: Args): void {
  Observer.ins().notify(name, args);
}

/** Creates a handler that ignores texts without a JSON object. */
const withObject =
  (reply: (fields: Fields) => void): SubReply =>
  (_text, object) => {
    if (object) reply(object);
  };

/** Handlers for sub-commands that only announce an event. The keys are the type and the sub-type. */
export const plainReplies: Readonly<Record<string, SubReply>> = {
  '18/3': withObject(({ time }) => tell(events.REDBAGRAIN_DOWNTIME, 1, numberOf(time))),
  '20/10': withObject(({ entry }) => tell(events.WORLD_BOSS_DIE_UPDATE, Math.trunc(numberOf(entry)))),
  '24/1': (text) => tell(events.NOTIFY_PROGRESS_BAR, 1000 * numberOf(text), WORSHIP),
  '32/2': () => tell(events.SHOW_TITLELVUP_EFF),
  '34/1': (text) => tell(events.GET_ONLINEBENEFITS_RECHARGE, numberOf(text)),
  '34/2': () => tell(events.ONLINEBENEFITSRECHARGE),
  '46/1': (_text, object) => Logger.log('strobj: ', JSON.stringify(object)),
  '59/2': () => tell(events.LOGIN_TODAY_FIRST),
  '70/1'(text) {
    tell(ForgeEvent.ENCHANTING_UPDATE, numberOf(text));
    tell(events.THE_RED_UPDATE);
  },
  '70/2': withObject(({ activation, index }) => {
    if (activation && index) tell(events.ENCHANTING_ACTIVATION_UPDATE, numberOf(index));
  }),
  '70/3': () => tell(events.ENCHANTING_ACTIVATION_UPDATE),
  '75/1'(text) {
    GConst.curDoubleId = Number.parseInt(text, 10) || 0;
    tell(events.CHANGE_DOUBLE_SCORE);
  },
  '87/1'(text) {
    if (text !== '1') return;
    GConst.opengm = true;
    tell(events.DEBUG_DISPATCH);
  },
  '116/4': withObject((record) => tell(events.ALERT_KFMATCH_REVIVE, record)),
  '116/11': withObject(({ flag }) => tell(events.SHOWMESSAGE, CENTRE, flag ? '大哥您赢了' : '您惜败了')),
  '116/13': withObject(({ time }) => tell(events.UDPATE_PRE_LEFTTIP_CONTENT, numberOf(time))),
  '116/14': withObject(({ time }) => tell(events.REDBAGRAIN_DOWNTIME, 1, numberOf(time), 2)),
  '116/17': withObject((record) => tell(events.UPDATE_KFMATCHSUB_INFO, record)),
  '145/2': () => Logger.log('领取勋章等级'),
};
