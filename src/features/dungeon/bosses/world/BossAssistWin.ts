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

/** Pages of a row. */
const State = { own: 0, open: 1, locked: 2 } as const;

/** Who of the guild calls for help with a world boss; and the own call. */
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
      this.showCall(WorldBossModel.ins().worldBossHelpList[i], cell as UI_Assistance);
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
    const { num = 0, str = '' } = boss ? model.getWorldCon(boss) : {};
    showHead(row.m_playerIcon, { job });
    row.m_name.text = name;
    row.m_level.text = `${level}级`;
    row.m_mapName.text = `${ConfigData.ins().WorldMapInfo[mapId]?.areaName ?? ''}(${x},${y})`;
    row.m_MonName.text = boss ? `${boss.monsterName} Lv.${boss.grade}` : '';
    row.m_con.text = str;
    row.m_c1.selectedIndex =
      id === RoleModel.ins().info.id ? State.own : num === 0 ? State.open : State.locked;
    row.m_GoHelp.setClick(this, () => boss && this.offer(call, boss));
  }

  private offer({ id, name }: WorldBossHelpData, { index, monsterName }: BossWorldRow): void {
    const text = `协助&nbsp;${escapeMarkup(name)}&nbsp;抢夺领主<font color='#d49334'>[${monsterName}]</font><br>是否前往协助`;
    const go = () =>
      journey.leave(() => {
        this.hide();
        WorldBossService.ins().goToHelp(id, index);
      });
    notices.offer(text, this, { label: '立即前往', run: go }, '协助');
  }
}
