/*
 * Drives the own player's figure through the calls that the game makes on it, and checks the state
 * it ends in and the scrolls, skills and callbacks that follow. `me` comes from `openMap` before
 * each test and is put back to Idle. `PlayerMyself` and the models are single objects that outlive
 * a test, so whatever a test leaves in them must be reset by hand. Time passes only through
 * `Clock.step`, which lets timers and waiting times be tested to the millisecond.
 */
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
import { lead, OnHookType } from './lead';
import type { PlayerMyself } from './PlayerMyself';

const { idle, walk, run, attack, getgood, magic, stuck, dead, attackOver } = StateInputType;
const actions = ActMyseflManager.ins();
const request = (type: StateInputType, mustPlay = false) =>
  me.handState(StateInput.create(type, -1, null, mustPlay));
const currentState = () => me.getState();
let me: PlayerMyself;

beforeEach(() => {
  me = openMap();
  // A lock that an earlier test has left would make states refuse requests that they otherwise
  // accept.
  actions.startExecute(0);
  me.setState(EntityStates.Idle);
});
afterEach(() => {
  vi.restoreAllMocks();
  // `restoreAllMocks` undoes spies only, so this plain field needs its own reset.
  lead.type = null;
  actions.startExecute(0);
});

describe('a state of the own player', () => {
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
  ] as const)('%s accepts only the actions that may follow it', (name, accepted) => {
    const state = EntityStates[name];
    // The filter keeps the order of `all`, so each list in the table must have that order, too.
    // `attackOver` is in no list: no state accepts it as a request.
    const played = all.filter((type) => {
      actions.startExecute(0);
      const playState = vi.fn();
      // A state answers an accepted request by calling `playState` on the figure, so an object
      // with only this method is enough.
      state.handleInput({ playState }, StateInput.create(type));
      return playState.mock.calls.length > 0;
    });
    expect(played).toEqual(accepted);
  });

  it('keeps a dead player on the ground until he is revived', () => {
    me.setState(EntityStates.Dead);
    request(idle);
    expect(currentState()).toBe(EntityStates.Dead);
    request(idle, true);
    expect(currentState()).toBe(EntityStates.Idle);
  });

  it('stuns a player who was hit for a moment', () => {
    request(stuck);
    expect([currentState(), actions.isExecute()]).toEqual([EntityStates.Stuck, true]);
    request(idle);
    expect(currentState()).toBe(EntityStates.Stuck);
    request(idle, true);
    expect(currentState()).toBe(EntityStates.Idle);
    // The forced idle has changed the state but not ended the lock. Idle would accept `stuck`, as
    // the table above shows, yet refuses it until `TIME_STUCK` has passed.
    request(stuck);
    expect(currentState()).toBe(EntityStates.Idle);
    Clock.step(GConst.TIME_STUCK + 20);
    request(stuck);
    expect(currentState()).toBe(EntityStates.Stuck);
  });
});

it('stands still when its walking animation has ended three times on the same cell', () => {
  request(walk);
  // The first end stores the cell with count 1, the second raises it to 2, and the third finds the
  // limit reached and forces idle.
  const endAnimation = () => me.parts.body.raise('complete');
  endAnimation();
  endAnimation();
  expect(currentState()).toBe(EntityStates.Walk);
  endAnimation();
  expect(currentState()).toBe(EntityStates.Idle);
});

it('shows the new VIP level of its role', () => {
  RoleModel.ins().info.viplevel = 6;
  Observer.ins().notify(VipEvent.GET_VIP_INFO);
  expect(me.info?.viplevel).toBe(6);
});

it('dies only once when the server reports its death several times', () => {
  const died = vi.spyOn(lead.died, 'run').mockReturnValue();
  // The first 1 is a death and the repeated 1 isn't a new one. After the 0, the last 1 counts
  // again, which makes two.
  for (const state of [1, 1, 2, 0, 1]) me.updateState(state);
  expect(died).toHaveBeenCalledTimes(2);
  // The figure is shared, so it mustn't stay dead for the next tests.
  me.updateState(0);
});

describe('when the own player loses health', () => {
  /** The scroll that leads to the main city. */
  const HOME = 1_010_056;
  /** The scroll that leads to a random place. */
  const ANYWHERE = 1_010_055;
  const settings = { hpAutoBack: true, hpAutoBackValue: 10, hpAutoTrans: true, hpAutoTransValue: 50 };

  beforeEach(() => {
    // Without `hpAuto` no heal timer starts, so these tests see scrolls only.
    Object.assign(SettingModel.ins().data, settings, { hpAuto: false });
    Object.assign(me.info ?? {}, { hp: 100, maxhp: 100 });
    // With a smaller value here, the first `updateHp` would count as a higher maximum and stop the
    // heal timer.
    me.lastMaxHp = 100;
    // Forgets the scroll that the last test has used.
    Clock.step(5000);
  });

  it('he uses or buys only one scroll until it helps, even if he is hit again', () => {
    vi.spyOn(ownItems, 'hasItem').mockImplementation((item) => item === ANYWHERE);
    const use = vi.spyOn(ownItems, 'useItem').mockReturnValue(true);
    const buy = vi.spyOn(ItemService.ins(), 'checkAutoBuyItem').mockReturnValue(true);
    // Each value is a loss below 50 percent, but the first scroll blocks the other two until the
    // clock has moved on.
    for (const hp of [40, 35, 30]) me.updateHp(hp, 100);
    expect(use.mock.calls).toEqual([[ANYWHERE]]);
    Clock.step(5000);
    // Below 10 percent the scroll to the main city is due. It isn't in the bag, so it is bought,
    // and a successful purchase blocks further ones just as a use does.
    for (const hp of [9, 8, 7]) me.updateHp(hp, 100);
    expect(buy.mock.calls).toEqual([[HOME]]);
  });

  // Columns: case, health out of 100, scrolls in the bag, deviations from the normal situation,
  // scrolls that are used.
  it.each([
    ['more than half is left', 60, [HOME, ANYWHERE], {}, []],
    ['less than half is left', 40, [HOME, ANYWHERE], {}, [ANYWHERE]],
    ['nearly nothing is left', 8, [HOME, ANYWHERE], {}, [HOME]],
    ['he is dead', 0, [HOME, ANYWHERE], {}, []],
    ['he has no scroll to the main city', 8, [ANYWHERE], {}, [ANYWHERE]],
    ['the scroll to the main city is refused', 8, [HOME, ANYWHERE], { refused: HOME }, [ANYWHERE]],
    ['he would lose his cart in the main city', 8, [HOME, ANYWHERE], { cart: 1 }, [ANYWHERE]],
    ['he is in a dungeon of his own', 8, [HOME, ANYWHERE], { copy: CopyType.SkyTower }, []],
    ['he has switched scrolls off', 8, [HOME, ANYWHERE], { hpAutoBack: false, hpAutoTrans: false }, []],
  ])('he uses the right scroll, or none: %s', (_case, hp, bag, more, expected) => {
    const refused = 'refused' in more ? more.refused : 0;
    CopyTypeModel.ins().copyType = 'copy' in more ? more.copy : CopyType.Unknown;
    EscortModel.ins().stateFlag = 'cart' in more ? more.cart : 0;
    // `beforeEach` sets both scroll switches again, so a case that turns them off doesn't affect
    // the next.
    Object.assign(SettingModel.ins().data, more);
    vi.spyOn(ownItems, 'hasItem').mockImplementation((item) => bag.includes(item));
    vi.spyOn(ownItems, 'useItem').mockImplementation((item) => item !== refused);
    const buys = vi.spyOn(ItemService.ins(), 'checkAutoBuyItem').mockReturnValue(false);
    const used: number[] = [];
    const owner = {};
    // Listens to the event instead of the spy on `useItem`, because a refused scroll is also
    // passed to `useItem` but mustn't count as used.
    Observer.ins().register(GameEvent.ITEM_USED, owner, (item) => used.push(item));
    me.updateHp(hp, 100);
    // A gain, such as 40 to 41, is no loss of health and mustn't use another scroll, though the
    // percentage is still low.
    me.updateHp(hp + 1, 100);
    Observer.ins().offAllCaller(owner);
    // Reset before the checks, so that a failing case doesn't leave its dungeon or cart to the
    // next one.
    CopyTypeModel.ins().copyType = CopyType.Unknown;
    EscortModel.ins().stateFlag = 0;
    expect(used).toEqual(expected);
    // The scroll to the main city is the only one that is ever bought. Here the purchase fails, so
    // he falls back on the other scroll.
    expect(buys.mock.calls.flat()).toEqual(bag.includes(HOME) ? [] : [HOME]);
  });

  it('a companion heals him, except after a higher maximum and during an automatic fight', () => {
    const data = { hpAuto: true, hpValue: 50, hpTime: 2000, autoHealSkill: true, autoHealSkillValue: 80 };
    Object.assign(SettingModel.ins().data, data, {
      hpAutoBack: false,
      hpAutoTrans: false,
      autoHealSkillId: 77,
    });
    vi.spyOn(HeroModel.ins(), 'skillIds', 'get').mockReturnValue([1, 2, 3]);
    // Skill 1 has the wrong group, and skill 2 has the right one but can't be used now. That
    // leaves skill 3.
    vi.spyOn(SkillModel.ins().records, 'getSkill').mockImplementation(
      (id) => ({ groupId: id === 1 ? 5 : 77 }) as ReturnType<SkillModel['records']['getSkill']>,
    );
    vi.spyOn(NewSkillManager.prototype, 'canUse').mockImplementation((id) => id === 3);
    const cast = vi.spyOn(NewSkillManager.prototype, 'useSkill').mockImplementation(() => {});
    // 70 percent is below `autoHealSkillValue` (80), so a timer of 2000 ms starts: nothing after
    // 1900 ms, the skill after 2100 ms.
    me.updateHp(70, 100);
    Clock.step(1900);
    expect(cast).not.toHaveBeenCalled();
    Clock.step(200);
    expect(cast).toHaveBeenCalledExactlyOnceWith(3);

    me.updateHp(30, 100);
    // The loss to 30 has started a timer; the maximum rising from 100 to 200 stops it before it
    // ends.
    me.updateHp(30, 200);
    Clock.step(2100);
    lead.type = OnHookType.HOOK;
    // The maximum stays at 200 this time, so the timer does run out, and only the automatic fight
    // keeps the companion from casting.
    me.updateHp(29, 200);
    Clock.step(2100);
    expect(cast).toHaveBeenCalledOnce();
  });
});
