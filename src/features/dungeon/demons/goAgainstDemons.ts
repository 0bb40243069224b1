import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import type { NpcVisit } from '../../task/npcVisits';
import { KillDemonService } from './KillDemonService';

/** Keeps the entry to the battle against the demons. */
const DEMON_GUARD = 87_103;
const DEMON_TEAM = 1;
const SUMMON = '是否前往屠魔之战，与魔界守卫对话召唤BOSS？';

const tip = (key: string) => notices.tip(Lang.get(key));

/** The guard lets in who is alone, and the leader of a team that was made for it. */
export const goAgainstDemons: NpcVisit = (npc) => {
  if (npc !== DEMON_GUARD) return false;
  const { info } = RoleModel.ins();
  const { teamId, myTeamList } = TeamModel.ins();
  if (teamId > 0 && info.group === 0) {
    tip('team_tips5');
  } else if (teamId > 0 && myTeamList?.type !== DEMON_TEAM) {
    tip('team_3');
  } else {
    notices.confirm(SUMMON, KillDemonService, () => {
      if (!ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_AMBASSADOR, 0, -1, true)) return;
      if (info.group === 1) TeamService.ins().sendTeamEnterCopy();
      else KillDemonService.ins().enter();
    });
  }
  return true;
};
