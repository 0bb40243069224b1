/*
 * Tests the treasury by playing the server's messages and the monsters' coming and dying, with
 * small tables of two layers. The setup at the top runs once, so the service, the model, the event
 * bus and the list of panels are shared by the tests, and beforeEach has to end the visit that the
 * last test left open. A typical test sends a layer, lets a guard appear and die, and then looks
 * at the model or at a window.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { addMonster, openMap } from '../../../../tests/scene';
import { CopyType } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { textLinks } from '../../../core/textLinks';
import type { Page } from '../../../core/windows/Panel';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Stage } from '../../../engine';
import { SceneMonsterPro } from '../../../figures/records';
import type { UI_StagePage } from '../../../gen/Main';
import { CopyTypeModel } from '../../../model/map/CopyTypeModel';
import { TreasuryModel } from '../../../model/map/TreasuryModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { Root } from '../../../toolkit';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { SceneEvent } from '../../../world/events';
import { NpcTalkPanel } from '../../task/talk/NpcTalkPanel';
import { contribute } from './contribute';
import { TreasuryRewardView } from './TreasuryRewardView';
import { TreasuryService } from './TreasuryService';

/** Id of the treasury's map. */
const TREASURY = 420;
/**
 * Both layers have the same map, so going from layer 1 to 2 needs no change of curSceneId. Item 2
 * isn't in ItemCfg below, so the talk page writes no amount for it, only the one for the 100
 * ingots.
 */
const layer = (mapName: string) => ({ mapId: TREASURY, mapName, reward: [[1, 5]], item: [2, 1], cost: 100 });
const talker = (id: number) => ({ [id]: { id, talk: '', name: '石灵' } });
serveTables({
  ImperialTreasures: { 1: layer('一层'), 2: layer('二层') },
  ItemCfg: { 1: { entry: 1 } },
  CreatureNpc: { ...talker(GConst.TreasuryOutsideNPC), ...talker(GConst.TreasuryInsideNPC) },
});
bindCells('Treasury', 'TalkNpc', 'Main');
registries.windows.register(GConst.WINDOW_MODULE_NPC_TALK, NpcTalkPanel);
// This adds the treasury's service to the registry, so it comes before the services are run.
contribute();
registries.services.run();
const sent = recordRequests();
const model = TreasuryModel.ins();
const isGuarded = () => model.isInTreasuryMapAndCurLayerNotPass();
const bus = Observer.ins();
/** The types of the panels that were opened; negative for closed ones. */
const copies: number[] = [];
// Setting copyType matters as much as the record: showCopy compares it with the visit, and without
// it each further layer would open the panel again.
bus.register(GameEvent.COMMAND_OPEN_COPY, copies, ({ type }) => {
  copies.push(type);
  CopyTypeModel.ins().copyType = type;
});
bus.register(GameEvent.COMMAND_CLOSE_COPY, copies, ({ type }) => {
  copies.push(-type);
  CopyTypeModel.ins().copyType = CopyType.Unknown;
});
/**
 * The order is the one in which the service reads: first the layer, then the end of the visit. A 0
 * in either place ends the visit.
 */
const sendLayer = (number: number, endTime: number) =>
  receive(Commands.C2754, (bytes) => bytes.writeInt32(number).writeInt32(endTime));
/** A monster appears. `ownerId` is the player who has summoned it; 0 for none. */
const appear = (id: number, ownerId = 0) =>
  bus.notify(SceneEvent.GET_OBJ_APPEAR, [Object.assign(new SceneMonsterPro(), { id, ownerId })] as never);
const die = (id: number) => bus.notify(SceneEvent.GET_OBJ_DEADED, [id, 0, 0, 0, 0] as never);

Stage.root.addChild(Root);
openMap();

beforeEach(() => {
  // Layer 0 makes the service drop its listeners and reset the model. If the last test left the
  // panel open, this also records a closing, so the list is emptied only afterwards.
  sendLayer(0, 0);
  copies.length = 0;
  GConst.curSceneId = TREASURY;
});

it('hides the NPCs of a layer until its guard is dead', () => {
  sendLayer(1, 900);
  appear(7);
  // A player has summoned a beast.
  appear(8, 70);
  expect([isGuarded(), model.curLayer]).toEqual([true, 1]);
  // The beast has an owner, so 7 is still the remembered guard and this death changes nothing.
  die(8);
  expect(isGuarded()).toBe(true);
  die(7);
  expect(isGuarded()).toBe(false);
  // The passed layer stays 1 while the present one becomes 2, and 1 < 2 means guarded again.
  sendLayer(2, 900);
  expect([isGuarded(), model.curPassedLayer]).toEqual([true, 1]);
  GConst.curSceneId = 12;
  expect(isGuarded()).toBe(false);
});

it('names the NPC who leads to the next layer, and a click leads the player to him', () => {
  const follow = vi.spyOn(textLinks, 'follow').mockImplementation(() => {});
  sendLayer(1, 900);
  appear(7);
  const page = copyKinds.get(CopyType.Treasury).page?.() as UI_StagePage & Page;
  page.show();
  // While the guard lives, the stage has no follow action, so this click must lead nowhere.
  page.m_desc.raise('click', {});
  expect([page.m_desc.text.includes('石灵'), follow.mock.calls.length]).toEqual([false, 0]);
  // Now layer 1 is passed and 1 of 2 layers is reached, so the text names the NPC and the click
  // works.
  die(7);
  page.m_desc.raise('click', {});
  expect([page.m_desc.text.includes('石灵'), follow.mock.calls]).toEqual([
    true,
    [[`task_track_link_npc,0,0,0,${GConst.TreasuryInsideNPC}`]],
  ]);
  page.hide();
  follow.mockRestore();
});

it('ends the visit when the server has let the player out, and begins the next one at the first layer', () => {
  sendLayer(1, 900);
  appear(7);
  die(7);
  sendLayer(2, 900);
  TreasuryService.ins().leave();
  // Leaving is only a request; the layer stays 2 until the server sends 0.
  expect(model.curLayer).toBe(2);
  sendLayer(0, 0);
  // The panel was opened once for both layers and closed once at the end.
  expect([copies, model.curLayer, model.curPassedLayer]).toEqual([
    [CopyType.Treasury, -CopyType.Treasury],
    0,
    0,
  ]);
  sendLayer(1, 900);
  expect(isGuarded()).toBe(true);
});

it('recognizes a guard who appeared before the server sent the layer', () => {
  // No appear event is sent here. The service has to find the guard among the monsters on the map
  // when the layer arrives, and must pass over 6, which has an owner.
  addMonster(5, 52, 50);
  addMonster(6, 51, 50, { ownerId: 70 });
  sendLayer(1, 900);
  die(5);
  expect(isGuarded()).toBe(false);
});

it('tells the player why he can’t enter or go deeper', () => {
  const tip = vi.spyOn(notices, 'tip');
  for (const [command, code] of [
    [Commands.C2750, 0],
    [Commands.C2750, 5],
    [Commands.C2752, 4],
  ])
    receive(command, (bytes) => bytes.writeUint8(code));
  // Code 0 is success and gives no tip, so three answers lead to two texts.
  expect(tip.mock.calls.map(([text]) => text)).toEqual(['次数不足', '道具不足']);
  expect(sent.to(Commands.C2750)).toEqual([]);
});

it('lets a player in who can pay, and offers only the exit on the last layer', () => {
  const { info } = RoleModel.ins();
  const tip = vi.spyOn(notices, 'tip');
  const talk = (npcId: number) => {
    WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_NPC_TALK, { npcId });
    return (WindowManager.ins().getView(GConst.WINDOW_MODULE_NPC_TALK) as NpcTalkPanel).view;
  };
  // Bound and unbound ingots count separately and the larger amount decides: 0 is too little for
  // the price of 100, while 100 unbound ones are enough later.
  info.ingot = info.bind_ingot = 0;
  const view = talk(GConst.TreasuryOutsideNPC);
  view.m_optBtn.click();
  expect([sent.to(Commands.C2750), tip.mock.lastCall]).toEqual([[], ['元宝不足，请前往获取']]);
  expect(view.m_costLb1.color).toBe('#FF0000');
  // The player recharges while the talk is open.
  info.ingot = 100;
  bus.notify(MyselfEvent.MONEY_CHANGE);
  view.m_optBtn.click();
  expect([sent.to(Commands.C2750).length, view.m_costLb1.color]).toEqual([1, '#00FF00']);
  // Layer 3 has no row in the table, so the NPC inside offers the exit instead of a way down.
  sendLayer(2, 900);
  const { m_optBtn, m_nextBtn } = talk(GConst.TreasuryInsideNPC);
  expect([m_optBtn.text, m_optBtn.visible, m_nextBtn.visible]).toEqual(['退出', true, false]);
});

it('marks the rewards that the player has got', () => {
  sendLayer(1, 900);
  appear(7);
  die(7);
  receive(Commands.C2755, (bytes) => {
    // The count of rewards comes first, then layer, item and number for each: 5 pieces on layer 1
    // and 9 on layer 2.
    bytes.writeInt32(2);
    for (const value of [1, 1, 5, 2, 1, 9]) bytes.writeUint32(value);
  });
  const window = new TreasuryRewardView();
  window.open();
  const { m_rewardList, m_tips, m_c1 } = window.view;
  const marks = () => [0, 1].map((i) => (m_rewardList.getItem(i) as ItemGrid).m_getIcon.visible);
  // One of two layers is passed, so the first reward is marked, the tip says 1, and the page for
  // remaining layers shows.
  expect([marks(), m_tips.vars.num, m_c1.selectedIndex]).toEqual([[true, false], '1', 0]);
  sendLayer(2, 900);
  appear(9);
  die(9);
  bus.notify(SceneEvent.LOADING, [0]);
  window.open();
  expect([marks(), m_c1.selectedIndex]).toEqual([[true, true], 1]);
});
