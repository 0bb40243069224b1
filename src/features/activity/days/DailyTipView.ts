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

const FROM_RIGHT = 250;
/** Lower edge of three lines of activity icons with their countdowns, which are drawn over this window. */
const BELOW_ICONS = 228;

function clockAt(seconds: number): string {
  const { hours, minutes } = serverDate(seconds);
  return `${twoDigits(hours)}:${twoDigits(minutes)}`;
}

/** Announces an activity beside the fight, and leads to it. */
export class DailyTipView extends BaseView<UI_DailyTipView> {
  declare data: Reminder | null;
  /** The stage for which it was placed. */
  private stage: { width: number; height: number } | undefined;

  constructor() {
    super(UI_DailyTipView);
    DailyTipBinder.bindAll();
    this.isEsc = false;
    this.staysBelow = true;
  }

  override InitUI(): void {
    this.setDragArea(this.view.m_icon);
    this.view.m_close.onClick(this, () => this.hide());
    this.view.m_trans.onClick(this, this.go);
  }

  override onShown(): void {
    // Who takes part in it, or in another, has chosen.
    this.scope.on(GameEvent.CHANGE_MAP, () => {
      if (isActivityMap()) this.hide();
    });
    this.scope.once(NOTICE_MS, this.hide);
    // The list says how the activity is joined, and whether the server has opened it.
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

  /** Keeps its distance from the right edge, and its height in proportion. */
  private place(): void {
    const { width, height } = Stage;
    const before = this.stage;
    if (before) this.setXY(this.x + width - before.width, Math.floor((this.y * height) / before.height));
    else {
      const middle = Math.floor((height - this.height) / 2);
      this.setXY(width - this.width - FROM_RIGHT, Math.max(middle, BELOW_ICONS));
    }
    this.stage = { width, height };
  }

  private get row() {
    return ConfigData.ins().DailyAct[this.data?.id ?? 0];
  }

  private fill(): void {
    const { view, row, data } = this;
    if (!row || !data) return;
    const { time = 0, isRed, item } = data;
    const [hour, minute, endHour, endMinute] = row.time;
    view.m_name.text = row.name;
    view.m_icon.m_icon.url = ResUrl.getUiImageUrl(row.pic, 'activity');
    view.m_des.text = row.preDes;
    view.m_time.text =
      isRed === 1
        ? `${clockAt(time)}-${clockAt(time + RED_SECONDS)}`
        : (item?.time ??
          `${twoDigits(hour)}:${twoDigits(minute)}-${twoDigits(endHour)}:${twoDigits(endMinute)}`);
    showRewards(view.m_itemlist, row.awards);
  }

  private go(): void {
    const { row, data } = this;
    if (!row || !data) return;
    const route = data.isRed === 1 ? RED_BAGS : Number(data.avater);
    if (route) joinActivity(route);
    else joinAct(row);
  }
}
