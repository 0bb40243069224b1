import { GConst } from '../../core/GConst';
import { AnimaType } from '../../core/kinds';
import { notices } from '../../core/notices';
import { Lang } from '../../core/texts/Lang';
import { ZelLang } from '../../core/texts/ZelLang';
import type { Monster } from '../../figures/avatar/Monster';
import type { ScenePlayer } from '../../figures/avatar/ScenePlayer';
import type { ScenePlayerPro } from '../../figures/records';
import type { SceneUnit } from '../../figures/SceneUnit';
import { ZelAstar } from '../../grid/ZelAstar';
import { isHarmless } from '../../model/skill/LSkill';
import { SkillModel } from '../../model/skill/SkillModel';
import { TeamModel } from '../../model/team/TeamModel';
import { SiegeWarModel } from '../../model/war/SiegeWarModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneService } from '../../world/SceneService';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { safeZone } from '../actions/SafeZone';

const me = (): ScenePlayerPro | null => BaseSceneManager.myPlayer.info;
const isOtherTeam = ({ flagteam }: ScenePlayerPro) => flagteam !== me()?.flagteam;

// These rules say whom the own player may attack, and where. The server decides about every hit; the rules only
// choose targets, and stop attacks that the server would refuse.

/** Whether a player may be attacked, by attack mode. In modes that aren't listed, no player may be attacked. */
const PLAYER_RULES: Record<number, (player: ScenePlayerPro) => boolean> = {
  [GConst.PK_MODE1]: () => true,
  [GConst.PK_MODE2]: ({ color }) => color >= 1 && color <= 3,
  [GConst.PK_MODE4]: ({ guildid }) => guildid !== SceneService.ins().mySceneInfo.guildid,
  [GConst.PK_MODE5]: ({ id }) => !TeamModel.ins().isTeamMember(id),
  [GConst.PK_MODE6]: ({ serverId }) => serverId !== me()?.serverId,
  [GConst.PK_MODE7]: isOtherTeam,
  [GConst.PK_MODE8]: isOtherTeam,
};

export function canAttakPlayerByPKModel(player: ScenePlayer | null | undefined): boolean {
  return player?.info ? (PLAYER_RULES[GConst.pkMode]?.(player.info) ?? false) : false;
}

/**
 * Whether the attack mode allows an attack on a monster. A summoned monster may be attacked if its owner may, and a gate
 * of the besieged city if another guild holds it.
 */
export function canAttakMonsterByPKModel(monster: Monster | null | undefined): boolean {
  const info = monster?.info;
  if (!info || info.isMine || SiegeWarModel.ins().isOwnGate(info.entry)) return false;
  if (info.ownerId === 0) return true;
  if (GConst.pkMode === GConst.PK_MODE0) return false;
  return canAttakPlayerByPKModel(BaseSceneManager.assets.getPlayer(info.ownerId));
}

/** Whether the attack mode allows an attack on a player or monster. */
export function canAttackTargetByModel(target: SceneUnit | null | undefined): boolean {
  if (target?.type === AnimaType.Monster) return canAttakMonsterByPKModel(target as Monster);
  return target?.type === AnimaType.Player && canAttakPlayerByPKModel(target as ScenePlayer);
}

/**
 * Whether the attack mode protects a target that the player has chosen himself. A monster whose owner is out of sight is
 * protected only in peace: in other modes the server judges.
 */
export function isProtected(target: SceneUnit): boolean {
  if (canAttackTargetByModel(target)) return false;
  if (target.type !== AnimaType.Monster || GConst.pkMode === GConst.PK_MODE0) return true;
  const { entry = 0, ownerId = 0 } = (target as Monster).info ?? {};
  return SiegeWarModel.ins().isOwnGate(entry) || BaseSceneManager.assets.getPlayer(ownerId) !== undefined;
}

/** Tells the player whom his attack mode lets him attack. */
export function explainPkMode(): void {
  notices.tip(ZelLang.getLang(`pt_tip_${GConst.pkMode}`) || '没有选中正确目标');
}

/**
 * Returns true if a safe area forbids the attack, and tells the player so, unless `isQuiet` is set. A harmless skill
 * is never forbidden.
 */
export function checkSafeArea(skill: number, target: SceneUnit | null | undefined, isQuiet = false): boolean {
  if (skill && isHarmless(SkillModel.ins().records.getSkill(skill))) return false;
  const isTargetSafe = target && ZelAstar.isSafePoint(target.logicPos.x, target.logicPos.y);
  if (!isTargetSafe && !safeZone.isSafe) return false;
  if (!isQuiet) notices.tip(Lang.get('tip_safe_no_attack'));
  return true;
}

/** Lets the own player attack a target, and walk up to it first. */
export function attackTarget(target: SceneUnit | null): void {
  ActMyseflManager.ins().parseAction(target, true);
}
