import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { WindowManager } from '../../../core/windows/WindowManager';
import { type BossPersonRow, LEVEL } from '../../../model/boss/PersonalBossModel';
import type { BossWorldRow } from '../../../model/boss/WorldBossModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { TipManager } from '../../../ui/tips/TipManager';

const EXPERIENCE = 1_010_058;

const owner = {};
const info = () => RoleModel.ins().info;
const textWith = (key: string, value: number) => Lang.get(key).replace('{0}', `${value}`);

function goToTurns(): void {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BOSSFIGHT);
  ViewOpenManager.ins().openWindow(GConst.WINDOW_ZHUANSHENG);
}

function hasLevel(level: number): boolean {
  if (info().level >= level) return true;
  TipManager.ins().showObtainAlert(EXPERIENCE);
  notices.tip('等级不足，请继续努力');
  return false;
}

function hasTurned(turn: number): boolean {
  const { zslevel } = info();
  if (zslevel >= turn) return true;
  const text = `${textWith('bossfight_errTip1', turn)}<br>${textWith('bossfight_errTip2', zslevel)}`;
  notices.offer(text, owner, { label: '前往转生', run: goToTurns }, '提示');
  notices.tip('转生不足，请继续努力');
  return false;
}

/** Whether the player may fight a boss of his own; if not, he learns what is missing. */
export const checkPerBoss = ({ limitType, limitValue }: BossPersonRow): boolean =>
  limitType === LEVEL ? hasLevel(limitValue) : hasTurned(limitValue);

/** The same for a world boss. */
export const checkWorldBoss = ({ limitValue, limitValue1 }: BossWorldRow): boolean =>
  hasTurned(limitValue1) && hasLevel(limitValue);
