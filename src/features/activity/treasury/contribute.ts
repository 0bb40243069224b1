import { askToLeave } from '../../../core/askToLeave';
import { CopyType } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import { UI_TreasuryPrizePool } from '../../../gen/Main';
import { TreasuryEvent, TreasuryModel } from '../../../model/map/TreasuryModel';
import { sceneEntered } from '../../../play/sceneWindows';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { makePart } from '../../../ui/copies/makePart';
import { stagePage } from '../../../ui/copies/StagePage';
import { Page } from '../../task/talk/Page';
import { SPECIAL_TALKS } from '../../task/talk/specialTalks';
import { TreasuryPage } from './TreasuryPage';
import { TreasuryPrizePool } from './TreasuryPrizePool';
import { TreasuryService } from './TreasuryService';

/** Coming to another layer closes what the last one showed. */
const RETURN_MS = 400;

/** Brings the treasury: maps that lie under each other, each with a guard. */
export function contribute(): void {
  const model = TreasuryModel.ins();
  const service = () => TreasuryService.ins();
  registries.services.add('treasury', service);
  for (const npc of [GConst.TreasuryOutsideNPC, GConst.TreasuryInsideNPC])
    SPECIAL_TALKS[npc] = {
      isFirst: true,
      show(panel, { talk = '' }) {
        panel.turnTo(Page.treasury, talk);
        new TreasuryPage(panel.view, () => panel.hide()).show(npc);
      },
    };
  const stage = () => ({
    name: model.row?.mapName ?? '',
    text: taskOn(model),
    endsAt: model.endTime,
    rewards: model.row?.reward,
  });
  let pool: TreasuryPrizePool | undefined;
  copyKinds.add(CopyType.Treasury, {
    fights: true,
    page: () => stagePage(stage, TreasuryEvent.TreasuryLayerUpdated),
    wayOut() {
      pool ??= makePart(UI_TreasuryPrizePool, TreasuryPrizePool);
      return { more: pool, quit: leave };
    },
  });
  sceneEntered.add(() => TimerManager.once(RETURN_MS, service(), service().showCopy));
}

/** Whoever has paid for the way down and hasn't seen all of it yet is asked. */
function leave(): void {
  const { curPassedLayer, layers } = TreasuryModel.ins();
  const go = () => TreasuryService.ins().leave();
  if (curPassedLayer < layers) askToLeave('离开后需重新付费才能进入，确定离开宝藏吗？', go);
  else go();
}

function taskOn({ curLayer, curPassedLayer, layers }: TreasuryModel): string {
  if (curPassedLayer < curLayer) return '击败守护者，方可继续深入';
  return curLayer < layers ? '守护者已倒下，可继续深入' : '宝藏已尽，可以离开了';
}
