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
import { followLevel } from '../../../../ui/followLevel';
import { showRewards } from '../../../../ui/rewards';
import { TipManager } from '../../../../ui/tips/TipManager';
import { checkWorldBoss } from '../challengeRules';
import { WorldBossService } from '../world/WorldBossService';

/** Row of `CommonParams` with the id of the item that lets the player enter once more. */
const TOKEN = 98;

/** The page for world bosses: their rewards and conditions, and how often the player can still enter today. */
export class WorldBossPage extends Panel(UI_WorldPage) {
  protected override onConstruct(): void {
    super.onConstruct();
    this.m_wBossGo.onClick(this, () => {
      if (this.boss) this.setOff(this.boss);
    });
    this.m_wBossget.onClick(this, this.exchange);
  }

  override onShown(): void {
    this.scope.on(BattleBossEvent.CHANGE_WORLDSECOND_TAB, this.showBoss);
    this.scope.on(BattleBossEvent.UPDATE_WORLD_PANEL, this.showEntries);
    followLevel(this.scope, this.showBoss);
    // The server doesn't say by itself when the player can enter once more.
    this.askForEntries();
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
    const entries = WorldBossModel.ins().worldBossTime;
    const recoverAt = entries?.recoverAt ?? 0;
    const isRecovering = recoverAt > serverNow();
    this.m_wBtime.text = entries && this.boss ? `${entries.used}/${this.boss.times}` : '';
    this.m_recovery.visible = isRecovering;
    if (isRecovering) this.scope.countdown(recoverAt, this.showRecovery, this.askForEntries);
    else this.scope.stopCountdown(this.showRecovery);
  }

  /** Shows how long it takes until the player can enter once more, and how often this will still happen today. */
  private showRecovery(left: number): void {
    const more = Math.max((WorldBossModel.ins().worldBossTime?.recovers ?? 0) - 1, 0);
    const time = clockText(left);
    this.m_recoTime.text = left > 0 ? `${time}\n今天还可恢复${more}次` : time;
  }

  private askForEntries(): void {
    WorldBossService.ins().askForEntries();
  }

  private setOff(boss: BossWorldRow): void {
    if (checkWorldBoss(boss)) WorldBossService.ins().enter(boss.index);
  }

  /** Offers to use the item that lets the player enter once more, or shows where he gets it. */
  private exchange(): void {
    const token = ConfigData.ins().CommonParams[TOKEN]?.Params?.[0] ?? 0;
    const hasToken = BagModel.ins().getItemCount(token) > 0;
    if (hasToken) notices.confirm('是否消耗世界领主令牌兑换次数', this, () => useItem(token));
    else TipManager.ins().showObtainAlert(token);
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_WorldPage.URL]: WorldBossPage;
  }
}

function useItem(itemId: number): void {
  const item = BagModel.ins().getSItemByConfigId(itemId);
  if (item) ItemService.ins().reqUseItem(item.id);
}
