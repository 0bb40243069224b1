import { featurePopups } from '../../../core/windows/featurePopups';
import type { Page } from '../../../core/windows/Panel';
import type { UI_ZhuanShengView, UI_ZSTabBtn } from '../../../gen/ZhuanSheng';
import { itemOf } from '../../../model/item/SItem';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { TurnModel } from '../../../model/role/TurnModel';
import type { ReincarnationInfoRow, TurnVo } from '../../../model/role/turnTasks';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { showRewards } from '../../../ui/rewards';
import { StarTrack } from './StarTrack';

/** Effect behind the stars. */
const BACKDROP = 6001;
/** Effect when the player reaches a reincarnation level. */
const REBORN = 5001;
/** How many of the next reincarnation levels are always listed. */
const AHEAD = 2;
/** Means that no certain reincarnation level was asked for. */
const NONE = -1;

/** The page of the reincarnation levels: their tasks, what they bring, and their gifts. */
export class TurnPage implements Page {
  /** The next reincarnation level, or the highest one if the player has it. */
  private dingTurnLv = 1;
  /** Whether the player has the highest reincarnation level. */
  private isMaxTurn = false;
  /** The levels in the list of tabs. */
  private zsTabList: readonly ReincarnationInfoRow[] = [];
  /** The level that the page shows. */
  private currClickTurnLv = 0;
  /** The tasks of the shown level. */
  private taskAry: readonly TurnVo[] = [];
  /** The advantages of the shown level, one line each. */
  private zsRewardAry: readonly string[] = [];
  /** Whether a new level must be celebrated as soon as the flying spark has arrived at its star. */
  private isUPeff = false;
  private readonly track: StarTrack;
  private readonly backdrop: UiEffect;
  private readonly rebirth: UiEffect;

  constructor(
    private readonly view: UI_ZhuanShengView,
    /** Called when the celebration of a new level is over. */
    private readonly onReborn: () => void,
  ) {
    this.track = new StarTrack(view);
    this.backdrop = new UiEffect(view.m_playMode);
    this.rebirth = new UiEffect(view.m_mode);
    view.m_list.itemRenderer = (i, cell) =>
      cell.setData(this.taskAry[i], this.dingTurnLv, this.currClickTurnLv, this.isMaxTurn);
    view.m_tabList.itemRenderer = (i, cell) => this.showLevel(this.zsTabList[i].level, cell);
    view.m_tabList.listen('clickItem', this, ({ index }) => this.onTabBtnClick(index));
    view.m_msgList.itemRenderer = (i, cell) => {
      cell.m_txt.text = this.zsRewardAry[i];
    };
    view.m_getBtn.onClick(this, this.takeGift);
  }

  /** Shows the page. `data.zhuan` is the level to look at; without it, the next level shows. */
  show(data?: unknown): void {
    this.backdrop.loop(BACKDROP);
    this.onShowTurn((data as { zhuan?: number } | null | undefined)?.zhuan ?? NONE);
  }

  hide(): void {
    this.track.clear();
    this.backdrop.clear();
    this.rebirth.clear();
    this.view.m_upBtn.alpha = 1;
    this.isUPeff = false;
  }

  /** Updates the page after the player has made progress in a task. */
  onUpPanel(): void {
    if (this.track.isPlaying) return;
    this.view.m_tabList.refresh();
    this.view.m_list.refresh();
    this.upTaskOpenCond();
    this.upState();
  }

  /** Shows which tasks are claimed. If the player has just claimed one, a spark flies to its star first. */
  onLightStart(): void {
    if (!TurnModel.ins().isSendReward) {
      this.onUpPanel();
      return;
    }
    this.track.fly(() => {
      this.onUpPanel();
      if (this.isUPeff) this.playUpEffect();
    });
  }

  /** Celebrates that the player has reached a new level. */
  playUpEffect(): void {
    this.isUPeff = true;
    if (this.track.isPlaying) return;
    this.isUPeff = false;
    this.view.m_upBtn.alpha = 0;
    this.rebirth.play(REBORN, {}, () => {
      this.view.m_upBtn.alpha = 1;
      this.onReborn();
    });
  }

  /** Shows the gift of a level, which the player has just received. 0 stands for the level that the page shows. */
  showGift(turn: number): void {
    const reward = TurnModel.ins().getTurnInfoCfgByLv(turn || this.currClickTurnLv)?.reward ?? [];
    featurePopups.open('RewardBoxView', (alert) =>
      alert.upData(reward.map(([item, count]) => itemOf(item, count))),
    );
  }

  /** Lists the levels, and selects the one that was asked for, or else the next one. */
  private onShowTurn(asked: number): void {
    const turn = TurnModel.ins();
    const { zslevel } = RoleModel.ins().info;
    const { m_tabList } = this.view;
    this.zsTabList = turn
      .getTurnAllInfo()
      .filter(({ preview, level }) => preview === 1 || level <= Math.max(zslevel + AHEAD, asked));
    this.isMaxTurn = zslevel === turn.maxZhuanLv;
    this.dingTurnLv = turn.getRealLv(zslevel + 1);
    // Right after a new level, the page still shows that level, so that the player can claim its gift.
    const current = turn.isStopRefReward ? zslevel : this.dingTurnLv;
    const target = asked > 0 ? asked : current;
    const index = Math.max(
      this.zsTabList.findLastIndex(({ level }) => level === target),
      0,
    );
    m_tabList.numItems = this.zsTabList.length;
    m_tabList.selectedIndex = index;
    m_tabList.scrollTo(Math.min(Math.max(index - 2, 0), this.zsTabList.length - 1), {
      animated: true,
      asFirst: true,
    });
    this.onTabBtnClick(index);
  }

  private showLevel(level: number, tab: UI_ZSTabBtn): void {
    const turn = TurnModel.ins();
    const name = turn.numeral(level);
    tab.m_levelTxt1.text = name;
    tab.m_levelTxt2.text = name;
    tab.m_c1.selectedIndex = name.length > 1 ? 1 : 0;
    const isNext = level === this.dingTurnLv && !this.isMaxTurn;
    const isReached = level <= this.dingTurnLv;
    const isRed = isNext ? turn.hasTurnRed() : isReached && !turn.isGetLiBao(level);
    tab.m_isRed.selectedIndex = isRed ? 1 : 0;
  }

  /** Shows a level of the list. */
  private onTabBtnClick(index: number): void {
    const row = this.zsTabList[index];
    if (!row) return;
    const turn = TurnModel.ins();
    const { view } = this;
    this.currClickTurnLv = row.level;
    this.taskAry = turn.getTaskArr(row.level);
    this.zsRewardAry = row.newText ?? [];
    view.m_list.numItems = this.taskAry.length;
    view.m_list.scrollToTop();
    view.m_levelTxt.text = turn.numeral(row.level);
    view.m_msgList.numItems = this.zsRewardAry.length;
    showRewards(view.m_itemList, row.reward ?? []);
    this.upState();
    this.upTaskOpenCond();
  }

  /** If the player's ordinary level is too low for the next reincarnation, shows that instead of the tasks. */
  private upTaskOpenCond(): void {
    const { m_turnOpenTip, m_list } = this.view;
    const isPassed = this.isMaxTurn || this.currClickTurnLv < this.dingTurnLv;
    const missing = isPassed ? 0 : TurnModel.ins().getOneTurnOpenDisLevel(this.dingTurnLv);
    m_turnOpenTip.visible = missing > 0;
    m_list.visible = missing <= 0;
    m_turnOpenTip.text = `再升${missing}级开启`;
  }

  /** Shows the earned stars, and whether the gift can be claimed. */
  private upState(): void {
    const turn = TurnModel.ins();
    const { view, currClickTurnLv: level, dingTurnLv, isMaxTurn } = this;
    const count = this.taskAry.length;
    const isPassed = isMaxTurn || level < dingTurnLv;
    const isFar = !isPassed && level > dingTurnLv;
    const lit = this.countStars(isPassed, isFar);
    const isReady = !isPassed && lit === count;
    view.m_c6.selectedIndex = isFar ? 1 : 0;
    view.m_c1.selectedIndex = isReady ? 1 : 0;
    this.track.show(lit, count);
    const isTaken = isPassed && turn.isGetLiBao(level);
    const isDue = isReady || (isPassed && !isTaken);
    view.m_c5.selectedIndex = isTaken ? 1 : 0;
    view.m_getBtn.enabled = isDue;
    view.m_getBtn.grayed = !isDue;
    view.m_getBtn.m_isRed.selectedIndex = isDue ? 1 : 0;
  }

  /**
   * Counts the lit stars: all for a level that the player has reached, none for levels after the next one (`isFar`).
   */
  private countStars(isPassed: boolean, isFar: boolean): number {
    if (isPassed) return this.taskAry.length;
    if (isFar) return 0;
    const { turnReward } = TurnModel.ins();
    return this.taskAry.filter(({ index }) => turnReward.includes(index)).length;
  }

  private takeGift(): void {
    if (this.currClickTurnLv > 0) MyDetailService.ins().claimTurnGift(this.currClickTurnLv);
  }
}
