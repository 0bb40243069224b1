import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { Popup } from '../../../core/windows/Popup';
import { UI_DigMineRobResultView, type UI_StrongWarItemView } from '../../../gen/digMine';
import { RoleModel } from '../../../model/role/RoleModel';
import type { Way } from '../../../ui/copies/copyResults';
import { showHead } from '../../../ui/exhibits/playerHead';
import { showRewards } from '../../../ui/rewards';
import { strongWays } from '../../../ui/strongWays';
import { DigMineModel } from './DigMineModel';
import { DigMineService } from './DigMineService';
import { DigMineRobResultType, type RobResult } from './records';

const { RobSucc, RobFail, RobBackSucc, RobBackFail } = DigMineRobResultType;
/** Row of the table `StrongWay` with the ways to become stronger. */
const WAYS_ROW = 2;
/** The button counts down from this number. The window closes instead of showing 1. */
const COUNTDOWN_START = 10;

/** The result of a fight over a mine: the loot of the winner, or ways in which the loser can become stronger. */
export class DigMineRobResultView extends Popup<UI_DigMineRobResultView> {
  private result: RobResult | null = null;
  private ways: readonly Way[] = [];

  constructor() {
    super(UI_DigMineRobResultView);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_sureBtn.onClick(this, this.hide);
    view.m_tryAgainBtn.onClick(this, this.tryAgain);
    view.m_strongWayList.renderOwner = this;
    view.m_strongWayList.itemRenderer = this.showWay;
  }

  override onHide(): void {
    this.result = null;
    DigMineModel.ins().robResultData = null;
  }

  protected override fill(): void {
    const { view } = this;
    const { info } = RoleModel.ins();
    this.result = DigMineModel.ins().robResultData;
    view.m_myName.text = info.name;
    view.m_myPower.text = `${info.power}`;
    showHead(view.m_myPlayerIcon, info);
    if (this.result) this.showResult(this.result);
  }

  private showResult(result: RobResult): void {
    const { view } = this;
    view.m_enemyName.text = result.name;
    view.m_enemyPower.text = `${result.power}`;
    showHead(view.m_enemyPlayerIcon, result);
    // The pages have the order of `DigMineRobResultType`, which begins with 1.
    view.m_c1.selectedIndex = (result.battleType ?? RobFail) - 1;
    const loot = lootOf(result);
    showRewards(view.m_rewardList, loot);
    this.ways = loot.length > 0 ? [] : strongWays(WAYS_ROW);
    view.m_strongWayList.numItems = this.ways.length;
    const end = GConst.MY_LOGIN_INFO.serverTime + COUNTDOWN_START - 1;
    this.scope.countdown(end, this.countDown, this.hide);
  }

  private countDown(secondsLeft: number): void {
    this.view.m_sureBtn.title = `确定(${secondsLeft + 1})`;
  }

  private showWay(index: number, cell: UI_StrongWarItemView): void {
    const { name, icon, open } = this.ways[index];
    cell.m_desc.text = name;
    cell.m_img.url = icon;
    cell.setClick(this, () => {
      open();
      this.hide();
    });
  }

  /** Starts the same fight again. */
  private tryAgain(): void {
    const { mineId, battleType } = this.result ?? {};
    if (!mineId) return;
    if (battleType === RobFail) DigMineService.ins().rob(mineId);
    else if (battleType === RobBackFail) DigMineService.ins().takeBack(mineId);
    this.hide();
  }
}

/** What the player has got; empty if he has lost. */
function lootOf({ battleType, type }: RobResult) {
  const hasWon = battleType === RobSucc || battleType === RobBackSucc;
  return hasWon ? (ConfigData.ins().Mining[type]?.reward2 ?? []) : [];
}
