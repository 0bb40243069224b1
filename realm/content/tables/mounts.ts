import { attributes } from './attributes';
import { mountGear, mounts } from './equipment';
import { table } from './table';

export const mountTables = {
  Mount: table(
    'item moveSpeedPeace moveSpeedFight mod',
    mounts.map(({ id, look, speeds }) => [id, ...speeds, look]),
  ),
  MountEntry: table('item score', [
    ...mounts.map(({ id, quality }) => [id, quality * 100]),
    ...mountGear.map(({ id, step }) => [id, step * 120]),
  ]),
  MountEquipEntry: table(
    'id attributeType name',
    attributes.map(([, name], i) => [i + 1, i + 1, name]),
  ),
};
