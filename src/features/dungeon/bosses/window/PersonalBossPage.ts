import { ColorConst } from '../../../../core/ColorConst';
import { ConfigData } from '../../../../core/ConfigData';
import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { Panel } from '../../../../core/windows/Panel';
import { UI_PersonalPage } from '../../../../gen/BossFight';
import { type BossPersonRow, LEVEL, PersonalBossModel } from '../../../../model/boss/PersonalBossModel';
import { ActivityModel } from '../../../../model/day/ActivityModel';
import { type Cost, isEnough } from '../../../../model/item/cost';
import { BagEvent } from '../../../../model/item/events';
import { itemOf } from '../../../../model/item/SItem';
import { journey } from '../../../../model/map/journey';
import { canPay, showNeed } from '../../../../ui/costs';
import { followLevel } from '../../../../ui/followLevel';
import { showRewards } from '../../../../ui/rewards';
import { TipManager } from '../../../../ui/tips/TipManager';
import { checkPerBoss } from '../challengeRules';
import { PersonalBossService } from '../personal/PersonalBossService';

/** Row of `CommonParams` with a number of days. The page has another look while the server is younger than that. */
const NEW_SERVER_DAYS = 82;
const NO_FIGHTS_LEFT = '今日已完成该个人领主挑战';

const conditionOf = ({ limitType, limitValue }: BossPersonRow): string =>
  limitType === LEVEL ? `${limitValue}级` : `角色${limitValue}转`;

/**
 * The page for the bosses that each player fights alone. The player can fight the selected boss, or get its rewards
 * without a fight.
 */
export class PersonalBossPage extends Panel(UI_PersonalPage) {
  protected override onConstruct(): void {
    super.onConstruct();
    this.m_get.onClick(this, () => showSource(this.boss?.itemCost));
    this.m_getMop.onClick(this, () => showSource(this.boss?.mopCost));
    this.m_Gointo.onClick(this, () => {
      if (this.boss) this.challenge(this.boss);
    });
    this.m_mop.onClick(this, () => {
      if (this.boss) this.sweep(this.boss);
    });
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(BattleBossEvent.CHANGE_PERSECOND_TAB, this.showBoss);
    scope.on(BattleBossEvent.UPDATE_PER_TIMES, this.showBoss);
    followLevel(scope, this.showBoss);
    scope.on(BagEvent.BAG_DATA_UPDATE, () => scope.inNextFrame(this.showBoss));
  }

  private get boss(): BossPersonRow | undefined {
    return PersonalBossModel.ins().selected;
  }

  private showBoss(): void {
    const { boss } = this;
    if (!boss) return;
    const model = PersonalBossModel.ins();
    const isOpen = model.isOpen(boss);
    const newServerDays = ConfigData.ins().CommonParams[NEW_SERVER_DAYS]?.Params?.[0] ?? 0;
    this.m_c2.selectedIndex = ActivityModel.ins().accurateServiceDay > newServerDays ? 0 : 1;
    this.m_perBossName.text = boss.monsterName;
    showRewards(this.m_perDropShow, boss.dropShow);
    this.m_Gointo.enabled = isOpen;
    this.m_con.text = conditionOf(boss);
    this.m_con.color = isOpen ? ColorConst.UI_GREEN : ColorConst.UI_RED;
    this.m_item.setData(itemOf(boss.itemCost[0]));
    showNeed(this.m_num, boss.itemCost);
    this.m_mopItem.setData(itemOf(boss.mopCost[0]));
    showNeed(this.m_mopNum, boss.mopCost);
    this.m_chargeNum.text = `${model.leftOf(boss)}`;
  }

  private challenge(boss: BossPersonRow): void {
    if (checkPerBoss(boss)) journey.leave(() => this.enter(boss));
  }

  private enter(boss: BossPersonRow): void {
    if (GConst.curSceneId === GConst.PERSON_COPY_BOSS) notices.tip('已经地图中，请勿重复点击');
    else if (PersonalBossModel.ins().leftOf(boss) === 0) notices.tip(NO_FIGHTS_LEFT);
    else if (canPay([boss.itemCost])) PersonalBossService.ins().enter(boss.index);
  }

  /** Gets the rewards without a fight. The player must have won against the boss once, and pays two items. */
  private sweep(boss: BossPersonRow): void {
    const model = PersonalBossModel.ins();
    if (model.leftOf(boss) === 0) notices.tip(NO_FIGHTS_LEFT);
    else if (model.clearedOf(boss) === 0) notices.tip('请先通关一次该副本');
    else if (requireItem(boss.itemCost, '个人挑战令') && requireItem(boss.mopCost, '扫荡令'))
      this.confirmSweep(boss);
  }

  private confirmSweep({ index, mopCost }: BossPersonRow): void {
    const question = `快速通关<font color='#5CAC54'>消耗扫荡令*${mopCost[1]}</font>且无法获取装备类道具，其他道具可全部获得，是否快速通过？`;
    notices.confirm(question, this, () => PersonalBossService.ins().sweep(index));
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_PersonalPage.URL]: PersonalBossPage;
  }
}

/** Shows where the player gets the item of a price. */
function showSource(cost: Cost | undefined): void {
  if (cost) TipManager.ins().showObtainAlert(cost[0]);
}

/** Returns whether the player has the items of a price. If not, tells him so, and where he gets them. */
function requireItem(cost: Cost, name: string): boolean {
  if (isEnough(cost)) return true;
  notices.tip(`${name}不足无法一键通过`);
  showSource(cost);
  return false;
}
