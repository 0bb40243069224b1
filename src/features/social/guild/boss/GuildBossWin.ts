import { ConfigData } from '../../../../core/ConfigData';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { BaseView } from '../../../../core/windows/BaseView';
import { GuildBossBinder, UI_GuildBossWin } from '../../../../gen/GuildBoss';
import { bossLook, UiFigure } from '../../../../ui/exhibits/UiFigure';
import { showRewards } from '../../../../ui/rewards';
import { GuildBossEvent } from './GuildBossEvent';
import { BossState, GuildBossModel } from './GuildBossModel';
import { GuildBossService } from './GuildBossService';

/** Row of the table `DailyAct` (daily activities) for the guild boss. */
const ACTIVITY = 123;

/** The window about the boss that the guilds fight. It shows the rewards and takes the player there. */
export class GuildBossWin extends BaseView<UI_GuildBossWin> {
  private figure!: UiFigure;

  constructor() {
    super(UI_GuildBossWin);
    GuildBossBinder.bindAll();
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    this.figure = new UiFigure(this.view.m_model);
    this.view.m_goBtn.onClick(this, this.go);
  }

  override onShown(): void {
    showRewards(this.view.m_rewardList, ConfigData.ins().DailyAct[ACTIVITY]?.awards ?? []);
    const row = GuildBossModel.ins().getGuildCfg();
    if (row) this.figure.show(bossLook(row));
    this.scope.on(GuildBossEvent.GUILD_BOSS_STATE, this.updateButton);
    this.updateButton();
  }

  override onHide(): void {
    this.figure.clear();
  }

  /**
   * The button is grey until the fight begins. The player can still click it, and a notice then says why he can't
   * enter.
   */
  private updateButton(): void {
    this.view.m_goBtn.grayed = GuildBossModel.ins().state !== BossState.Running;
  }

  private go(): void {
    const { state } = GuildBossModel.ins();
    if (GConst.curSceneId === GuildBossModel.ins().getGuildCfg()?.mapId) notices.tip('已在地图');
    else if (state !== BossState.Running) notices.tip('活动尚未开启,勇士不要心急!');
    else {
      GuildBossService.ins().enter();
      this.hide();
    }
  }
}
