import { expect, it } from 'vitest';
import type { Client } from '../base/Client';
import { blankRole } from '../base/roles';
import { countOnline, welfareAnswers, welfareClaims } from './welfare';

const player = () => {
  const role = { ...blankRole(), level: 12 };
  const client = { role, send() {}, tellRole() {} } as unknown as Client;
  const has = (item: number) =>
    role.items.filter((one) => one.configId === item).reduce((sum, { num }) => sum + num, 0);
  return { client, role, has };
};

const POTION = 10038;

it('gives each daily reward once', () => {
  const { client, has } = player();
  const ask = (key: string, text = '') => welfareAnswers[key](client, text);
  expect([ask('29/1'), has(POTION), ask('29/1'), has(POTION)]).toEqual(['1', 5, '0', 5]);
  expect([ask('29/5', '1'), ask('29/5', '1'), ask('29/5', '2'), has(POTION)]).toEqual(['1', '0', '0', 15]);
  for (const index of [1, 1, 3]) welfareClaims['142/2'](client, index);
  expect([ask('142/1'), has(POTION)]).toEqual(['1', 25]);
  for (const day of [1, 1, 2]) welfareClaims['140/2'](client, day);
  expect([ask('140/1'), has(POTION)]).toEqual([{ logindays: 1, flag: 1 }, 45]);
});

it('counts time online, and time away from five minutes on', () => {
  const { client, role, has } = player();
  welfareAnswers['144/2'](client, '');
  role.daily.seen -= 70;
  expect(countOnline(client).online).toBe(70);
  for (const type of [1, 1, 2]) welfareClaims['6/2'](client, type);
  expect([role.daily.onlineClaims, has(POTION)]).toEqual([1, 5]);
  role.daily.seen -= 3600;
  welfareAnswers['144/2'](client, '');
  expect(role.daily).toMatchObject({ online: 70, away: 3600 });
  welfareClaims['143/2'](client, 2);
  expect(has(POTION)).toBe(5);
  welfareClaims['143/2'](client, 1);
  expect([has(POTION), role.daily.away]).toEqual([7, 0]);
});
