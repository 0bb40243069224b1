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

/** The route of the flag fight among the activities of the day, and its row there. */
const FLAG_FIGHT = 121;
const red = (text: string) => `<font color='#ff5a4a'>${text}</font>`;
const blue = (text: string) => `<font color='#5aa8ff'>${text}</font>`;

/** Who stands on the field, who holds it, and until when it is fought. */
function readStage(): Stage {
  const { flags, flagFightEnd: endsAt } = CrossModel.ins();
  const { name = '', awards: rewards } = ConfigData.ins().DailyAct[FLAG_FIGHT] ?? {};
  const [reds, blues] = [red(Lang.get('red_team')), blue(Lang.get('blue_team'))];
  const holder =
    flags.red === flags.blue ? '双方势均力敌' : `${flags.red > flags.blue ? reds : blues}占据旗阵`;
  const score = `阵中人数　${reds} ${flags.red} : ${flags.blue} ${blues}`;
  return { name, text: `${score}<br>${holder}`, endsAt, rewards };
}

/** Brings the fights of two sides for a field. */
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
