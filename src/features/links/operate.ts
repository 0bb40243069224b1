import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { WindowManager } from '../../core/windows/WindowManager';
import { WorldBossModel } from '../../model/boss/WorldBossModel';
import { RoleModel } from '../../model/role/RoleModel';
import { WorldBossService } from '../dungeon/bosses/world/WorldBossService';

const FURNACE = GConst.WINDOW_MODULE_SHENLU;

/** What a window is opened with; only what the link names is there. */
interface OpenData {
  tab?: number;
  subTab?: number;
  data?: number;
}

const field = (name: keyof OpenData, text: string | undefined): OpenData =>
  text ? { [name]: Number.parseInt(text, 10) } : {};

/** Opens the window that a link names. One that shows stays as it is; only the furnace turns its page. */
export function operate([window, tab, subTab, data]: readonly string[]): void {
  const id = Number.parseInt(window ?? '', 10);
  if (!(id > 0)) return;
  if (id === GConst.WINDOW_MODULE_MAIN) {
    helpGuildMember(Number(tab), Number(subTab));
    return;
  }
  const opening = { ...field('tab', tab), ...field('subTab', subTab), ...field('data', data) };
  const windows = WindowManager.ins();
  if (windows.isShow(id)) {
    if (id === FURNACE) ViewOpenManager.ins().onShowPanelEx(id, opening.tab, opening);
  } else if (id === FURNACE && subTab) {
    ViewOpenManager.ins().openWindow(id, { ...field('tab', tab), ...field('data', subTab) });
  } else {
    ViewOpenManager.ins().onShowPanel(id, opening.tab, opening);
  }
}

/** The main window always shows: its link is a member of the guild who wants help with a world boss. */
function helpGuildMember(map: number, player: number): void {
  const boss = WorldBossModel.ins().getWorldBossInfo(map);
  const { id, guildid } = RoleModel.ins().info;
  if (!boss) return;
  if (player === id) {
    notices.tip('无法协助自己');
    return;
  }
  if (guildid === 0) {
    notices.tip('请先加入公会');
    return;
  }
  const service = WorldBossService.ins();
  service.askWhoCalls();
  const go = { label: '确定', run: () => service.goToHelp(player, boss.index) };
  const stay = { label: '取消', run() {} };
  notices.choose('该次协助不会消耗次数,但无奖励，是否继续前往。', service, go, stay, '协助');
}
