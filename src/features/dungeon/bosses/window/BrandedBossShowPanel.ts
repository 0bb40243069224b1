import { ConfigData } from '../../../../core/ConfigData';
import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { GConst } from '../../../../core/GConst';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { serverNow } from '../../../../core/serverDate';
import { clockText } from '../../../../core/texts/times';
import { Panel } from '../../../../core/windows/Panel';
import { UI_Boss2 } from '../../../../gen/BossFight';
import { type BossRow, stanceOf } from '../../../../model/boss/records';
import { YaoShuangEquipModel } from '../../../../model/equipment/YaoShuangEquipModel';
import { MyDetailService } from '../../../../model/role/MyDetailService';
import { bossLook, UiFigure } from '../../../../ui/exhibits/UiFigure';
import { BattleBossModel } from '../BattleBossModel';
import { BattleBossService } from '../BattleBossService';

/** The text in place of the countdown when the boss is alive. */
const ALIVE = '已刷新';

/** Shows the selected branded boss, when it revives, and whether the player's branded suit breaks its shield. */
export class BrandedBossShowPanel extends Panel(UI_Boss2) {
  private figure!: UiFigure;
  private boss: BossRow | undefined;

  protected override onConstruct(): void {
    super.onConstruct();
    this.figure = new UiFigure(this.m_model);
    this.m_banner.m_goUp.onClick(this, this.openSuit);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(BattleBossEvent.CHANGE_YSSECOND_TAB, this.showBoss);
    scope.on(BattleBossEvent.CHANGE_YSTHIRD_TAB, (child) =>
      this.showBoss(BattleBossModel.ins().selectIndex, child),
    );
    scope.on(MyDetailService.UPDATE_ROLE_ONE_EQUIP, this.showShield);
  }

  override onHide(): void {
    this.figure.clear();
  }

  private openSuit(): void {
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_YAOSHUANG_EQUIP);
  }

  private showBoss(group: number, child: number): void {
    const boss = BattleBossModel.ins().getBranded(group, child);
    this.boss = boss;
    if (!boss) return;
    this.m_bossName.text = boss.name;
    this.figure.show(bossLook(boss), stanceOf(boss));
    this.showShield();
    this.ask(boss);
    this.showRevival();
    this.scope.loop(1000, this.showRevival);
  }

  /** Shows a warning if the player can't break the boss's shield. */
  private showShield(): void {
    const [shield = 0] = ConfigData.ins().CreatureProto[this.boss?.creatureId ?? 0]?.shield ?? [];
    this.m_banner.visible = !YaoShuangEquipModel.ins().breaks(shield);
    this.m_banner.m_num.text = `${shield}`;
  }

  /** Asks the server when the boss revives, and how many are alive. */
  private ask({ creatureId }: BossRow): void {
    BattleBossService.ins().askForKills(creatureId);
    BattleBossService.ins().askForCounts();
  }

  /** Shows every second how long it takes until the boss revives. */
  private showRevival(): void {
    const { boss } = this;
    const model = BattleBossModel.ins();
    const birth = model.getBossKills(boss?.creatureId ?? 0)[0]?.birth ?? 0;
    const left = birth - serverNow();
    if (!model.knowsKills) this.m_timetxt.text = '';
    else if (birth === 0) this.m_timetxt.text = ALIVE;
    else this.m_timetxt.text = clockText(Math.max(left, 0));
    // The server doesn't say by itself when the boss has revived.
    if (boss && birth > 0 && left < 0) this.ask(boss);
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Boss2.URL]: BrandedBossShowPanel;
  }
}
