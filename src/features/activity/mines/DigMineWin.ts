import { singleton } from '../../../core/BaseClass';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { shortClockText } from '../../../core/texts/times';
import { BaseView } from '../../../core/windows/BaseView';
import { digMineBinder, UI_DigMineItemView, UI_DigMineView } from '../../../gen/digMine';
import { Packages } from '../../../toolkit';
import { DigMineEvent } from './DigMineEvent';
import { DigMineItem } from './DigMineItem';
import { DigMineModel } from './DigMineModel';
import { DigMineRewardView } from './DigMineRewardView';
import { DigMineRobLogView } from './DigMineRobLogView';
import { DigMineRobView } from './DigMineRobView';
import { DigMineSelectView } from './DigMineSelectView';
import { DigMineService } from './DigMineService';

/** The window of the mining activity: the player's own mine, and those of other players whom he can rob. */
export class DigMineWin extends BaseView<UI_DigMineView> {
  /** The places of the other players. */
  private slots: readonly DigMineItem[] = [];

  constructor() {
    super(UI_DigMineView);
    digMineBinder.bindAll();
    Packages.bind(UI_DigMineItemView.URL, DigMineItem);
    this.modal = true;
  }

  override InitUI(): void {
    const { view } = this;
    const { m_item0, m_item1, m_item2, m_item3, m_item4, m_item5 } = view;
    this.slots = [m_item0, m_item1, m_item2, m_item3, m_item4, m_item5];
    view.m_refreshBtn.onClick(this, this.refresh);
    view.m_logBtn.onClick(this, () => singleton(DigMineRobLogView).open());
    view.m_digBtn.onClick(this, this.digOrClaim);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(DigMineEvent.UPDATE_MINE_INFO, this.fill);
    this.scope.on(DigMineEvent.UPDATE_DIG_MINE_REWARD, this.showDig);
    // A fight changes how often the player has robbed today, and which mines were robbed.
    this.scope.on(DigMineEvent.CloseDigMineRobFightAlert, () => DigMineService.ins().askForMines());
    DigMineService.ins().askForMines();
    this.fill();
    this.openRequestedReward();
  }

  override onReopened(): void {
    this.openRequestedReward();
  }

  /** Opens the reward, too, if the opening data ask for that. */
  private openRequestedReward(): void {
    if ((this.data as { openRewardView?: boolean } | null)?.openRewardView) this.digOrClaim();
  }

  private fill(): void {
    const { view } = this;
    const model = DigMineModel.ins();
    view.m_myItem.showOwn(model.getMyDigMineInfo());
    const mines = model.getDigMineInfoList();
    for (const [i, slot] of this.slots.entries()) {
      if (mines[i]) slot.showOther(mines[i], (mine) => singleton(DigMineRobView).open(mine));
      else slot.clear();
    }
    const { digs, robberies } = model.getMaxTimes();
    view.m_digTimes.text = `${model.getDigTimes()}/${digs}`;
    view.m_robTimes.text = `${model.getRobTimes()}/${robberies}`;
    this.showDig();
  }

  /** Shows the countdown while the player digs; else the button to start or to claim the reward. */
  private showDig(): void {
    const { m_digBtn: button, m_timeTxt } = this.view;
    const model = DigMineModel.ins();
    const end = model.getDigEndTime();
    const isDigging = end > GConst.MY_LOGIN_INFO.serverTime;
    button.visible = !isDigging;
    if (isDigging) {
      this.scope.countdown(end, this.showTime);
      return;
    }
    this.scope.stopCountdown(this.showTime);
    const hasReward = model.hasDigReward();
    button.title = hasReward ? ' 领取奖励' : ' 开始挖矿';
    button.m_isred.selectedIndex = hasReward ? 1 : 0;
    const [first, last] = model.getDigActivityTime();
    m_timeTxt.text = `活动时间：${first}点-${last}点`;
  }

  private showTime(secondsLeft: number): void {
    this.view.m_timeTxt.text = `挖矿中：${shortClockText(secondsLeft)}`;
  }

  /** Asks for other mines. */
  private refresh(): void {
    const model = DigMineModel.ins();
    const secondsToWait = model.refreshAt - GConst.MY_LOGIN_INFO.serverTime;
    if (secondsToWait > 0) {
      notices.tip(`${secondsToWait}秒后可刷新`);
      return;
    }
    model.startRefreshCooldown();
    DigMineService.ins().askForMines();
  }

  /** Shows the reward of the last dig, or lets the player start a new one. */
  private digOrClaim(): void {
    const model = DigMineModel.ins();
    if (model.hasDigReward()) singleton(DigMineRewardView).open();
    else if (model.getLeftDigTimes() === 0) notices.tip('今日剩余次数不足');
    else if (!model.isOpenNow()) notices.tip('不在活动时间');
    else singleton(DigMineSelectView).open();
  }
}
