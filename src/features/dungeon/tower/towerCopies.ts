import { askToLeave } from '../../../core/askToLeave';
import { CopyResultType, CopyType } from '../../../core/enums';
import { TowerEvent } from '../../../core/events/TowerEvent';
import { Lang } from '../../../core/texts/Lang';
import { tower } from '../../../play/tower';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { copyResults, type Summary } from '../../../ui/copies/copyResults';
import { type Stage, stagePage } from '../../../ui/copies/StagePage';
import { leaveTeamTower } from './leaveTeamTower';
import { CHOSEN_BUFFS, openChosenBuffs } from './openChosenBuffs';
import { TowerModel } from './TowerModel';
import { TowerService } from './TowerService';

/** What the player has to do on the present floor. */
function goalText(): string {
  const { isNext, curWave } = TowerModel.ins();
  if (isNext) return '本层已通过，前往下一层';
  return curWave > 0 ? `第${curWave}波妖物` : '妖物将至';
}

/** What the page beside the map shows while the player climbs alone. */
function readFloorAlone(): Stage {
  const { curSingleIndex, isNext, getCurIndexSingleCfg: row } = TowerModel.ins();
  // On a cleared floor, `curSingleIndex` is already the next one.
  const floor = isNext ? curSingleIndex - 1 : curSingleIndex;
  return {
    name: `通天塔第${floor}层`,
    text: `${goalText()}${CHOSEN_BUFFS}`,
    follow: openChosenBuffs,
    endsAt: tower.curEndTime,
    rewards: row?.reward,
  };
}

/** What the page beside the map shows while the player climbs with a team. */
function readTeamFloor(): Stage {
  const { curTeamIndex: floor, getCurIndexTeamCfg: row } = TowerModel.ins();
  const text = `剩余复活次数：${tower.reliveTime}`;
  return { name: `通天塔第${floor}层`, text, endsAt: tower.curEndTime, rewards: row?.reward };
}

const askToLeaveAlone = () => askToLeave(Lang.get('copy_tip13'), () => TowerService.ins().leave());
const askToLeaveTeam = () => askToLeave(Lang.get('copy_tip13'), leaveTeamTower);

function summarizeClimb(): Summary {
  const { curSingleIndex, climbRewards } = TowerModel.ins();
  return { text: `已登上通天塔第${curSingleIndex - 1}层`, rewards: climbRewards };
}

function summarizeTeamClimb(): Summary {
  const model = TowerModel.ins();
  const isTopCleared = model.curTeamIndex > model.getTeamMaxIndex;
  const text = isTopCleared ? '已登顶，通关全部楼层' : `共通过${model.curTeamIndex - 1}层`;
  return { text, rewards: model.getAllAwardByTeamTower() };
}

/** Describes the two dungeons of the sky tower: their pages beside the map, their exit buttons and their results. */
export function addTowerCopies(): void {
  const { GET_TOWER_INFO, ENTRY_NEXT_LEVEL } = TowerEvent;
  copyKinds.add(CopyType.SkyTower, {
    fights: true,
    wayOut: () => ({ endsAt: tower.curEndTime, quit: askToLeaveAlone }),
    page: () => stagePage(readFloorAlone, GET_TOWER_INFO, ENTRY_NEXT_LEVEL),
  });
  copyKinds.add(CopyType.TeamTower, {
    fights: true,
    wayOut: () => ({ quit: askToLeaveTeam }),
    page: () => stagePage(readTeamFloor, GET_TOWER_INFO),
  });
  copyResults[CopyResultType.SkyTower] = { copy: CopyType.SkyTower, won: summarizeClimb };
  copyResults[CopyResultType.TeamTower] = { copy: CopyType.TeamTower, won: summarizeTeamClimb };
}
