/*
 * Drives the on-screen stick with simulated pointer events and clock ticks, and checks which step
 * lengths it asks `ActExecuter` for.
 */
import { expect, it, vi } from 'vitest';
import { bindCells, serveTables } from '../../../tests/items';
import { openMap } from '../../../tests/scene';
import { GConst } from '../../core/GConst';
import { Clock, Stage } from '../../engine';
import { UI_Rocker } from '../../gen/Main';
import { Packages } from '../../toolkit';
import { ActExecuter } from '../actions/ActExecuter';
import { Rocker } from './Rocker';

it('takes longer steps when the knob is pushed far enough, and ends every other action', () => {
  serveTables({});
  bindCells('Main');
  Packages.bind(UI_Rocker.URL, Rocker);
  openMap();
  GConst.isMoble = true;
  const rocker = UI_Rocker.createInstance() as Rocker;
  rocker.initPanel();
  // The stub reports success without moving anyone, so only the arguments matter.
  const steps = vi.spyOn(ActExecuter.ins(), 'stepToward').mockReturnValue(true);
  const drops = vi.spyOn(ActExecuter.ins(), 'clearQueueAndTarget');
  const at = (x: number) => ({ finger: 1, stageX: x, stageY: 0 });
  rocker.raise('down', at(0));
  Clock.step(20);
  // Pressing is enough to drop the other actions, as the knob hasn't moved yet.
  expect(drops).toHaveBeenCalled();
  for (const x of [20, 80]) {
    Stage.root.raise('move', at(x));
    Clock.step(20);
    Rocker.step();
  }
  // The largest push, to 80, comes last and alone gives 2.
  expect(steps.mock.calls.map(([, most]) => most)).toEqual([1, 1, 2]);
});
