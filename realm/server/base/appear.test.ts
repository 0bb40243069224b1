/*
 * Sends sample objects through the server's writer and the client's reader, and checks that the
 * same fields come back. This ties the two sides together: a field added, dropped or moved on one
 * side only makes a case fail or leaves the read position off.
 */
import { expect, it } from 'vitest';
import { AnimaType as Kind } from '../../../src/core/kinds';
import { GameByteArray } from '../../../src/net/GameByteArray';
import { readAppear } from '../../../src/world/readAppear';
import { writeAppearance } from './appear';
import type { Appearance } from './records';

const common = { id: 7, x: 12, y: 34, dir: 3 };
const creature = { ...common, level: 9, hp: 80, maxhp: 100, clothtid: 2002, swordid: 310_011 };

// Each row lists only what must come back. The effect has no entry in `BODIES`, so it covers the
// fallback to `PLAIN`; 450 and 8 show that given values win over the defaults of `movespeed` and
// `monsterhealthnum`.
it.each<[string, Kind, Partial<Appearance>]>([
  [
    'player',
    Kind.Player,
    {
      ...creature,
      name: '青锋',
      titleId: 301,
      dragonid: 6001,
      shieldid: 320_001,
      hatid: 4001,
      cardid: 2,
      mount: 2101,
      meritorious: 12,
      job_blend: 3,
      viplevel: 6,
      flagteam: 1,
      sardo: 1,
      movespeed: 450,
      faction: '听雪楼',
      guildid: 3,
      groupid: 5,
      group: 1,
      color: 2,
      job: 1,
      sex: 2,
    },
  ],
  [
    'monster',
    Kind.Monster,
    {
      ...creature,
      name: '魔君',
      bosstype: 2,
      monsterhealthnum: 8,
      entry: 2007,
      ownerId: 4,
      belongId: 5,
      yaoShuangDunId: 1,
      yaoShuangDunTime: 1_800_000_000,
    },
  ],
  ['companion', Kind.SceneHero, { ...creature, name: '凤鸣', ownerId: 4, heroEnId: 14_001, heroStar: 2 }],
  ['pet', Kind.Pet, { ...common, level: 9, hp: 80, maxhp: 100, clothtid: 2201, ownerId: 4 }],
  ['collectable', Kind.Collection, { ...common, name: '灵草', entry: 501, digtime: 99 }],
  ['effect', Kind.Effect, { ...common, resID: 19_001 }],
])('writes a %s in the form that the client reads', (_name, kind, fields) => {
  // One buffer serves both directions, so `pos` must return to 0 before reading. `toMatchObject`
  // ignores surplus fields, such as the filled-in name of a pet; only the comparison with `end`
  // shows bytes left unread.
  const bytes = new GameByteArray();
  writeAppearance(bytes, { name: '', level: 1, hp: 1, maxhp: 1, ...common, ...fields, kind });
  const end = bytes.pos;
  bytes.pos = 0;
  const magic = kind === Kind.Player ? { mp: 190, maxmp: 190 } : {};
  expect(readAppear(bytes)).toMatchObject({ ...fields, ...magic, type: kind });
  expect(bytes.pos).toBe(end);
});
