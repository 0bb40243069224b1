import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView } from '../../../core/windows/BaseView';
import { HeroFubenBinder, UI_copyResult } from '../../../gen/HeroFuben';
import { RoleModel } from '../../../model/role/RoleModel';
import { Root } from '../../../toolkit';
import { showRewards } from '../../../ui/rewards';
import { strongWays } from '../../../ui/strongWays';
import { isAway } from '../../../ui/whenCalm';
import {
  challenge,
  checkPowerAndChallenge,
  isWeakFor,
  lacksSuitFor,
  missingLevelText,
  powerText,
} from './challenge';
import { HeroCopyService } from './HeroCopyService';
import { isInRealm } from './isInRealm';
import { MiJingTowerModel } from './MiJingTowerModel';
import type { HeroTowerRow } from './realmFloors';

/** Seconds until the window closes by itself. */
const SECONDS = 9;
/** Values of the opening data: how the floor has ended. They are pages of the window, too. */
const Result = { won: 0, lost: 1 } as const;
/** Pages of the buttons after a victory. */
const ButtonsPage = { quitAndNext: 0, quitOnly: 1 } as const;
/** The server's code for a lost floor that the player can try again later. */
const TRY_LATER = 3;
/**
 * Row of `CommonParams` with 10,000 times a number of levels. The next floor doesn't begin by itself if it is made for
 * players who are at least that many levels higher.
 */
const LEVEL_MARGIN = 71;
/** Row of `StrongWay` with the suggestions after a defeat. */
const SUGGESTIONS = 1;

/**
 * Shows how a floor of the secret realm has ended. If the player does nothing, he goes on to the next floor or leaves
 * the realm.
 */
export class HeroFubenResultWin extends BaseView<UI_copyResult> {
  private readonly model = MiJingTowerModel.ins();
  /** Seconds until the window closes by itself. */
  private left = SECONDS;

  constructor() {
    super(UI_copyResult);
    HeroFubenBinder.bindAll();
    this.modal = true;
    this.isEsc = false;
    this.center(true);
  }

  override InitUI(): void {
    const { m_SuccessQuit, m_SuccessNext, m_FailQuit, m_FailNext, m_frame } = this.view;
    for (const button of [m_SuccessQuit, m_FailQuit]) button.onClick(this, this.quit);
    m_SuccessNext.onClick(this, this.goOn);
    m_FailNext.onClick(this, challenge);
    m_frame.m_closeButton.visible = false;
  }

  override onShown(): void {
    this.onReopened();
    this.scope.loop(1000, this.count);
  }

  override onReopened(): void {
    this.left = SECONDS;
    this.fill();
    this.showTime();
  }

  override onHide(): void {
    this.model.InitNum = 0;
  }

  /** How the floor has ended: a value of `Result`. */
  private get kind(): number {
    return (this.data as readonly number[] | null)?.[0] ?? Result.won;
  }

  /** The next floor; `undefined` after the last one. */
  private get next(): HeroTowerRow | undefined {
    return this.model.getOtherShowLayers(this.model.onCurlayers);
  }

  /** Whether the next floor is made for players of a much higher level. */
  private get isNextTooHigh(): boolean {
    const margin = (ConfigData.ins().CommonParams[LEVEL_MARGIN]?.Params?.[0] ?? 0) / 10_000;
    return RoleModel.ins().info.level <= (this.next?.level ?? 0) - margin;
  }

  /** Whether the next floor begins by itself. It doesn't if the player may be too weak for it. */
  private get goesOn(): boolean {
    const { next } = this;
    if (!next || missingLevelText(next) || this.isNextTooHigh) return false;
    return !isWeakFor(next) && !lacksSuitFor(next);
  }

  /** The player has clicked the button for the next floor. */
  private goOn(): void {
    const { next } = this;
    // After a victory, a player with exactly the recommended power isn't warned.
    if (next) checkPowerAndChallenge(next, RoleModel.ins().info.power < next.fight);
  }

  private fill(): void {
    const { view, model, kind } = this;
    const row = model.getShowLayers();
    view.m_c1.selectedIndex = kind;
    view.m_test_fight.text = row ? powerText(row) : '';
    view.m_succes.text = `恭喜成功通关${model.getOtherShowLayers(model.clearedFloor)?.name ?? ''}`;
    showRewards(view.m_getReaward, kind === Result.won ? model.onMapDropItem : []);
    this.showSuggestions();
  }

  /** After a defeat, shows buttons for the windows in which the player can get stronger. */
  private showSuggestions(): void {
    const { m_strongWay } = this.view;
    const ways = this.kind === Result.lost ? strongWays(SUGGESTIONS) : [];
    m_strongWay.itemRenderer = (i, cell) => {
      const { m_img, m_desc } = cell;
      m_img.url = ways[i].icon;
      m_desc.text = ways[i].name;
      cell.setClick(this, ways[i].open);
    };
    m_strongWay.numItems = ways.length;
  }

  private count(seconds = 1): void {
    // The countdown waits while the player has to answer a question in another window.
    const { topWindow } = Root;
    if (topWindow !== this && topWindow?.modal) return;
    this.left -= seconds;
    if (this.left > 0) {
      this.showTime();
      return;
    }
    this.hide();
    if (this.kind === Result.won && this.goesOn) challenge();
    else this.quit();
  }

  /** Shows the remaining seconds on the button that will be used at the end. */
  private showTime(): void {
    const { view, left, next, goesOn } = this;
    const time = `(${left})`;
    const canGoOn = next !== undefined && !missingLevelText(next);
    view.m_c2.selectedIndex = canGoOn ? ButtonsPage.quitAndNext : ButtonsPage.quitOnly;
    view.m_SuccessQuit.title = goesOn ? '退出秘境' : `退出秘境${time}`;
    if (this.isNextTooHigh) view.m_SuccessNext.title = '继续挑战';
    else view.m_SuccessNext.title = goesOn ? `下一层${time}` : '下一层';
    view.m_FailQuit.title = `${this.model.InitNum === TRY_LATER ? '稍后再来' : '确定'}${time}`;
  }

  /** Takes the player out of the realm. If he is out already, the window of the realm opens, unless he is away. */
  private quit(): void {
    this.hide();
    if (isInRealm()) HeroCopyService.ins().quitMap();
    else if (!isAway()) ViewOpenManager.ins().openWindow(GConst.WINDOW_HUANSHEN_MIJING);
  }
}
