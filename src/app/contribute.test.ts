import { expect, it } from 'vitest';
import { recordRequests } from '../../tests/items';
import { registries } from '../core/registries';
import { dayData } from '../model/day/dayData';
import { Commands } from '../net/Commands';
import { contribute } from './contribute';

it('asks anew for what begins with a day while the player plays on', () => {
  contribute();
  registries.services.run();
  const sent = recordRequests();
  dayData.turned.run();
  const { C2226: energy, C2701: worldBosses, C2693: ownBosses, C2688: races, C2713: digs } = Commands;
  for (const command of [energy, worldBosses, ownBosses, races, digs])
    expect(sent.to(command)).toHaveLength(1);
});
