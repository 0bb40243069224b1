import { expect, it } from 'vitest';
import { recordRequests } from '../../tests/items';
import { registries } from '../core/registries';
import { dayData } from '../model/day/dayData';
import { Commands } from '../net/Commands';
import { contribute } from './contribute';
import { startOrder } from './startOrder';

contribute();

it('knows the place of each step of a start, and who takes it', () => {
  for (const [steps, names] of startOrder) expect(steps.names).toEqual(names);
});

it('asks anew for what begins with a day while the player plays on', () => {
  registries.services.run();
  const sent = recordRequests();
  dayData.turned.run();
  const { C2226: energy, C2701: worldBosses, C2693: ownBosses, C2688: races, C2713: digs } = Commands;
  for (const command of [energy, worldBosses, ownBosses, races, digs])
    expect(sent.to(command)).toHaveLength(1);
});
