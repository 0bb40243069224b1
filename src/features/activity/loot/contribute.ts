import { CopyType } from '../../../core/enums';
import { registries } from '../../../core/registries';
import { UI_LootTaskPage } from '../../../gen/Main';
import { dayData } from '../../../model/day/dayData';
import { PKLootModel } from '../../../model/map/PKLootModel';
import { PKLootService } from '../../../model/map/PKLootService';
import { neighbours } from '../../../model/neighbours';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { makePart } from '../../../ui/copies/makePart';
import { LootTaskPage } from './LootTaskPage';

/** Brings the map on which players fight for boxes. */
export function contribute(): void {
  const model = PKLootModel.ins();
  const service = () => PKLootService.ins();
  registries.services.add(59, 'loot map', service);
  dayData.received.add(() => service().repLootData());
  copyKinds.add(CopyType.Type12, { page: () => makePart(UI_LootTaskPage, LootTaskPage) });
  Object.assign(neighbours.activity, {
    getBoxes: () => [...model.mapBox.values()],
    lootMapAry: () => model.lootMapAry,
    getNearbyByType: (type, cell) => model.getNearbyByType(type, cell),
    repLootData: () => service().repLootData(),
    getRefreshBoxes: () =>
      [...model.refreshData.values()].map(({ times, ...box }) => ({ ...box, time: times })),
    getHasTimes: (task) => model.getHasTimes(task),
    reqCollectTime: (thing) => service().reqCollectTime(thing),
  } satisfies Partial<typeof neighbours.activity>);
}
