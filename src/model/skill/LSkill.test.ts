/*
 * Builds skills, effects and quick keys from small hand-made rows and checks what they derive from
 * them. The cooldown test drives timers by stepping `Clock` and counts reports through the `ready`
 * spy, which all tests share and which is cleared before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { Direction } from '../../core/kinds';
import { Clock } from '../../engine';
import { NewSkillManager } from '../../play/skill/NewSkillManager';
import { LQuickKey } from './LQuickKey';
import { LSkill } from './LSkill';
import { LSkillEffect } from './LSkillEffect';
import type { SkillsRow } from './skillTables';

const makeSkill = (row: Partial<SkillsRow> = {}) =>
  new LSkill({ id: 205, initSkill: 201, originSkill: 201, cd: 900, useSkill: 0, ...row } as SkillsRow);

const ready = vi.spyOn(NewSkillManager.ins(), 'skillCDOver').mockImplementation(() => {});
beforeEach(() => void ready.mockClear());

test('a skill reads its level, its effects and the states in which it can be cast', () => {
  // The level is 205 − 201 + 1 = 5. An empty `expression2` and an absent `expression3` both give
  // no effect.
  const plain = makeSkill({ summomPramas: '', expression1: [7, 1, 0, 1, 0, 2], expression2: [] });
  expect([plain.level, plain.summomPramas, plain.res1?.s, plain.res2, plain.res3]).toEqual([
    5,
    {},
    1,
    undefined,
    undefined,
  ]);
  expect(makeSkill({ summomPramas: '{"id":4019}' }).summomPramas).toEqual({ id: 4019 });
  const states = [0, 1, 2, 3].map((useSkill) => makeSkill({ useSkill }));
  expect(states.map(({ useInSilence, useInMabi }) => [useInSilence, useInMabi])).toEqual([
    [false, false],
    [true, false],
    [false, true],
    [true, true],
  ]);
});

test('announces once when a skill is ready that was cast too early', () => {
  const skill = makeSkill();
  skill.startUseSkillCd();
  expect(ready).toHaveBeenCalledTimes(1);
  // The second call must replace the first timer: after 90 neither is due, and after 490 both
  // would be, yet only one more report may arrive.
  skill.remainTime = 300;
  skill.startUseSkillCd();
  skill.remainTime = 100;
  skill.startUseSkillCd();
  Clock.step(90);
  expect(ready).toHaveBeenCalledTimes(1);
  Clock.step(400);
  expect(ready.mock.calls).toEqual([[205], [205]]);

  // A length of 0 counts as a real cooldown; only a negative one falls back to `cd`, here 900.
  expect(skill.cdTimes).toBe(0);
  skill.cdTimes = -1;
  expect(skill.cdTimes).toBe(900);
});

test('sprite sheets of effects contain five directions or one', () => {
  const names = (drawn: number) =>
    [Direction.leftTop, Direction.leftBottom, Direction.top].map((direction) =>
      new LSkillEffect(1, [3001, drawn, 0, 0, 0, 0]).getResourceID(direction),
    );
  expect([names(5), names(1)]).toEqual([
    ['3001_1', '3001_3', '3001_0'],
    ['3001', '3001', '3001'],
  ]);
  expect([0, 1].map((sheet) => new LSkillEffect(1, [sheet, 1, 0, 0, 0, 0]).isEmpty())).toEqual([true, false]);
});

test('a quick key finds the first level of its skill', () => {
  const key = new LQuickKey();
  key.id = 205;
  expect(key.initSkillId).toBe(0);
  const tables = { Skills: { 205: { initSkill: 201 } } } as unknown as ConfigTables;
  const ins = vi.spyOn(ConfigData, 'ins').mockReturnValue(tables);
  // `Object.assign` runs the `id` setter. Since the key is reused, the ids without a row also
  // prove that the earlier 201 is reset to 0.
  const firstLevels = [205, 1010056, 0].map((id) => Object.assign(key, { id }).initSkillId);
  // Restored before the assertion, so that a failure can't leave the mocked tables in place.
  ins.mockRestore();
  expect(firstLevels).toEqual([201, 0, 0]);
});
