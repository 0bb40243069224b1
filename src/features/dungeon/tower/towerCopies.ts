import { askToLeave } from '../../../core/askToLeave';
import { CopyResultType, CopyType } from '../../../core/enums';
import { TowerEvent } from '../../../core/events/TowerEvent';
import { Lang } from '../../../core/texts/Lang';
import { tower } from '../../../play/tower';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { copyResults } from '../../../ui/copies/copyResults';
import { type Stage, stagePage } from '../../../ui/copies/StagePage';
import { CHOSEN_BUFFS, showChosenBuffs } from './chosenBuffs';
import { leaveTeamTower } from './leaveTeamTower';
import { TowerModel } from './TowerModel';
import { TowerService } from './TowerService';

/** Beside the fight of one alone. */
function stageAlone(): Stage {
  const { curSingleIndex: floor, isNext, curWave, getCurIndexSingleCfg: row } = TowerModel.ins();
  const progress = isNext ? '本层已通过，前往下一层' : curWave > 0 ? `第${curWave}波妖物` : '妖物将至';
  return {
    name: `通天塔第${isNext ? floor - 1 : floor}层`,
    text: `${progress}${CHOSEN_BUFFS}`,
    follow: showChosenBuffs,
    endsAt: tower.curEndTime,
    rewards: row?.reward,
  };
}

function stageTogether(): Stage {
  const { curTeamIndex: floor, getCurIndexTeamCfg: row } = TowerModel.ins();
  const text = `剩余复活次数：${tower.reliveTime}`;
  return { name: `通天塔第${floor}层`, text, endsAt: tower.curEndTime, rewards: row?.reward };
}

/** Says what stands beside the fights in the tower, how they are left, and what they have brought. */
export function addTowerCopies(): void {
  const model = TowerModel.ins();
  copyKinds.add(CopyType.SkyTower, {
    fights: true,
    wayOut: () => ({
      endsAt: tower.curEndTime,
      quit: () => askToLeave(Lang.get('copy_tip13'), () => TowerService.ins().leave()),
    }),
    page: () => stagePage(stageAlone, TowerEvent.GET_TOWER_INFO, TowerEvent.ENTRY_NEXT_LEVEL),
  });
  copyKinds.add(CopyType.TeamTower, {
    fights: true,
    wayOut: () => ({ quit: () => askToLeave(Lang.get('copy_tip13'), leaveTeamTower) }),
    page: () => stagePage(stageTogether, TowerEvent.GET_TOWER_INFO),
  });
  copyResults[CopyResultType.SkyTower] = {
    copy: CopyType.SkyTower,
    won: () => ({ text: `已登上通天塔第${model.curSingleIndex - 1}层`, rewards: model.climbRewards }),
  };
  copyResults[CopyResultType.TeamTower] = {
    copy: CopyType.TeamTower,
    won: () => ({
      text:
        model.curTeamIndex > model.getTeamMaxIndex
          ? '已登顶，通关全部楼层'
          : `共通过${model.curTeamIndex - 1}层`,
      rewards: model.getAllAwardByTeamTower(),
    }),
  };
}
