/*
 * Builds three tables from the lists of mounts, mount gear and attributes, so a new entry in a
 * list gets its rows without a change here.
 */
import { attributes } from './attributes';
import { mountGear, mounts } from './equipment';
import { table, tableOfRecords } from './table';

/**
 * A mount of quality 3 scores 300, gear of step 3 scores 360. Attribute numbers are list positions
 * from 1, as in `PlayerBattleNum`, so reordering `attributes` renumbers both.
 */
export const mountTables = {
  Mount: tableOfRecords(
    mounts.map(({ id, look, speeds: [peaceSpeed, fightSpeed] }) => ({
      item: id,
      moveSpeedPeace: peaceSpeed,
      moveSpeedFight: fightSpeed,
      mod: look,
    })),
  ),
  MountEntry: table('item score', [
    ...mounts.map(({ id, quality }) => [id, quality * 100]),
    ...mountGear.map(({ id, step }) => [id, step * 120]),
  ]),
  MountEquipEntry: tableOfRecords(
    attributes.map(([, name], i) => ({ id: i + 1, attributeType: i + 1, name })),
  ),
};
