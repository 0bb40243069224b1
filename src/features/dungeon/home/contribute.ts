import { askToLeave } from '../../../core/askToLeave';
import { CopyType } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { Lang } from '../../../core/texts/Lang';
import { dayData } from '../../../model/day/dayData';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { type Stage, stagePage } from '../../../ui/copies/StagePage';
import { BossHomeEvent } from './BossHomeEvent';
import { BossHomeModel } from './BossHomeModel';
import { BossHomeService } from './BossHomeService';
import { BossHomeView } from './BossHomeView';

/** What the page beside the map shows. */
const readStage = (): Stage => ({
  name: GConst.curSceneName,
  text: Lang.get('copy_tip10', BossHomeModel.ins().bossNum),
});

/** Takes the player out of the boss home. While bosses are alive, he is asked first. */
function quit(): void {
  const leave = () => BossHomeService.ins().leave();
  if (BossHomeModel.ins().bossNum > 0) askToLeave(Lang.get('copy_tip11'), leave);
  else leave();
}

/** Registers the boss home: a dungeon full of bosses for players who have killed enough bosses on other maps. */
export function contribute(): void {
  const { windows, services } = registries;
  windows.register(GConst.WINDOW_MODULE_BOSS_HOME, BossHomeView);
  services.add('home of the bosses', () => BossHomeService.ins());
  dayData.received.add(({ killNum, entryTimes, bossNum }) => {
    const model = BossHomeModel.ins();
    model.killNum = killNum;
    model.entryTimes = entryTimes;
    model.bossNum = bossNum;
  });
  copyKinds.add(CopyType.BossHome, {
    fights: false,
    page: () => stagePage(readStage, BossHomeEvent.GET_BOSS_NUM),
    wayOut: () => ({ quit }),
  });
}
