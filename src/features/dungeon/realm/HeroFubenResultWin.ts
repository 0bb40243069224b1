import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView } from '../../../core/windows/BaseView';
import { HeroFubenBinder, UI_copyResult, type UI_tujinButton } from '../../../gen/HeroFuben';
import { RoleModel } from '../../../model/role/RoleModel';
import { Root } from '../../../toolkit';
import { showRewards } from '../../../ui/rewards';
import { strongWays } from '../../../ui/strongWays';
import { challenge, challengeWithCare, gateText, isWeakFor, lacksSuitFor, powerText } from './challenge';
import { HeroCopyService } from './HeroCopyService';
import { isInRealm } from './isInRealm';
import { MiJingTowerModel } from './MiJingTowerModel';
import type { HeroTowerRow } from './towerTables';

const SECONDS = 9;
const [WON, LOST] = [0, 1];
const [BOTH, QUIT_ONLY] = [0, 1];
/** The code of a floor that may be tried again later. */
const LATER = 3;
/** Row of `CommonParams`: how far a floor's level may lie above the player's, in ten-thousandths of a level. */
const MARGIN = 71;
/** Row of the ways to grow stronger. */
const WAYS = 1;

/** Tells how a floor of the secret realm ended, and goes on or leads out by itself. */
export class HeroFubenResultWin extends BaseView<UI_copyResult> {
  private readonly model = MiJingTowerModel.ins();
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

  private get kind(): number {
    return (this.data as readonly number[] | null)?.[0] ?? WON;
  }

  /** Who has just won is warned only when his power lies below what the next floor asks for. */
  private goOn(): void {
    const { next } = this;
    if (next) challengeWithCare(next, RoleModel.ins().info.power < next.fight);
  }

  /** The floor that is ahead; none behind the last. */
  private get next(): HeroTowerRow | undefined {
    return this.model.getOtherShowLayers(this.model.onCurlayers);
  }

  /** The next floor is meant for higher levels. */
  private get isAhead(): boolean {
    const margin = (ConfigData.ins().CommonParams[MARGIN]?.Params?.[0] ?? 0) / 10_000;
    return RoleModel.ins().info.level <= (this.next?.level ?? 0) - margin;
  }

  /** The next floor begins by itself: nothing speaks against it. */
  private get goesOn(): boolean {
    const { next } = this;
    return next !== undefined && !gateText(next) && !this.isAhead && !isWeakFor(next) && !lacksSuitFor(next);
  }

  private fill(): void {
    const { view, model, kind } = this;
    const row = model.getShowLayers();
    view.m_c1.selectedIndex = kind;
    view.m_test_fight.text = row ? powerText(row) : '';
    view.m_succes.text = `恭喜成功通关${model.getOtherShowLayers(model.clearedFloor)?.name ?? ''}`;
    showRewards(view.m_getReaward, kind === WON ? model.onMapDropItem : []);
    const ways = kind === LOST ? strongWays(WAYS) : [];
    view.m_strongWay.itemRenderer = (i, cell) => {
      const { m_img, m_desc } = cell as UI_tujinButton;
      m_img.url = ways[i].icon;
      m_desc.text = ways[i].name;
      cell.setClick(this, ways[i].open);
    };
    view.m_strongWay.numItems = ways.length;
  }

  private count(turns = 1): void {
    // Who has to answer a question first isn't hurried.
    const { topWindow } = Root;
    if (topWindow !== this && topWindow?.modal) return;
    this.left -= turns;
    if (this.left > 0) {
      this.showTime();
      return;
    }
    this.hide();
    if (this.kind === WON && this.goesOn) challenge();
    else this.quit();
  }

  private showTime(): void {
    const { view, left, next, goesOn } = this;
    const time = `(${left})`;
    view.m_c2.selectedIndex = next && !gateText(next) ? BOTH : QUIT_ONLY;
    view.m_SuccessQuit.title = goesOn ? '退出秘境' : `退出秘境${time}`;
    view.m_SuccessNext.title = this.isAhead ? '继续挑战' : goesOn ? `下一层${time}` : '下一层';
    view.m_FailQuit.title = `${this.model.InitNum === LATER ? '稍后再来' : '确定'}${time}`;
  }

  /** Out of the realm, or back to its door for whoever is out already. */
  private quit(): void {
    this.hide();
    if (isInRealm()) HeroCopyService.ins().quitMap();
    else ViewOpenManager.ins().openWindow(GConst.WINDOW_HUANSHEN_MIJING);
  }
}
