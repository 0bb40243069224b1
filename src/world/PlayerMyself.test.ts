import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { openMap } from '../../tests/scene';
import { CopyType } from '../core/enums';
import { GameEvent } from '../core/events/GameEvent';
import { VipEvent } from '../core/events/VipEvent';
import { GConst } from '../core/GConst';
import { StateInputType } from '../core/kinds';
import { Observer } from '../core/Observer';
import { Clock } from '../engine';
import { EntityStates } from '../figures/avatar/EntityStates';
import { StateInput } from '../figures/avatar/StateInput';
import { HeroModel } from '../model/companion/HeroModel';
import { ItemService } from '../model/item/ItemService';
import { ownItems } from '../model/item/ownItems';
import { CopyTypeModel } from '../model/map/CopyTypeModel';
import { EscortModel } from '../model/map/EscortModel';
import { RoleModel } from '../model/role/RoleModel';
import { SettingModel } from '../model/settings/SettingModel';
import { SkillModel } from '../model/skill/SkillModel';
import { ActMyseflManager } from '../play/actions/ActMyseflManager';
import { NewSkillManager } from '../play/skill/NewSkillManager';
import { lead } from './lead';
import type { PlayerMyself } from './PlayerMyself';

const { idle, walk, run, attack, getgood, magic, stuck, dead, attackOver } = StateInputType;
const acts = ActMyseflManager.ins();
const ask = (type: StateInputType, mustPlay = false) =>
  me.handState(StateInput.create(type, -1, null, mustPlay));
const now = () => me.getState();
let me: PlayerMyself;

beforeEach(() => {
  me = openMap();
  acts.startExecute(0);
  me.setState(EntityStates.Idle);
});
afterEach(() => {
  vi.restoreAllMocks();
  lead.isRunning = false;
  acts.startExecute(0);
});

describe('what may follow an action', () => {
  const all = [idle, walk, run, attack, getgood, magic, stuck, dead, attackOver];
  it.each([
    ['Idle', [idle, walk, run, attack, getgood, magic, stuck, dead]],
    ['Walk', [idle, walk, run, attack, magic, dead]],
    ['Run', [idle, walk, run, attack, magic, dead]],
    ['Attack', [idle, walk, run, attack, dead]],
    ['Magic', [idle, walk, run, attack, magic, dead]],
    ['GetGood', [idle, walk, run, attack, dead]],
    ['Stuck', [idle, walk, run, attack, stuck, dead]],
    ['Dead', []],
  ] as const)('%s', (name, accepted) => {
    const state = EntityStates[name];
    const played = all.filter((type) => {
      acts.startExecute(0);
      const playState = vi.fn();
      state.handleInput({ playState }, StateInput.create(type));
      return playState.mock.calls.length > 0;
    });
    expect(played).toEqual(accepted);
  });

  it('keeps the dead down until they are revived', () => {
    me.setState(EntityStates.Dead);
    ask(idle);
    expect(now()).toBe(EntityStates.Dead);
    ask(idle, true);
    expect(now()).toBe(EntityStates.Idle);
  });

  it('holds a struck player for a moment', () => {
    ask(stuck);
    expect([now(), acts.isExecute()]).toEqual([EntityStates.Stuck, true]);
    ask(idle);
    expect(now()).toBe(EntityStates.Stuck);
    ask(idle, true);
    expect(now()).toBe(EntityStates.Idle);
    ask(stuck);
    expect(now()).toBe(EntityStates.Idle);
    Clock.step(GConst.TIME_STUCK + 20);
    ask(stuck);
    expect(now()).toBe(EntityStates.Stuck);
  });
});

it('stands when it has walked three passes on one cell', () => {
  ask(walk);
  const pass = () => me.parts.body.raise('complete');
  pass();
  pass();
  expect(now()).toBe(EntityStates.Walk);
  pass();
  expect(now()).toBe(EntityStates.Idle);
});

it('shows the rank that its role has reached', () => {
  RoleModel.ins().info.viplevel = 6;
  Observer.ins().notify(VipEvent.GET_VIP_INFO);
  expect(me.info?.viplevel).toBe(6);
});

it('dies once, however often the server tells that it lies there', () => {
  const died = vi.spyOn(lead.died, 'run').mockReturnValue();
  for (const state of [1, 1, 2, 0, 1]) me.updateState(state);
  expect(died).toHaveBeenCalledTimes(2);
  me.updateState(0);
});

describe('when its health falls', () => {
  const HOME = 1_010_056;
  const ANYWHERE = 1_010_055;
  const settings = { hpAutoBack: true, hpAutoBackValue: 10, hpAutoTrans: true, hpAutoTransValue: 50 };

  beforeEach(() => {
    Object.assign(SettingModel.ins().data, settings, { hpAuto: false });
    Object.assign(me.info ?? {}, { hp: 100, maxhp: 100 });
    me.lastMaxHp = 100;
    // Nothing is left of the last danger.
    Clock.step(5000);
  });

  it('uses one scroll, and buys once, however many strike until that helps', () => {
    vi.spyOn(ownItems, 'hasItem').mockImplementation((item) => item === ANYWHERE);
    const use = vi.spyOn(ownItems, 'useItem').mockReturnValue(true);
    const buy = vi.spyOn(ItemService.ins(), 'checkAutoBuyItem').mockReturnValue(true);
    for (const hp of [40, 35, 30]) me.updateHp(hp, 100);
    expect(use.mock.calls).toEqual([[ANYWHERE]]);
    Clock.step(5000);
    for (const hp of [9, 8, 7]) me.updateHp(hp, 100);
    expect(buy.mock.calls).toEqual([[HOME]]);
  });

  it.each([
    ['a little', 60, [HOME, ANYWHERE], {}, []],
    ['by half', 40, [HOME, ANYWHERE], {}, [ANYWHERE]],
    ['nearly to nothing', 8, [HOME, ANYWHERE], {}, [HOME]],
    ['to nothing, when it is too late', 0, [HOME, ANYWHERE], {}, []],
    ['without a scroll for home', 8, [ANYWHERE], {}, [ANYWHERE]],
    ['with one that is refused', 8, [HOME, ANYWHERE], { refused: HOME }, [ANYWHERE]],
    ['with a cart to lose', 8, [HOME, ANYWHERE], { cart: 1 }, [ANYWHERE]],
    ['in a copy of its own', 8, [HOME, ANYWHERE], { copy: CopyType.SkyTower }, []],
    ['against its wishes', 8, [HOME, ANYWHERE], { hpAutoBack: false, hpAutoTrans: false }, []],
  ])('%s, it takes the scroll that helps', (_case, hp, bag, more, expected) => {
    const refused = 'refused' in more ? more.refused : 0;
    CopyTypeModel.ins().copyType = 'copy' in more ? more.copy : CopyType.Unknown;
    EscortModel.ins().stateFlag = 'cart' in more ? more.cart : 0;
    Object.assign(SettingModel.ins().data, more);
    vi.spyOn(ownItems, 'hasItem').mockImplementation((item) => bag.includes(item));
    vi.spyOn(ownItems, 'useItem').mockImplementation((item) => item !== refused);
    const buys = vi.spyOn(ItemService.ins(), 'checkAutoBuyItem').mockReturnValue(false);
    const used: number[] = [];
    const owner = {};
    Observer.ins().register(GameEvent.ITEM_USED, owner, (item) => used.push(item));
    me.updateHp(hp, 100);
    me.updateHp(hp + 1, 100);
    Observer.ins().offAllCaller(owner);
    CopyTypeModel.ins().copyType = CopyType.Unknown;
    EscortModel.ins().stateFlag = 0;
    expect(used).toEqual(expected);
    expect(buys.mock.calls.flat()).toEqual(bag.includes(HOME) ? [] : [HOME]);
  });

  it('lets a companion heal it, unless its strength has just grown or it fights by itself', () => {
    const data = { hpAuto: true, hpValue: 50, hpTime: 2000, autoHealSkill: true, autoHealSkillValue: 80 };
    Object.assign(SettingModel.ins().data, data, {
      hpAutoBack: false,
      hpAutoTrans: false,
      autoHealSkillId: 77,
    });
    vi.spyOn(HeroModel.ins(), 'skillIds', 'get').mockReturnValue([1, 2, 3]);
    vi.spyOn(SkillModel.ins().records, 'getSkill').mockImplementation(
      (id) => ({ groupId: id === 1 ? 5 : 77 }) as ReturnType<SkillModel['records']['getSkill']>,
    );
    vi.spyOn(NewSkillManager.prototype, 'canUse').mockImplementation((id) => id === 3);
    const cast = vi.spyOn(NewSkillManager.prototype, 'useSkill').mockImplementation(() => {});
    me.updateHp(70, 100);
    Clock.step(1900);
    expect(cast).not.toHaveBeenCalled();
    Clock.step(200);
    expect(cast).toHaveBeenCalledExactlyOnceWith(3);

    me.updateHp(30, 100);
    me.updateHp(30, 200);
    Clock.step(2100);
    lead.isRunning = true;
    me.updateHp(29, 200);
    Clock.step(2100);
    expect(cast).toHaveBeenCalledOnce();
  });
});
