import { ColorConst } from '../../../../core/ColorConst';
import { ConfigData } from '../../../../core/ConfigData';
import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { notices } from '../../../../core/notices';
import { serverNow } from '../../../../core/serverDate';
import { clockText } from '../../../../core/texts/times';
import { Panel } from '../../../../core/windows/Panel';
import { UI_WorldPage } from '../../../../gen/BossFight';
import { type BossWorldRow, WorldBossModel } from '../../../../model/boss/WorldBossModel';
import { BagModel } from '../../../../model/item/BagModel';
import { ItemService } from '../../../../model/item/ItemService';
import { showRewards } from '../../../../ui/rewards';
import { TipManager } from '../../../../ui/tips/TipManager';
import { checkWorldBoss } from '../challengeRules';
import { WorldBossService } from '../world/WorldBossService';

/** Row of `CommonParams` with what brings back an entry. */
const TOKEN = 98;
const LATE_MS = 1000;

/** What a world boss asks for and brings its owner, and how often the player may still go there. */
export class WorldBossPage extends Panel(UI_WorldPage) {
  /** An entry that was back by our clock and not yet by the server's: asked about once more. */
  private lateFor = 0;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_wBossGo.onClick(this, () => this.boss && this.setOff(this.boss));
    this.m_wBossget.onClick(this, this.exchange);
  }

  override onShown(): void {
    this.scope.on(BattleBossEvent.CHANGE_WORLDSECOND_TAB, this.showBoss);
    this.scope.on(BattleBossEvent.UPDATE_WORLD_PANEL, this.onEntries);
    // Entries come back without a word.
    this.askAgain();
  }

  /** The server's clock may still have a moment to go when ours says that an entry is back. */
  private onEntries(): void {
    const recoverAt = WorldBossModel.ins().worldBossTime?.recoverAt ?? 0;
    const isLate = recoverAt > 0 && recoverAt <= serverNow();
    if (isLate && recoverAt !== this.lateFor) this.scope.once(LATE_MS, this.askAgain);
    this.lateFor = isLate ? recoverAt : 0;
    this.showEntries();
  }

  private get boss(): BossWorldRow | undefined {
    return WorldBossModel.ins().selected;
  }

  private showBoss(): void {
    const { boss } = this;
    if (!boss) return;
    const model = WorldBossModel.ins();
    this.m_wBossName.text = boss.monsterName;
    showRewards(this.m_wBossDrop, boss.ownShow);
    this.m_wbCon.text = model.getConText(boss);
    this.m_wbCon.color = model.isOpen(boss) ? ColorConst.UI_GREEN : ColorConst.UI_RED;
    this.showEntries();
  }

  private showEntries(): void {
    const { worldBossTime: entries } = WorldBossModel.ins();
    const recoverAt = entries?.recoverAt ?? 0;
    const isRecovering = recoverAt > serverNow();
    this.m_wBtime.text = entries && this.boss ? `${entries.used}/${this.boss.times}` : '';
    this.m_recovery.visible = isRecovering;
    if (isRecovering) this.scope.countdown(recoverAt, this.showRecovery, this.askAgain);
    else this.scope.stopCountdown(this.showRecovery);
  }

  private showRecovery(left: number): void {
    const more = Math.max((WorldBossModel.ins().worldBossTime?.recovers ?? 0) - 1, 0);
    const time = clockText(left);
    this.m_recoTime.text = left > 0 ? `${time}\n今天还可恢复${more}次` : time;
  }

  /** An entry has come back. */
  private askAgain(): void {
    WorldBossService.ins().askForEntries();
  }

  private setOff(boss: BossWorldRow): void {
    if (checkWorldBoss(boss)) WorldBossService.ins().enter(boss.index);
  }

  private exchange(): void {
    const token = ConfigData.ins().CommonParams[TOKEN]?.Params?.[0] ?? 0;
    const use = () => {
      const item = BagModel.ins().getSItemByConfigId(token);
      if (item) ItemService.ins().reqUseItem(item.id);
    };
    if (BagModel.ins().getItemCount(token) > 0) notices.confirm('是否消耗世界领主令牌兑换次数', this, use);
    else TipManager.ins().showObtainAlert(token);
  }
}
