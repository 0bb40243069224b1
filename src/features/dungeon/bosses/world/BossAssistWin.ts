import { ConfigData } from '../../../../core/ConfigData';
import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { notices } from '../../../../core/notices';
import { BaseView } from '../../../../core/windows/BaseView';
import { BossFightBinder, type UI_Assistance, UI_AssistView } from '../../../../gen/BossFight';
import {
  type BossWorldRow,
  type WorldBossHelpData,
  WorldBossModel,
} from '../../../../model/boss/WorldBossModel';
import { journey } from '../../../../model/map/journey';
import { RoleModel } from '../../../../model/role/RoleModel';
import { escapeMarkup } from '../../../../toolkit';
import { showHead } from '../../../../ui/exhibits/playerHead';
import { askForHelp } from './askForHelp';
import { WorldBossService } from './WorldBossService';

/** Pages of a row: the player's own call, one that he can answer, and one for a boss that he may not fight yet. */
const Page = { own: 0, open: 1, locked: 2 } as const;

/**
 * Lists the guild members who call for help against a world boss. The player can go to them, or call for help himself.
 */
export class BossAssistWin extends BaseView<UI_AssistView> {
  constructor() {
    super(UI_AssistView);
    BossFightBinder.bindAll();
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    this.view.m_getHelp.onClick(this, askForHelp);
    this.view.m_helpList.itemRenderer = (i, cell) =>
      this.showCall(WorldBossModel.ins().worldBossHelpList[i], cell);
  }

  override onShown(): void {
    this.scope.on(BattleBossEvent.UPDATE_GUILD_SHOW, this.fill);
    WorldBossService.ins().askWhoCalls();
    this.fill();
  }

  private fill(): void {
    const { length } = WorldBossModel.ins().worldBossHelpList;
    this.view.m_helpList.numItems = length;
    this.view.m_none.visible = length === 0;
  }

  private showCall(call: WorldBossHelpData, row: UI_Assistance): void {
    const { id, name, level, job, mapId, x, y } = call;
    const model = WorldBossModel.ins();
    const boss = model.getWorldBossInfo(mapId);
    // `num` is 0 if the player may fight the boss. Otherwise `str` says what he needs.
    const { num = 0, str = '' } = boss ? model.getWorldCon(boss) : {};
    showHead(row.m_playerIcon, { job });
    row.m_name.text = name;
    row.m_level.text = `${level}级`;
    row.m_mapName.text = `${ConfigData.ins().WorldMapInfo[mapId]?.areaName ?? ''}(${x},${y})`;
    row.m_MonName.text = boss ? `${boss.monsterName} Lv.${boss.grade}` : '';
    row.m_con.text = str;
    if (id === RoleModel.ins().info.id) row.m_c1.selectedIndex = Page.own;
    else row.m_c1.selectedIndex = num === 0 ? Page.open : Page.locked;
    row.m_GoHelp.setClick(this, () => {
      if (boss) this.offerToGo(call, boss);
    });
  }

  /** Asks the player whether he wants to go to the caller. */
  private offerToGo({ id, name }: WorldBossHelpData, { index, monsterName }: BossWorldRow): void {
    const text = `协助&nbsp;${escapeMarkup(name)}&nbsp;抢夺领主<font color='#d49334'>[${monsterName}]</font><br>是否前往协助`;
    const go = () => journey.leave(() => this.goToHelp(id, index));
    notices.offer(text, this, { label: '立即前往', run: go }, '协助');
  }

  private goToHelp(playerId: number, boss: number): void {
    this.hide();
    WorldBossService.ins().goToHelp(playerId, boss);
  }
}
