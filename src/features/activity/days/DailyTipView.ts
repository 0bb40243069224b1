import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { GOperation } from '../../../core/GOperation';
import { notices } from '../../../core/notices';
import { ResUrl } from '../../../core/ResUrl';
import { serverDate } from '../../../core/serverDate';
import { two } from '../../../core/two';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage } from '../../../engine';
import { DailyTipBinder, UI_DailyTipView } from '../../../gen/DailyTip';
import { EscortModel } from '../../../model/map/EscortModel';
import { M2666Server } from '../../../net/M2666Server';
import { joinActivity } from '../../../ui/joinRoutes';
import { showRewards } from '../../../ui/rewards';
import { joinAct } from './joinAct';

/** What is announced. */
export interface Reminder {
  id: number;
  /** 1 for red bags, which fall for some minutes from `time` on. */
  isRed?: number;
  time?: number;
  /** How it is joined, and its hours, where the server has told them. */
  avater?: number | string;
  item?: { time: string };
}

const FROM_RIGHT = 250;
/** Then the icon of the activities is reminder enough. */
const STAYS_MS = 30_000;
const RED_SECONDS = 300;
/** Type and sub-type of the signed channel that lead to the red bags. */
const [GO, THERE] = [18, 2];

function clockAt(seconds: number): string {
  const { hours, minutes } = serverDate(seconds);
  return `${two(hours)}:${two(minutes)}`;
}

/** The player is on the map of an activity. */
export const isAtActivity = (): boolean =>
  Object.values(ConfigData.ins.DailyAct).some(({ mapid }) => mapid === GConst.curSceneId);

/** Announces an activity beside the fight, and leads to it. */
export class DailyTipView extends BaseView<UI_DailyTipView> {
  declare data: Reminder | null;
  /** The stage for which it was placed. */
  private stage: { width: number; height: number } | undefined;

  constructor() {
    super(UI_DailyTipView);
    DailyTipBinder.bindAll();
    this.isEsc = false;
  }

  override InitUI(): void {
    this.setDragArea(this.view.m_icon);
    this.view.m_close.onClick(this, () => this.hide());
    this.view.m_trans.onClick(this, this.go);
  }

  override onShown(): void {
    // Who takes part in it, or in another, has chosen.
    this.scope.on(GOperation.CHANGE_MAP, () => {
      if (isAtActivity()) this.hide();
    });
    this.scope.once(STAYS_MS, this.hide);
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
    else this.setXY(width - this.width - FROM_RIGHT, Math.floor((height - this.height) / 2));
    this.stage = { width, height };
  }

  private get row() {
    return ConfigData.ins.DailyAct[this.data?.id ?? 0];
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
        : (item?.time ?? `${two(hour)}:${two(minute)}-${two(endHour)}:${two(endMinute)}`);
    showRewards(view.m_itemlist, row.awards);
  }

  private go(): void {
    const { row, data } = this;
    if (!row || !data) return;
    if (data.isRed === 1) {
      if (EscortModel.ins().isYaBiaoing()) notices.tip('当前正在运镖，无法切换地图');
      else M2666Server.ins().reqCMD2666(GO, THERE, '1');
    } else if (data.avater) joinActivity(Number(data.avater));
    else joinAct(row);
  }
}
