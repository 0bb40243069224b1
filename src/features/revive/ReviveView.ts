import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { TowerEvent } from '../../core/events/TowerEvent';
import { GConst } from '../../core/GConst';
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
import { isFlagFightMode } from '../../model/map/mapKinds';
import { RoleModel } from '../../model/role/RoleModel';
import { LONGEST_ANSWER_MS } from '../../net/Question';
import { tower } from '../../play/tower';
import { escapeMarkup } from '../../toolkit';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent } from '../../world/events';
import { SceneService } from '../../world/SceneService';
import { leaveTeamTower } from '../dungeon/tower/leaveTeamTower';

/** What the death notice tells: five bytes, the price of staying here, the killer and the free revivals. */
type DeathNotice = [number, number, number, number, number, cost: number, killer: string, free: number];

/** Where the player comes to life again. */
enum Place {
  safe = 0,
  here = 1,
}

/** Pages of the window, by the kind of map. */
enum Page {
  usual = 0,
  idle = 1,
  peerless = 2,
  team = 3,
  demon = 4,
  flag = 5,
  boss = 6,
  forced = 7,
}

interface Mode {
  page: Page;
  isNow: (free: number) => boolean;
  /** Until the player is revived by itself, and where. */
  seconds?: number;
  ends?: Place;
}

const scene = () => GConst.curSceneId;
const row = () => ConfigData.ins().WorldMapInfo[scene()];
const DEMON_SCENES: readonly number[] = [GConst.SCENE_YAOSHEN_BOSS, GConst.SCENE_YAOSHEN_BOSS_1];
const SENT_BACK = 2;

/** The first that fits the map decides. */
const MODES: readonly Mode[] = [
  { page: Page.idle, isNow: () => GConst.SCENE_CROSS_GUAJI_ARR.includes(scene()), seconds: 60 },
  { page: Page.boss, isNow: () => BaseSceneManager.OnWorldBossMap, seconds: 10 },
  {
    page: Page.peerless,
    isNow: (free) => tower.isWuShuang && free > 0,
    seconds: 10,
    ends: Place.here,
  },
  { page: Page.team, isNow: () => scene() === GConst.SCENE_TEAM_TOWER },
  { page: Page.demon, isNow: () => DEMON_SCENES.includes(scene()), seconds: 20, ends: Place.here },
  { page: Page.flag, isNow: () => isFlagFightMode(), seconds: 30 },
  { page: Page.forced, isNow: () => row()?.resurrection === SENT_BACK, seconds: 15 },
  { page: Page.usual, isNow: () => row() !== undefined, seconds: 10 },
];

/** Rows of `CommonParams` with prices. */
const BOSS_PRICE = 109;
const TEAM_PRICE = 26;
const priceIn = (id: number) => ConfigData.ins().CommonParams[id]?.Params?.[0] ?? 0;

/** Seconds that a paid revival takes. */
const GOLD_TIME = 3;
const SECOND_MS = 1000;
const RELOAD_MS = 3000;
const LONGEST_NAME = 6;
const SAFE = '安全复活';
const HERE = '原地复活';

const tinted = (text: string) => `<font color='#DDCCAA'>${text}</font>`;

function whenText(): string {
  const { month, day } = serverDate();
  return ZelLang.getLang('revive_killed', month, day, timeText(serverNow(), true));
}

/** The mark in parentheses at the end of a long name says where it comes from. */
function killerText(killer: string, isBoss: boolean): string {
  const name = escapeMarkup(killer.length > LONGEST_NAME ? killer.replace(/\(.*\)/, '') : killer);
  if (isBoss) return `很不幸，您未能躲过&nbsp;${name}&nbsp;的致命一击，被其夺走了归属权`;
  return `${tinted('很不幸，您未能躲过')}&nbsp;${name}&nbsp;${tinted('的致命一击')}`;
}

/**
 * Asks a fallen player where to come to life again; after a while the map decides. Until he lives or is elsewhere the
 * window stays: nothing else would let him ask again.
 */
export class ReviveView extends BaseView<UI_ReviveView> {
  private mode: Mode | undefined;
  /** Seconds left before the player is revived by itself; on idle maps, before it may be. */
  private timeindex = 0;
  private goldTimes = GOLD_TIME;
  private needGold = 0;
  /** Takes back the question that the player is asked before it leaves. */
  private endQuestion = () => {};

  constructor() {
    super(UI_ReviveView);
    this.modal = true;
    this.isEsc = false;
    this.center(true);
    ReviveBinder.bindAll();
  }

  override InitUI(): void {
    const { m_revivebtn1, m_revivebtn2, m_btnExit, m_costMoney } = this.view;
    m_revivebtn1.onClick(this, this.onSafe);
    m_revivebtn2.onClick(this, this.onHere);
    m_btnExit.onClick(this, this.onLeave);
    m_costMoney.m_icon.url = ResUrl.getItemIconUrlByid(ItemConst.YUAN_BAO);
  }

  override show(): void {
    super.show();
    // Also while it is still loading.
    this.scope.on(operationEvents.GET_REVIVE, this.hide);
    this.scope.on(GameEvent.CHANGE_MAP, this.hide);
  }

  override onShown(): void {
    this.scope.on(TowerEvent.TEAM_FALLEN, this.showTeam);
    this.notify(SceneEvent.UPDATE_ATTACK, 0);
  }

  override onUpdate(): void {
    const { view } = this;
    const [, , times, used, , cost, killer, free] = this.data as DeathNotice;
    this.mode = MODES.find(({ isNow }) => isNow(free)) ?? this.mode;
    const { page = Page.usual, seconds = 0 } = this.mode ?? {};
    this.needGold = page === Page.team ? priceIn(TEAM_PRICE) : cost;
    this.goldTimes = GOLD_TIME;
    this.stopTimers();
    this.showPaying(false);
    this.allow(true);
    view.m_c1.selectedIndex = page;
    view.m_Timetxt.text = whenText();
    view.m_Killertxt.text = killerText(killer, page === Page.boss);
    view.m_CostTxt.text = `${this.needGold}`;
    view.m_costNum.text = `${priceIn(BOSS_PRICE)}`;
    view.m_ReviveTimesTxt.text = `${times - used}`;
    view.m_txtReTimes.text = `免费复活剩余：<font color='#00FF00'>${free}</font>次`;
    this.showTeam(0);
    view.m_revivebtn1.title = SAFE;
    this.timeindex = seconds;
    if (seconds === 0) return;
    this.showTime();
    this.scope.loop(SECOND_MS, this.onSecond);
  }

  override onHide(): void {
    this.endQuestion();
  }

  /** Nothing else brings the fallen back: it is loaded until it comes. */
  protected override onLoadFailed(): void {
    super.onLoadFailed();
    TimerManager.once(RELOAD_MS, this, this.showAgain);
  }

  private showAgain(): void {
    if (BaseSceneManager.myPlayer.isDead()) this.show();
  }

  private onSecond(turns = 1): void {
    this.timeindex = Math.max(this.timeindex - turns, 0);
    this.showTime();
    if (this.timeindex > 0) return;
    TimerManager.clear(this, this.onSecond);
    if (this.mode?.page !== Page.idle) this.revive(this.mode?.ends ?? Place.safe);
  }

  private showTime(): void {
    const { view, timeindex } = this;
    const isLeft = timeindex > 0;
    const seconds = isLeft ? `(${timeindex}秒)` : '';
    const onButton = isLeft ? `${SAFE}(${timeindex})` : SAFE;
    switch (this.mode?.page) {
      case Page.idle:
        view.m_freeTime.text = seconds;
        view.m_revivebtn1.title = onButton;
        break;
      case Page.usual:
        view.m_revivebtn1.title = onButton;
        break;
      case Page.boss:
        view.m_countTime.text = isLeft ? `${timeindex}` : '';
        break;
      case Page.forced:
        view.m_qzTimeTxt.text = `${timeindex}`;
        break;
      default:
        view.m_ReviveTimeTxt.text = seconds;
    }
  }

  /** How often those of a team can come to life again, and how soon one of them must. */
  private showTeam(left: number): void {
    const end = left > 0 ? `　玩家全部阵亡，将于${left}秒后退出副本` : '';
    this.view.m_txtRiliveTime.text = `剩余复活次数：${tower.reliveTime}${end}`;
  }

  private onSafe(): void {
    const stay = IllusionStay.ins();
    if (tower.isWuShuang) {
      notices.confirm(Lang.get('copy_tip13'), this, this.reviveSafe);
      this.endQuestion = () => notices.withdraw(this);
    } else if (stay.isInMultiTreasureMap()) {
      this.endQuestion = stay.showExitConfirmAlert(() => this.reviveSafe());
    } else if (this.mode?.page === Page.idle && this.timeindex > 0) {
      notices.tip('复活冷却时间未结束');
    } else {
      this.reviveSafe();
    }
  }

  private reviveSafe(): void {
    this.revive(Place.safe);
  }

  /** Where it costs something, the player has a moment to see it coming. Whether any revival is left the server says. */
  private onHere(): void {
    const page = this.mode?.page ?? Page.usual;
    if (page !== Page.usual && page !== Page.boss) {
      this.revive(Place.here);
      return;
    }
    const price = page === Page.boss ? priceIn(BOSS_PRICE) : this.needGold;
    if (RoleModel.ins().info.ingot < price) {
      notices.tip(Lang.get('no_YuanBao'));
      return;
    }
    TimerManager.clear(this, this.onSecond);
    this.view.m_revivebtn1.title = SAFE;
    this.goldTimes = GOLD_TIME;
    this.showPaying(true);
    this.scope.loop(SECOND_MS, this.onPaidSecond);
  }

  private onPaidSecond(turns = 1): void {
    this.goldTimes -= turns;
    if (this.goldTimes > 0) this.showPaying(true);
    else this.revive(Place.here);
  }

  private showPaying(isPaying: boolean): void {
    const { m_review, m_remainTime, m_reviewRemainTime, m_revivebtn2 } = this.view;
    m_review.visible = !isPaying;
    m_remainTime.visible = isPaying;
    m_reviewRemainTime.text = `${this.goldTimes}`;
    m_revivebtn2.title = isPaying ? `${this.goldTimes}` : HERE;
    m_revivebtn2.enabled = !isPaying;
  }

  private onLeave(): void {
    leaveTeamTower();
    this.awaitAnswer();
  }

  private revive(place: Place): void {
    if (place === Place.safe && tower.isWuShuang) tower.isExit = true;
    SceneService.ins().sendRevive(place);
    this.awaitAnswer();
  }

  /** The server brings the player back; when it doesn't, all begins anew. */
  private awaitAnswer(): void {
    this.endQuestion();
    this.view.m_revivebtn1.title = SAFE;
    this.allow(false);
    this.stopTimers();
    this.scope.once(LONGEST_ANSWER_MS, this.onUpdate);
  }

  private stopTimers(): void {
    for (const timed of [this.onSecond, this.onPaidSecond, this.onUpdate]) TimerManager.clear(this, timed);
  }

  private allow(on: boolean): void {
    const { m_revivebtn1, m_revivebtn2, m_btnExit } = this.view;
    for (const button of [m_revivebtn1, m_revivebtn2, m_btnExit]) button.enabled = on;
  }
}
