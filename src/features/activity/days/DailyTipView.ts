import { ConfigData } from '../../../core/ConfigData';
import { GameEvent } from '../../../core/events/GameEvent';
import { ResUrl } from '../../../core/ResUrl';
import { serverDate } from '../../../core/serverDate';
import { twoDigits } from '../../../core/texts/times';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage } from '../../../engine';
import { DailyTipBinder, UI_DailyTipView } from '../../../gen/DailyTip';
import { isActivityMap, joinActivity, RED_BAGS } from '../../../ui/joinRoutes';
import { showRewards } from '../../../ui/rewards';
import { DailyService } from './DailyService';
import { joinAct } from './joinAct';
import { NOTICE_MS, RED_SECONDS, type Reminder } from './reminders';

/** Distance from the right edge of the stage. */
const RIGHT_MARGIN = 250;
/** Three lines of activity icons are drawn over this window. This is the lower edge of their countdowns. */
const BELOW_ICONS = 228;

/** A small window that reminds the player of an activity when it begins, and lets him join it. */
export class DailyTipView extends BaseView<UI_DailyTipView> {
  declare data: Reminder | null;
  /** The size of the stage when the window was placed last; `undefined` before the first time. */
  private stageSize: { width: number; height: number } | undefined;

  constructor() {
    super(UI_DailyTipView);
    DailyTipBinder.bindAll();
    this.isEsc = false;
    this.staysBelow = true;
  }

  override InitUI(): void {
    this.setDragArea(this.view.m_icon);
    this.view.m_close.onClick(this, () => this.hide());
    this.view.m_trans.onClick(this, this.join);
  }

  override onShown(): void {
    this.scope.on(GameEvent.CHANGE_MAP, this.hideDuringActivity);
    this.scope.once(NOTICE_MS, this.hide);
    // The server's list names the activity's route, and says whether it is open.
    DailyService.ins().followList(this.scope);
    this.place();
    this.fill();
  }

  override onReopened(): void {
    this.fill();
  }

  override onResize(): void {
    this.place();
  }

  /** The player has joined this activity or another one: he needs no reminder. */
  private hideDuringActivity(): void {
    if (isActivityMap()) this.hide();
  }

  /**
   * Places the window in the middle of the height the first time. Later it stays where the player has moved it: at the
   * same distance from the right edge, and at the same part of the height, also when the stage changes its size.
   */
  private place(): void {
    const { width, height } = Stage;
    const before = this.stageSize;
    if (before) {
      this.setXY(this.x + width - before.width, Math.floor((this.y * height) / before.height));
    } else {
      const middle = Math.floor((height - this.height) / 2);
      this.setXY(width - this.width - RIGHT_MARGIN, Math.max(middle, BELOW_ICONS));
    }
    this.stageSize = { width, height };
  }

  private get row() {
    return ConfigData.ins().DailyAct[this.data?.id ?? 0];
  }

  private fill(): void {
    const { view, row, data } = this;
    if (!row || !data) return;
    view.m_name.text = row.name;
    view.m_icon.m_icon.url = ResUrl.getUiImageUrl(row.pic, 'activity');
    view.m_des.text = row.preDes;
    view.m_time.text = data.isRed === 1 ? redBagHours(data) : (data.item?.time ?? hoursText(row.time));
    showRewards(view.m_itemlist, row.awards);
  }

  private join(): void {
    const { row, data } = this;
    if (!row || !data) return;
    data.isFollowed = true;
    const route = data.isRed === 1 ? RED_BAGS : Number(data.avater);
    if (route) joinActivity(route);
    else joinAct(row);
  }
}

/** The hours of the red bag activity. The server announces its beginning. */
function redBagHours({ time = 0 }: Reminder): string {
  return `${clockAt(time)}-${clockAt(time + RED_SECONDS)}`;
}

/** The time of day of a server second, such as 20:05. */
function clockAt(time: number): string {
  const { hours, minutes } = serverDate(time);
  return `${twoDigits(hours)}:${twoDigits(minutes)}`;
}

function hoursText([hour, minute, endHour, endMinute]: readonly number[]): string {
  return `${twoDigits(hour)}:${twoDigits(minute)}-${twoDigits(endHour)}:${twoDigits(endMinute)}`;
}
