import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { WindowManager } from '../../../core/windows/WindowManager';
import { type BossPersonRow, LEVEL } from '../../../model/boss/PersonalBossModel';
import type { BossWorldRow } from '../../../model/boss/WorldBossModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { TipManager } from '../../../ui/tips/TipManager';

/** Id of the item that stands for experience. Its tip shows where the player gets experience. */
const EXPERIENCE = 1_010_058;

/** The object to which the questions of this file belong. */
const owner = {};
const ownPlayer = () => RoleModel.ins().info;
/** A text of `notices.json` with a number in place of its first placeholder. */
const textWith = (key: string, value: number) => Lang.get(key).replace('{0}', `${value}`);

function openReincarnation(): void {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BOSSFIGHT);
  ViewOpenManager.ins().openWindow(GConst.WINDOW_ZHUANSHENG);
}

/** Returns whether the player has reached `level`. If not, shows him where he gets experience. */
function requireLevel(level: number): boolean {
  if (ownPlayer().level >= level) return true;
  TipManager.ins().showObtainAlert(EXPERIENCE);
  notices.tip('等级不足，请继续努力');
  return false;
}

/**
 * Returns whether the player has reached a reincarnation level. If not, offers to open the window of the reincarnation.
 */
function requireReincarnation(level: number): boolean {
  const { zslevel } = ownPlayer();
  if (zslevel >= level) return true;
  const text = `${textWith('bossfight_errTip1', level)}<br>${textWith('bossfight_errTip2', zslevel)}`;
  notices.offer(text, owner, { label: '前往转生', run: openReincarnation }, '提示');
  notices.tip('转生不足，请继续努力');
  return false;
}

/** Returns whether the player may fight a boss that each player fights alone. If not, tells him what he needs. */
export const checkPerBoss = ({ limitType, limitValue }: BossPersonRow): boolean =>
  limitType === LEVEL ? requireLevel(limitValue) : requireReincarnation(limitValue);

/** Returns whether the player may fight a world boss. If not, tells him what he needs. */
export const checkWorldBoss = ({ limitValue, limitValue1 }: BossWorldRow): boolean =>
  requireReincarnation(limitValue1) && requireLevel(limitValue);
