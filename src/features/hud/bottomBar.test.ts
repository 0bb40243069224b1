/*
 * Drives the bottom panel by clicks, with requests recorded and the engine's clock stepped by
 * hand. Both tests share one panel, built after the tables and cells that it needs. The first
 * checks which mode a click asks for and how soon the next click counts. The second starts a walk,
 * replaces it by a flight and checks that arriving restores the action of the walk.
 */
import { beforeAll, expect, it, vi } from 'vitest';
import { bindCells, recordRequests, serveTables } from '../../../tests/items';
import { openMap } from '../../../tests/scene';
import { EnumPlayerAction } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { textLinks } from '../../core/textLinks';
import { Clock } from '../../engine';
import { MainBinder, UI_HpAndShop } from '../../gen/Main';
import { HeroModel } from '../../model/companion/HeroModel';
import { journey } from '../../model/map/journey';
import { Commands } from '../../net/Commands';
import { ActExecuter } from '../../play/actions/ActExecuter';
import { ActMyseflManager } from '../../play/actions/ActMyseflManager';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { SceneService } from '../../world/SceneService';
import type { HpAndPanel } from './HpAndPanel';
import { MainBinderEx } from './MainBinderEx';

let bar: HpAndPanel;

beforeAll(() => {
  serveTables({});
  bindCells('Main');
  MainBinder.bindAll();
  MainBinderEx.bindAll();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  HeroModel.ins().heroState = 1;
  bar = UI_HpAndShop.createInstance() as HpAndPanel;
  bar.initPanel();
});

it('changes the mode of the companions, and only once for a double click', () => {
  const requests = recordRequests();
  expect(bar.m_heroBtn.m_c1.selectedIndex).toBe(2);
  bar.m_heroBtn.click();
  bar.m_heroBtn.click();
  // State 1 asks for mode 2. The second click comes before the clock has moved, so it adds no
  // request.
  expect(requests.to(Commands.C2657)).toEqual([[2, 0, 0, 0]]);
  // Thirty steps of 20 ms make 600 ms, after which the button accepts a click again.
  for (let i = 0; i < 30; i++) Clock.step(20);
  HeroModel.ins().heroState = 2;
  bar.m_heroBtn.click();
  expect(requests.to(Commands.C2657)).toHaveLength(2);
});

it.each([
  ['this map', 5],
  ['another map', 6],
])('flies to the goal of a walk and continues the action there, on %s', (_name, scene) => {
  const { TEXTLINK_TRACE_AUTOFIGHT } = EnumPlayerAction;
  openMap();
  GConst.curSceneId = 5;
  BaseSceneManager.isLoaded = BaseSceneManager.hasOwnInfo = true;
  const actions = ActMyseflManager.ins();
  actions.reset();
  actions.start();
  vi.spyOn(ClientMovieManager.ins(), 'getPortByToSceneId').mockReturnValue({ id: 1, x: 40, y: 50 } as never);
  vi.spyOn(ClientMovieManager.ins(), 'getPortInfo').mockReturnValue({ toSceneid: 6 } as never);
  const onArrival = vi.fn();
  const fly = vi.fn(() =>
    journey.travelTo({
      map: scene,
      // The flight lands at 70 but the walk aims at 80, so `tx` in the last check tells which of
      // the two was continued.
      travel: () => SceneService.ins().reqInfoTran(scene, 70, 50),
      onArrival,
    }),
  );
  textLinks.add('fly', fly);
  actions.executeAction(TEXTLINK_TRACE_AUTOFIGHT, scene, 80, 50, 0, 0, null, { jump: 'fly' });
  bar.m_flyBtn.click();
  expect(fly).toHaveBeenCalledOnce();
  // Drops the current goal first, so the goal found after the arrival must have been set by the
  // arrival itself.
  ActExecuter.ins().clearQueueAndTarget();
  GConst.curSceneId = scene;
  journey.arrive();
  expect(onArrival).not.toHaveBeenCalled();
  expect(ActExecuter.ins().goal).toMatchObject({ action: TEXTLINK_TRACE_AUTOFIGHT, sceneId: scene, tx: 80 });
  actions.reset();
  vi.restoreAllMocks();
});
