import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { Popup } from '../../../core/windows/Popup';
import { UI_DigMineRobResultView, type UI_StrongWarItemView } from '../../../gen/digMine';
import { RoleModel } from '../../../model/role/RoleModel';
import type { UiObject } from '../../../toolkit';
import type { Way } from '../../../ui/copies/copyResults';
import { showHead } from '../../../ui/exhibits/playerHead';
import { showRewards } from '../../../ui/rewards';
import { strongWays } from '../../../ui/strongWays';
import { DigMineModel } from './DigMineModel';
import { DigMineService } from './DigMineService';
import { DigMineRobResultType, type RobResult } from './records';

const { RobSucc, RobFail, RobBackSucc, RobBackFail } = DigMineRobResultType;
/** Row of the ways to get stronger. */
const WAYS = 2;
/** The button counts down from here, and the window closes when it would show 1. */
const COUNT = 10;

/** How a fight over a mine ended: what it brought, or how to become stronger. */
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
    this.result = DigMineModel.ins().robResultData;
    const { result } = this;
    const { info } = RoleModel.ins();
    view.m_myName.text = info.name;
    view.m_myPower.text = `${info.power}`;
    showHead(view.m_myPlayerIcon, info);
    if (!result) return;
    view.m_enemyName.text = result.name;
    view.m_enemyPower.text = `${result.power}`;
    showHead(view.m_enemyPlayerIcon, result);
    view.m_c1.selectedIndex = (result.battleType ?? RobFail) - 1;
    const hasWon = result.battleType === RobSucc || result.battleType === RobBackSucc;
    const rewards = (hasWon && ConfigData.ins().Mining[result.type]?.reward2) || [];
    showRewards(view.m_rewardList, rewards);
    this.ways = rewards.length > 0 ? [] : strongWays(WAYS);
    view.m_strongWayList.numItems = this.ways.length;
    const end = GConst.MY_LOGIN_INFO.serverTime + COUNT - 1;
    this.scope.countdown(end, this.count, this.hide);
  }

  private count(left: number): void {
    this.view.m_sureBtn.title = `确定(${left + 1})`;
  }

  private showWay(index: number, item: UiObject): void {
    const cell = item as UI_StrongWarItemView;
    const { name, icon, open } = this.ways[index];
    cell.m_desc.text = name;
    cell.m_img.url = icon;
    cell.setClick(this, () => {
      open();
      this.hide();
    });
  }

  private tryAgain(): void {
    const { mineId, battleType } = this.result ?? {};
    if (!mineId) return;
    if (battleType === RobFail) DigMineService.ins().rob(mineId);
    else if (battleType === RobBackFail) DigMineService.ins().takeBack(mineId);
    this.hide();
  }
}
