import { askToLeave } from '../../../core/askToLeave';
import { CopyType } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { Lang } from '../../../core/texts/Lang';
import { dayData } from '../../../model/day/dayData';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { stagePage } from '../../../ui/copies/StagePage';
import { BossHomeEvent } from './BossHomeEvent';
import { BossHomeModel } from './BossHomeModel';
import { BossHomeService } from './BossHomeService';
import { BossHomeView } from './BossHomeView';

/** Brings the home of the bosses. */
export function contribute(): void {
  const { windows, services } = registries;
  const model = BossHomeModel.ins();
  const service = () => BossHomeService.ins();
  windows.register(GConst.WINDOW_MODULE_BOSS_HOME, BossHomeView);
  services.add('home of the bosses', service);
  dayData.received.add(({ killNum, entryTimes, bossNum }) =>
    Object.assign(model, { killNum, entryTimes, bossNum }),
  );
  copyKinds.add(CopyType.BossHome, {
    fights: false,
    page: () =>
      stagePage(
        () => ({ name: GConst.curSceneName, text: Lang.get('copy_tip10', model.bossNum) }),
        BossHomeEvent.GET_BOSS_NUM,
      ),
    wayOut: () => ({
      quit() {
        const leave = () => service().leave();
        if (model.bossNum > 0) askToLeave(Lang.get('copy_tip11'), leave);
        else leave();
      },
    }),
  });
}
