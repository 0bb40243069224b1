/*
 * Registers the loot service, a task page for copies of type 12, and one shared request for the
 * loot data that is added both to the first map and to the turn of the day.
 */
import { CopyType } from '../../../core/enums';
import { registries } from '../../../core/registries';
import { UI_LootTaskPage } from '../../../gen/Main';
import { dayData } from '../../../model/day/dayData';
import { PKLootService } from '../../../model/map/PKLootService';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { makePart } from '../../../ui/copies/makePart';
import { LootTaskPage } from './LootTaskPage';

/** Adds the loot map, on which players fight for treasure boxes. */
export function contribute(): void {
  const askForLoot = () => PKLootService.ins().repLootData();
  registries.services.add('loot map', () => PKLootService.ins());
  registries.firstMap.add('loot map', askForLoot);
  // The tasks are counted per day, so yesterday's numbers have to be replaced.
  dayData.turned.add(askForLoot);
  copyKinds.add(CopyType.Type12, { page: () => makePart(UI_LootTaskPage, LootTaskPage) });
}
