/*
 * Checks the assembled client: its registered steps match the start order, a new day triggers its
 * requests, and `app` reaches features through their `contribute` files. The first two tests rely
 * on the registries that one call fills before the tests run.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { recordRequests } from '../../tests/items';
import { registries } from '../core/registries';
import { dayData } from '../model/day/dayData';
import { Commands } from '../net/Commands';
import { contribute } from './contribute';
import { startOrder } from './startOrder';

contribute();

it('registers a step for each name in the order of a start, and no others', () => {
  for (const [steps, names] of startOrder) expect(steps.names).toEqual(names);
});

// Recording begins after the services have run, so that requests from their start don't add to the
// single one expected for each command.
it('asks the server for the data of the new day when a day begins during the game', () => {
  registries.services.run();
  const sent = recordRequests();
  dayData.turned.run();
  const { C2226: energy, C2701: worldBosses, C2693: ownBosses, C2688: races, C2713: digs } = Commands;
  for (const command of [energy, worldBosses, ownBosses, races, digs])
    expect(sent.to(command)).toHaveLength(1);
});

it('is the only file of a feature that `app` imports', () => {
  const files = readdirSync('src/app', { recursive: true, encoding: 'utf8' }).filter(
    (file) => file.endsWith('.ts') && !file.endsWith('.test.ts'),
  );
  const imported = files.flatMap((file) => {
    const text = readFileSync(`src/app/${file}`, 'utf8');
    return [...text.matchAll(/'[./]+\/features\/([^']+)'/g)].map(([, path]) => path);
  });
  // Without this check, a pattern that matches nothing would let the next one pass on an empty
  // list.
  expect(imported).toContain('bag/contribute');
  expect(imported.filter((path) => !path.endsWith('/contribute'))).toEqual([]);
});
