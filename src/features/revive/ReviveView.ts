import { ItemConst } from '../../core/constants/ItemConst';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { TowerEvent } from '../../core/events/TowerEvent';
import { notices } from '../../core/notices';
import { ResUrl } from '../../core/ResUrl';
import { serverDate, serverNow } from '../../core/serverDate';
import { TimerManager } from '../../core/TimerManager';
import { Lang } from '../../core/texts/Lang';
import { timeText } from '../../core/texts/times';
import { ZelLang } from '../../core/texts/ZelLang';
import { BaseView } from '../../core/windows/BaseView';
import { ReviveBinder, UI_ReviveView } from '../../gen/Revive';
import { IllusionStay } from '../../model/map/IllusionStay';
import { RoleModel } from '../../model/role/RoleModel';
import { LONGEST_ANSWER_MS } from '../../net/Question';
import { tower } from '../../play/tower';
import { escapeMarkup } from '../../toolkit';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent } from '../../world/events';
import { SceneService } from '../../world/SceneService';
import { leaveTeamTower } from '../dungeon/tower/leaveTeamTower';
import { findRule, Page, Place, type RevivalRule, teamTowerPrice, worldBossPrice } from './revivalRules';

/** The server's message about the player's death. The numbers without a name aren't used. */
type DeathMessage = [
  number,
  number,
  maxRevivals: number,
  usedRevivals: number,
  number,
  price: number,
  killer: string,
  freeRevivals: number,
];

/** Seconds between the payment of a revival in place and the revival. */
const GOLD_TIME = 3;
const SECOND_MS = 1000;
/** Time between two attempts to load the window. */
const RELOAD_MS = 3000;
/** Longer names of killers lose the part in parentheses. */
const MAX_NAME_LENGTH = 6;
const REVIVE_SAFE = '安全复活';
const REVIVE_HERE = '原地复活';

/**
 * Opens when the player has died. He chooses where he is revived. If he doesn't, most maps revive him after some time.
 * The window stays open until he lives or is on another map, because nothing else lets him ask for a revival.
 */
export class ReviveView extends BaseView<UI_ReviveView> {
  /** The rule for the map on which the player died. */
  private rule: RevivalRule | undefined;
  /**
   * Seconds until the player is revived automatically. On maps for automatic fights, seconds until he may be revived.
   */
  private timeindex = 0;
  /** Seconds until a paid revival. */
  private goldTimes = GOLD_TIME;
  /** Price of a revival in place, in ingots. */
  private needGold = 0;
  /** Closes the question whether the player really wants to leave the map. */
  private closeQuestion = () => {};

  constructor() {
    super(UI_ReviveView);
    this.modal = true;
    this.isEsc = false;
    this.center(true);
    ReviveBinder.bindAll();
  }

  override InitUI(): void {
    const { m_revivebtn1, m_revivebtn2, m_btnExit, m_costMoney } = this.view;
    m_revivebtn1.onClick(this, this.onSafeClick);
    m_revivebtn2.onClick(this, this.onHereClick);
    m_btnExit.onClick(this, this.leaveTower);
    m_costMoney.m_icon.url = ResUrl.getItemIconUrlByid(ItemConst.YUAN_BAO);
  }

  override show(): void {
    super.show();
    // `onShown` would be too late: the player may be revived while the window is still loading.
    this.scope.on(operationEvents.GET_REVIVE, this.hide);
    this.scope.on(GameEvent.CHANGE_MAP, this.hide);
  }

  override onShown(): void {
    this.scope.on(TowerEvent.TEAM_FALLEN, this.showTeamRevivals);
    this.notify(SceneEvent.UPDATE_ATTACK, 0);
  }

  /** Shows the data of a death, and starts the countdown. */
  override onUpdate(): void {
    const { view } = this;
    const [, , maxRevivals, usedRevivals, , price, killer, freeRevivals] = this.data as DeathMessage;
    this.rule = findRule(freeRevivals) ?? this.rule;
    const { page = Page.ordinary, seconds = 0 } = this.rule ?? {};
    this.needGold = page === Page.teamTower ? teamTowerPrice() : price;
    this.goldTimes = GOLD_TIME;
    this.stopTimers();
    this.showPaidRevival(false);
    this.enableButtons(true);
    view.m_c1.selectedIndex = page;
    view.m_Timetxt.text = deathTimeText();
    view.m_Killertxt.text = page === Page.worldBoss ? bossKillerText(killer) : killerText(killer);
    view.m_CostTxt.text = `${this.needGold}`;
    view.m_costNum.text = `${worldBossPrice()}`;
    view.m_ReviveTimesTxt.text = `${maxRevivals - usedRevivals}`;
    view.m_txtReTimes.text = `免费复活剩余：<font color='#00FF00'>${freeRevivals}</font>次`;
    this.showTeamRevivals(0);
    view.m_revivebtn1.title = REVIVE_SAFE;
    this.timeindex = seconds;
    if (seconds === 0) return;
    this.showTime();
    this.scope.loop(SECOND_MS, this.countDown);
  }

  override onHide(): void {
    this.closeQuestion();
  }

  /** Loads the window again and again: without it, the player can't be revived. */
  protected override onLoadFailed(): void {
    super.onLoadFailed();
    TimerManager.once(RELOAD_MS, this, this.showAgain);
  }

  private showAgain(): void {
    if (BaseSceneManager.myPlayer.isDead()) this.show();
  }

  // The automatic revival

  private countDown(turns = 1): void {
    this.timeindex = Math.max(this.timeindex - turns, 0);
    this.showTime();
    if (this.timeindex > 0) return;
    TimerManager.clear(this, this.countDown);
    // On maps for automatic fights, the player isn't revived automatically.
    if (this.rule?.page !== Page.hangUp) this.revive(this.rule?.place ?? Place.safe);
  }

  /** Writes the seconds that are left into the text of the present page, or onto its button. */
  private showTime(): void {
    const { view, timeindex: seconds } = this;
    const secondsText = seconds > 0 ? `(${seconds}秒)` : '';
    const buttonTitle = seconds > 0 ? `${REVIVE_SAFE}(${seconds})` : REVIVE_SAFE;
    switch (this.rule?.page) {
      case Page.hangUp:
        view.m_freeTime.text = secondsText;
        view.m_revivebtn1.title = buttonTitle;
        break;
      case Page.ordinary:
        view.m_revivebtn1.title = buttonTitle;
        break;
      case Page.worldBoss:
        view.m_countTime.text = seconds > 0 ? `${seconds}` : '';
        break;
      case Page.sentBack:
        view.m_qzTimeTxt.text = `${seconds}`;
        break;
      default:
        view.m_ReviveTimeTxt.text = secondsText;
    }
  }

  /**
   * For the tower for teams: shows how many revivals the team has left. If all members are dead, they must leave after
   * `secondsLeft`; otherwise that is 0.
   */
  private showTeamRevivals(secondsLeft: number): void {
    const warning = secondsLeft > 0 ? `　玩家全部阵亡，将于${secondsLeft}秒后退出副本` : '';
    this.view.m_txtRiliveTime.text = `剩余复活次数：${tower.reliveTime}${warning}`;
  }

  // The revival in a safe area

  /** Revives the player in a safe area. If he would leave the dungeon by that, he is asked first. */
  private onSafeClick(): void {
    const stay = IllusionStay.ins();
    if (tower.isWuShuang) {
      notices.confirm(Lang.get('copy_tip13'), this, this.reviveSafe);
      this.closeQuestion = () => notices.withdraw(this);
    } else if (stay.isInMultiTreasureMap()) {
      this.closeQuestion = stay.showExitConfirmAlert(() => this.reviveSafe());
    } else if (this.rule?.page === Page.hangUp && this.timeindex > 0) {
      notices.tip('复活冷却时间未结束');
    } else {
      this.reviveSafe();
    }
  }

  private reviveSafe(): void {
    this.revive(Place.safe);
  }

  // The revival in place

  /**
   * Revives the player where he died. On ordinary maps and at world bosses this costs ingots, and starts after a short
   * countdown. The server checks whether the player has any revivals left.
   */
  private onHereClick(): void {
    const page = this.rule?.page ?? Page.ordinary;
    if (page !== Page.ordinary && page !== Page.worldBoss) {
      this.revive(Place.here);
      return;
    }
    const price = page === Page.worldBoss ? worldBossPrice() : this.needGold;
    if (RoleModel.ins().info.ingot < price) {
      notices.tip(Lang.get('no_YuanBao'));
      return;
    }
    TimerManager.clear(this, this.countDown);
    this.view.m_revivebtn1.title = REVIVE_SAFE;
    this.goldTimes = GOLD_TIME;
    this.showPaidRevival(true);
    this.scope.loop(SECOND_MS, this.countPaidDown);
  }

  private countPaidDown(turns = 1): void {
    this.goldTimes -= turns;
    if (this.goldTimes > 0) this.showPaidRevival(true);
    else this.revive(Place.here);
  }

  /** Shows the countdown of a paid revival, or hides it. */
  private showPaidRevival(isRunning: boolean): void {
    const { m_review, m_remainTime, m_reviewRemainTime, m_revivebtn2 } = this.view;
    m_review.visible = !isRunning;
    m_remainTime.visible = isRunning;
    m_reviewRemainTime.text = `${this.goldTimes}`;
    m_revivebtn2.title = isRunning ? `${this.goldTimes}` : REVIVE_HERE;
    m_revivebtn2.enabled = !isRunning;
  }

  // Requests

  private leaveTower(): void {
    leaveTeamTower();
    this.waitForAnswer();
  }

  private revive(place: Place): void {
    if (place === Place.safe && tower.isWuShuang) tower.isExit = true;
    SceneService.ins().sendRevive(place);
    this.waitForAnswer();
  }

  /** Disables the buttons until the server has answered. Without an answer, the countdown starts from the beginning. */
  private waitForAnswer(): void {
    this.closeQuestion();
    this.view.m_revivebtn1.title = REVIVE_SAFE;
    this.enableButtons(false);
    this.stopTimers();
    this.scope.once(LONGEST_ANSWER_MS, this.onUpdate);
  }

  private stopTimers(): void {
    TimerManager.clear(this, this.countDown);
    TimerManager.clear(this, this.countPaidDown);
    TimerManager.clear(this, this.onUpdate);
  }

  private enableButtons(enabled: boolean): void {
    const { m_revivebtn1, m_revivebtn2, m_btnExit } = this.view;
    for (const button of [m_revivebtn1, m_revivebtn2, m_btnExit]) button.enabled = enabled;
  }
}

/** The date and time of the death, which is now. */
function deathTimeText(): string {
  const { month, day } = serverDate();
  return ZelLang.getLang('revive_killed', month, day, timeText(serverNow(), true));
}

/** A killer's name as markup. In a long name, the part in parentheses is left out. */
function killerName(killer: string): string {
  const name = killer.length > MAX_NAME_LENGTH ? killer.replace(/\(.*\)/, '') : killer;
  return escapeMarkup(name);
}

function killerText(killer: string): string {
  const colored = (text: string) => `<font color='#DDCCAA'>${text}</font>`;
  return `${colored('很不幸，您未能躲过')}&nbsp;${killerName(killer)}&nbsp;${colored('的致命一击')}`;
}

/** For world bosses: the killer has also taken the right to the boss's drops. */
const bossKillerText = (killer: string) =>
  `很不幸，您未能躲过&nbsp;${killerName(killer)}&nbsp;的致命一击，被其夺走了归属权`;
