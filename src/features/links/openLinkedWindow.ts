import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { WindowManager } from '../../core/windows/WindowManager';
import { WorldBossModel } from '../../model/boss/WorldBossModel';
import { RoleModel } from '../../model/role/RoleModel';
import { WorldBossService } from '../dungeon/bosses/world/WorldBossService';

const FURNACE = GConst.WINDOW_MODULE_SHENLU;

/** Data with which a window is opened. They have only the fields for which the link contains a value. */
interface OpenData {
  tab?: number;
  subTab?: number;
  data?: number;
}

/** Returns an object with one field; an empty object if the link has no value for it. */
const field = (name: keyof OpenData, text: string | undefined): OpenData =>
  text ? { [name]: Number.parseInt(text, 10) } : {};

/**
 * Opens the window of an `operate` link. A window that is open already doesn't change, except the furnace: there, the
 * link opens another tab.
 */
export function openLinkedWindow([window, tab, subTab, data]: readonly string[]): void {
  const id = Number.parseInt(window ?? '', 10);
  if (!(id > 0)) return;
  if (id === GConst.WINDOW_MODULE_MAIN) {
    helpGuildMember(Number(tab), Number(subTab));
    return;
  }
  const opener = ViewOpenManager.ins();
  const openData = { ...field('tab', tab), ...field('subTab', subTab), ...field('data', data) };
  const isOpen = WindowManager.ins().isShow(id);
  if (id === FURNACE && isOpen) opener.onShowPanelEx(id, openData.tab, openData);
  else if (isOpen) return;
  else if (id === FURNACE && subTab)
    opener.openWindow(id, { ...field('tab', tab), ...field('data', subTab) });
  else opener.onShowPanel(id, openData.tab, openData);
}

/**
 * Asks the player whether he wants to help a member of his guild with a world boss. Links to the main window are such
 * calls for help: nobody needs a link that opens this window, because it is always open.
 */
function helpGuildMember(map: number, callerId: number): void {
  const boss = WorldBossModel.ins().getWorldBossInfo(map);
  const { id, guildid } = RoleModel.ins().info;
  if (!boss) return;
  if (callerId === id) {
    notices.tip('无法协助自己');
    return;
  }
  if (guildid === 0) {
    notices.tip('请先加入公会');
    return;
  }
  const service = WorldBossService.ins();
  service.askWhoCalls();
  const go = { label: '确定', run: () => service.goToHelp(callerId, boss.index) };
  const stay = { label: '取消', run() {} };
  notices.choose('该次协助不会消耗次数,但无奖励，是否继续前往。', service, go, stay, '协助');
}
