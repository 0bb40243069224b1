import { CopyType } from '../../../core/enums';
import { registries } from '../../../core/registries';
import { UI_LootTaskPage } from '../../../gen/Main';
import { dayData } from '../../../model/day/dayData';
import { PKLootService } from '../../../model/map/PKLootService';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { makePart } from '../../../ui/copies/makePart';
import { LootTaskPage } from './LootTaskPage';

/** Brings the map on which players fight for boxes. */
export function contribute(): void {
  const service = () => PKLootService.ins();
  registries.services.add('loot map', service);
  registries.firstMap.add('loot map', () => service().repLootData());
  dayData.turned.add(() => service().repLootData());
  copyKinds.add(CopyType.Type12, { page: () => makePart(UI_LootTaskPage, LootTaskPage) });
}
