import { ActivityEvent } from '../../core/events/ActivityEvent';
import { notices } from '../../core/notices';
import { BaseView } from '../../core/windows/BaseView';
import { SevendayBinder, type UI_Button1, UI_SevendayView } from '../../gen/Sevenday';
import { type LoginRewardRow, SevenDayModel } from '../../model/day/SevenDayModel';
import { ownItems } from '../../model/item/ownItems';
import { itemOf } from '../../model/item/SItem';
import { M2666Server } from '../../net/M2666Server';
import { flyFrom } from '../../ui/rewards';

/** The number of login days that the window shows is never higher than this. */
const MAX_DAYS = 10;
/** The page of a button's layout that shows it pressed down. */
const PRESSED = 2;
/** The pages of the layout for a day's reward. */
const State = { later: 0, claimable: 1, claimed: 2 } as const;

/** The window with the rewards for the first seven days on which the player logs in. */
export class SevenDayAwardView extends BaseView<UI_SevendayView> {
  /** For each day, whether its reward was claimed when the window was last drawn; null before the first time. */
  private shownClaims: readonly boolean[] | null = null;

  constructor() {
    super(UI_SevendayView);
    SevendayBinder.bindAll();
  }

  override InitUI(): void {
    for (const [i, button] of this.buttons.entries()) {
      button.onClick(this, () => this.claim(i));
      const grid = button.m_item;
      grid.isShowClickTips = false;
      grid.disableDrag();
    }
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(ActivityEvent.GET_SEVEN_DAY_AWARD, this.draw);
    this.shownClaims = null;
    this.draw();
  }

  private get buttons(): readonly UI_Button1[] {
    const { view } = this;
    return [view.m_cBtn0, view.m_cBtn1, view.m_cBtn2, view.m_cBtn3, view.m_cBtn4, view.m_cBtn5, view.m_cBtn6];
  }

  /** The rewards, ordered by day. */
  private get rows(): LoginRewardRow[] {
    return SevenDayModel.ins().getSevenDayCfg();
  }

  private draw(): void {
    const { sevenDayData, claims } = SevenDayModel.ins();
    if (!sevenDayData) return;
    const days = Math.min(sevenDayData.logindays, MAX_DAYS);
    const { rows } = this;
    for (const [i, button] of this.buttons.entries()) {
      const row = rows[i];
      button.visible = row !== undefined;
      if (!row) continue;
      this.showReward(button, row);
      button.m_c2.selectedIndex = getState(row, days, claims[i]);
      const isNewClaim = this.shownClaims !== null && claims[i] !== this.shownClaims[i];
      if (isNewClaim) flyFrom(button.m_item, row.sort[0]);
    }
    this.shownClaims = claims;
    const firstUnclaimed = this.buttons[claims.indexOf(false)];
    if (firstUnclaimed) firstUnclaimed.m_button.selectedIndex = PRESSED;
    this.view.m_txtDay0.text = `当前累计登陆<font color='#00FF00'>${days}</font>天`;
  }

  private showReward(button: UI_Button1, { sort: [itemId, count, bind = 1] }: LoginRewardRow): void {
    button.m_item.setData(Object.assign(itemOf(itemId), { bind }));
    button.m_num.text = `${count}`;
  }

  /** Sends a request for a day's reward. The server refuses it if the player hasn't logged in on enough days. */
  private claim(i: number): void {
    const row = this.rows[i];
    if (!row) return;
    if (ownItems.hasFreeCell()) M2666Server.ins().askOnce(140, 2, row.id);
    else notices.tip('包裹不足！');
  }
}

function getState({ id: day }: LoginRewardRow, loginDays: number, isClaimed: boolean): number {
  if (isClaimed) return State.claimed;
  return loginDays >= day ? State.claimable : State.later;
}
