import { askToLeave } from '../../../core/askToLeave';
import { ConfigData } from '../../../core/ConfigData';
import { CopyType } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { Lang } from '../../../core/texts/Lang';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { type Stage, stagePage } from '../../../ui/copies/StagePage';
import { joinRoutes } from '../../../ui/joinRoutes';
import { CrossModel } from './CrossModel';
import { CrossService } from './CrossService';

/** Id of the flag fight in the table `DailyAct`. It is also the route by which players join the fight. */
const FLAG_FIGHT = 121;

/** Adds the flag fight, in which two teams fight for a field. */
export function addFlagFight(): void {
  joinRoutes.set(FLAG_FIGHT, {
    refusal: () => (CrossModel.ins().isFlagFightOpen() ? undefined : '活动尚未开启！'),
    join: () => CrossService.ins().reqEnterFlagFight(),
  });
  const leave = () => CrossService.ins().reqExitFlagFight();
  copyKinds.add(CopyType.FlagFight, {
    page: () => stagePage(readStage, GameEvent.COMMAND_OPEN_FLAG_FIGHT),
    hasNoMonsters: () => true,
    wayOut: () => ({ quit: () => askToLeave(Lang.get('flag_fight_exit_tips'), leave) }),
  });
}

/** What the panel beside the fight shows: how many players of each team are on the field, and which team holds it. */
function readStage(): Stage {
  const { flags, flagFightEnd } = CrossModel.ins();
  const { name = '', awards } = ConfigData.ins().DailyAct[FLAG_FIGHT] ?? {};
  const redTeam = `<font color='#ff5a4a'>${Lang.get('red_team')}</font>`;
  const blueTeam = `<font color='#5aa8ff'>${Lang.get('blue_team')}</font>`;
  const counts = `阵中人数　${redTeam} ${flags.red} : ${flags.blue} ${blueTeam}`;
  const strongerTeam = flags.red > flags.blue ? redTeam : blueTeam;
  const holder = flags.red === flags.blue ? '双方势均力敌' : `${strongerTeam}占据旗阵`;
  return { name, text: `${counts}<br>${holder}`, endsAt: flagFightEnd, rewards: awards };
}
