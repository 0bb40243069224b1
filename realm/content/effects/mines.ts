/*
 * Paints people who hit a lump of ore, one sheet for each entry of `MINERS`. The index in that
 * list is the kind of pickaxe, and it also picks the colours from `ORES`, so both lists must keep
 * the same order. `digger` binds the kind and returns the painter that `effect` gets, which draws
 * one moment `t`.
 */
import type { Pen } from '../../../drawing/art';
import { armed, cloths, npcs } from '../../../drawing/figures/looks';
import type { WeaponLook } from '../../../drawing/figures/weapon';
import { glow, pool, shine, swell, TURN } from '../../../drawing/light';
import { ORES, ore } from '../../../layouts/art/mines';
import { MINERS } from '../features/mines';
import type { SheetPlan } from '../sheets';
import { effect } from './effect';

const FRAMES = 12;
const ZOOM = 1.05;
/** The moment of a swing (0 to 1) when the pickaxe hits the stone. */
const HIT = 0.5;

/** A person who digs for ore. `kind` is the kind of the pickaxe. */
const digger =
  (kind: number) =>
  (pen: Pen, t: number): void => {
    const [light, middle] = ORES[kind];
    const weapon: WeaponLook = {
      kind: 'axe',
      blade: middle,
      grip: '#6a4426',
      glow: kind > 1 ? light : undefined,
    };
    pool(pen, 0, 0, 70, 'rgba(255,190,110,A)', 0.35);
    ore(pen, 42, 4, 44 + kind * 3, ORES[kind]);
    pen.save();
    pen.translate(-22, 0);
    pen.scale(ZOOM, ZOOM);
    armed(pen, { ...(kind % 2 ? cloths[1005] : npcs[1780]), weapon }, 'a', t, 2);
    pen.restore();
    // Stretches the time after the hit to 0 to 1: t = 0.75 gives 0.25 / 0.5 = 0.5. Before the hit
    // it is negative, and the return below leaves out the flash and sparks.
    const age = (t - HIT) / (1 - HIT);
    if (age < 0) return;
    glow(pen, 38, -30, 26, 'rgba(255,236,170,A)', 0.9 * (1 - age));
    for (let i = 0; i < 7; i++) {
      const angle = -Math.PI / 2 + (i - 3) * 0.42 + Math.sin(i * TURN) * 0.2;
      const reach = 8 + age * 34;
      shine(pen, 'rgba(255,206,110,A)', 1.2, swell(0.2 + age * 0.8), (path) => {
        path.moveTo(38 + Math.cos(angle) * reach, -30 + Math.sin(angle) * reach + age * age * 18);
        path.lineTo(38 + Math.cos(angle) * (reach + 6), -30 + Math.sin(angle) * (reach + 6) + age * age * 18);
      });
    }
  };

/** Miners, by the kind of their pickaxe. */
export const diggers = (): SheetPlan[] =>
  MINERS.map((id, kind) => effect(`uieff/${id}/${id}`, FRAMES, 85, [104, 160, 116, 30], digger(kind)));
