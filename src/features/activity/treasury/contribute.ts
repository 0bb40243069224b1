import { CopyType } from '../../../core/enums';
import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import { UI_TreasuryPrizePool } from '../../../gen/Main';
import { TreasuryEvent, TreasuryModel } from '../../../model/map/TreasuryModel';
import { neighbours } from '../../../model/neighbours';
import { sceneEntered } from '../../../play/sceneWindows';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { makePart } from '../../../ui/copies/makePart';
import { stagePage } from '../../../ui/copies/StagePage';
import { TreasuryPrizePool } from './TreasuryPrizePool';
import { TreasuryService } from './TreasuryService';

/** Coming to another layer closes what the last one showed. */
const RETURN_MS = 400;

/** Brings the treasury: maps that lie under each other, each with a guard. */
export function contribute(): void {
  const model = TreasuryModel.ins();
  const service = () => TreasuryService.ins();
  registries.services.add(57, 'treasury', service);
  Object.assign(neighbours.activity, {
    treasuryLayer: () => model.curLayer,
    isTreasuryClosed: () => model.isInTreasuryMapAndCurLayerNotPass(),
    sendC2750: () => service().sendC2750(),
    sendC2751: () => service().sendC2751(),
    sendC2752: () => service().sendC2752(),
  } satisfies Partial<typeof neighbours.activity>);
  const stage = () => ({
    name: model.row?.mapName ?? '',
    text: taskOn(model),
    endsAt: model.endTime,
    rewards: model.row?.reward,
  });
  let pool: TreasuryPrizePool | undefined;
  copyKinds.add(CopyType.Treasury, {
    page: () => stagePage(stage, TreasuryEvent.TreasuryLayerUpdated),
    wayOut() {
      pool ??= makePart(UI_TreasuryPrizePool, TreasuryPrizePool);
      return { more: pool, quit: () => service().sendC2751() };
    },
  });
  sceneEntered.add(() => TimerManager.once(RETURN_MS, service(), service().showCopy));
}

function taskOn({ curLayer, curPassedLayer, layers }: TreasuryModel): string {
  if (curPassedLayer < curLayer) return '击败守护者，方可继续深入';
  return curLayer < layers ? '守护者已倒下，可继续深入' : '宝藏已尽，可以离开了';
}
