/*
 * Drives the fight code with decoded server commands and direct calls, then checks which texts and
 * skill effects would be drawn and what state the figures are left in. The drawing is replaced by
 * two mocks, `texts` and `shown`, and skills come from a small table in place of the real records.
 * Fight timers advance when a test calls `run`, which steps the shared clock. The managers,
 * `GConst` and the settings live on between tests, so the common setup opens a new map and resets
 * the battle manager before each one.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { addMonster, addPlayer, openMap } from '../../../tests/scene';
import { JobEnum, SkillActEnum } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { AnimaType, SkillStage, StateInputType } from '../../core/kinds';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { Clock, Stage } from '../../engine';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import type { SceneHero } from '../../figures/avatar/SceneHero';
import { SkillEffMovie } from '../../figures/movies/SkillEffMovie';
import { PoolAnimation } from '../../figures/PoolAnimation';
import { HeroModel } from '../../model/companion/HeroModel';
import { RoleModel } from '../../model/role/RoleModel';
import { TeamModel } from '../../model/team/TeamModel';
import { Commands } from '../../net/Commands';
import { CSSocket } from '../../net/CSSocket';
import { GameByteArray } from '../../net/GameByteArray';
import { ObjetManager } from '../../world/ObjetManager';
import '../../figures/pooled';
import { SSceneHeroVO } from '../../figures/records';
import { ConSceneTextManager } from '../../figures/texts/ConSceneTextManager';
import { ZelAstar } from '../../grid/ZelAstar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { SettingModel } from '../../model/settings/SettingModel';
import type { LSkill } from '../../model/skill/LSkill';
import type { LSkillEffect } from '../../model/skill/LSkillEffect';
import { SkillModel } from '../../model/skill/SkillModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneObjEvent } from '../../world/events';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { safeZone } from '../actions/SafeZone';
import { NewSkillManager } from '../skill/NewSkillManager';
import { canAttackTargetByModel, checkSafeArea } from './attackRules';
import { BattleManager } from './BattleManager';
import { beSkillAttack } from './casts';
import { answerFights } from './replies';
import { StealthSkill } from './StealthSkill';

/**
 * Builds one stage of a skill's effect. The stage number is also its resource id, so a recorded
 * effect can be recognised by `s` alone.
 */
const stage = (s: number, time = 0, iar = 0) =>
  ({
    s,
    r: s,
    n: 1,
    iar,
    time,
    isEmpty: () => false,
    getResourceID: () => `${s}`,
  }) as unknown as LSkillEffect;
/**
 * `more` is spread last so that it can replace a stage: skill 101 passes `res2: undefined` and
 * thus has no flying part.
 */
const skill = (id: number, groupId: number, cfgInfo: object = {}, more: object = {}) =>
  ({
    id,
    groupId,
    cfgInfo,
    res1: stage(SkillStage.start, 0, 1),
    res2: stage(SkillStage.fly),
    res3: stage(SkillStage.target, 2),
    ...more,
  }) as unknown as LSkill;
/**
 * Id and group are equal in every row, which lets the mocked `getSkillGroup` look up by id. The
 * type 4 of 3061 makes `beSkillAttack` treat it as a companion's skill.
 */
const skills: Record<number, LSkill> = Object.fromEntries(
  [
    skill(101, 101, { hurtKind: 1, actType: SkillActEnum.Cut }, { res2: undefined }),
    skill(131, 131),
    skill(191, 191, { actType: SkillActEnum.Magic }),
    skill(201, 201, { hurtKind: 1, actType: SkillActEnum.Cut }),
    skill(281, 281),
    // Some tables leave out this column for a harmless skill.
    skill(351, 351, { hurtKind: undefined }),
    skill(3141, 3141),
    skill(3061, 3061, { type: 4, actType: SkillActEnum.Magic }),
  ].map((one) => [one.id, one]),
);

const battle = BattleManager.ins();
const texts = vi.fn();
const shown = vi.fn();
/**
 * Steps in slices of 10 ms instead of one jump, so that timers which start other timers run in
 * their proper order. A remainder is rounded up: 25 ms become three steps, 30 ms.
 */
const run = (milliseconds: number) => {
  for (let left = milliseconds; left > 0; left -= 10) Clock.step(10);
};
/**
 * Reduces each recorded effect to its stage, its delay and its duration. Arguments that the caller
 * left out count as 0.
 */
const effects = () => shown.mock.calls.map(([{ s }, , , , , , , , delay = 0, cost = 0]) => [s, delay, cost]);
/**
 * Copies only the two coordinates, because comparing a whole figure with a plain point would fail
 * on its other fields.
 */
const place = ({ x, y }: SceneFightAvatar) => ({ x, y });

// Must run before the first `receive`, which relies on the handlers being registered. Once for the
// whole run is enough, as restoring the mocks doesn't remove them.
answerFights();
/**
 * Sends a message through the socket's normal dispatch. Writing leaves the position at the end of
 * the bytes, so it is set back to 0; otherwise the handler would find nothing to read.
 */
function receive(command: number, write: (bytes: GameByteArray) => void): void {
  const payload = new GameByteArray();
  write(payload);
  payload.pos = 0;
  CSSocket.doNotifyMsg(command, payload);
}

// The two mocks are cleared last, so that anything drawn while the map opens or the manager resets
// isn't counted by a test.
beforeEach(() => {
  vi.spyOn(ConSceneTextManager.prototype, 'show').mockImplementation(texts);
  vi.spyOn(SkillEffMovie.prototype, 'showSkill').mockImplementation(shown);
  vi.spyOn(SkillModel.ins().records, 'getSkill').mockImplementation((id) => skills[id]);
  vi.spyOn(SkillModel.ins().records, 'getSkillGroup').mockImplementation((id) => skills[id]?.groupId);
  GConst.sceneStep = 3;
  GConst.isBackStage = false;
  GConst.pkMode = 0;
  openMap();
  battle.reset();
  battle.closeTimer();
  texts.mockReset();
  shown.mockReset();
});
// Undoes spies only. Plain values that a test changes, such as the settings or `safeZone.isSafe`,
// stay changed unless the test puts them back.
afterEach(() => vi.restoreAllMocks());

describe('the rules for attacks', () => {
  // Only id 2 is a team member. The refused row of mode 5 uses this by passing `id: 2` in its
  // record.
  beforeEach(() => vi.spyOn(TeamModel.prototype, 'isTeamMember').mockImplementation((id) => id === 2));

  // Each row holds a mode, the fields laid over the player's record, and whether he may be
  // attacked. Where a mode has two rows, they differ in the field that decides: in mode 2, colour
  // 3 may be attacked and colour 4 may not.
  it.each([
    [0, {}, false],
    [1, {}, true],
    [2, { color: 3 }, true],
    [2, { color: 4 }, false],
    [3, { guildid: 7 }, false],
    [4, { guildid: 7 }, true],
    [4, {}, false],
    [5, { guildid: 7 }, true],
    [5, { id: 2 }, false],
    [6, { serverId: 9 }, true],
    [6, {}, false],
    [7, { flagteam: 2 }, true],
    [8, {}, false],
  ])('mode %i, player %o: %s', (mode, record, may) => {
    GConst.pkMode = mode;
    // The player starts in the own player's `flagteam`, so that this field doesn't matter by
    // accident. The record is spread afterwards, which lets the row of mode 7 put him in another
    // team.
    const player = addPlayer(3, 52, 50, { flagteam: BaseSceneManager.myPlayer.info?.flagteam, ...record });
    expect(canAttackTargetByModel(player)).toBe(may);
  });

  it('protect the player’s own beasts, and beasts whose owners are protected', () => {
    const wild = addMonster(12, 52, 50);
    const own = addMonster(13, 52, 50, { ownerId: GConst.MYID });
    const others = addMonster(14, 52, 50, { ownerId: 3 });
    const may = () => [wild, own, others].map((one) => canAttackTargetByModel(one));
    expect(may()).toEqual([true, false, false]);
    GConst.pkMode = 1;
    expect(may()).toEqual([true, false, false]);
    // Until now the owner of beast 14 wasn't on the map, and the beast was protected even in mode
    // 1. With player 3 present it follows the rule for him, and mode 1 allows the attack.
    addPlayer(3, 52, 50);
    expect(may()).toEqual([true, false, true]);
  });

  it('forbid harmful skills in safe areas', () => {
    const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
    safeZone.isSafe = false;
    const monster = addMonster(12, 52, 50);
    // Tries no skill at all, a harmful skill and a harmless one. Only the harmless one, 351, may
    // pass in every zone.
    const stops = () => [0, 101, 351].map((id) => checkSafeArea(id, monster));
    expect(stops()).toEqual([false, false, false]);
    safeZone.isSafe = true;
    expect(stops()).toEqual([true, true, false]);
    safeZone.isSafe = false;
    // Now the monster's cell is safe while the own player's zone isn't; either one is enough to
    // stop the attack.
    vi.spyOn(ZelAstar, 'isSafePoint').mockImplementation((x) => x === 52);
    expect(stops()).toEqual([true, true, false]);
    // Two rounds with two refusals each give four tips. Allowed skills must not cause one.
    expect(tip).toHaveBeenCalledTimes(4);
  });
});

describe('the numbers of hits', () => {
  // Leaves the target with 5 health and returns what was drawn, or null for nothing. `splice(0)`
  // empties the record, so that a second hit in the same test sees only its own text.
  const hit = (flags: number, damage = 30) => {
    battle.beAttacked(12, 5, 10, damage, flags, 0);
    run(50);
    const [[, , text, state, type] = []] = texts.mock.calls.splice(0);
    return text === undefined ? null : [text, state, type];
  };

  // Bit 2 has no entry among the looks and falls back to the plain one. With 0b11 both bits are
  // set, but bit 1 is tested before bit 0, so picture 14 wins over 9. Bit 17 shows nothing because
  // attacker 0 isn't a companion.
  it.each([
    ['plain', 0, ['-30', null, 2]],
    ['an unknown bit', 1 << 2, ['-30', null, 2]],
    ['critical', 1 << 0, ['-30', 'damage_state_9', 8]],
    ['reflected and critical', 0b11, ['-30', 'damage_state_14', 2]],
    ['absorbed', 1 << 15, ['', 'damage_state_46', 46]],
    ['in parts, but without a companion', 1 << 17, null],
  ])('%s', (_name, flags, seen) => {
    addMonster(12, 52, 50);
    expect(hit(flags)).toEqual(seen);
  });

  it('are hidden if the first bit needs damage and there is none; the health still changes', () => {
    const monster = addMonster(12, 52, 50);
    // Bit 18 alone would be shown without damage. Bit 8 is found first, however, and needs damage,
    // so the search ends there with nothing to show.
    expect(hit((1 << 8) | (1 << 18), 0)).toBeNull();
    expect([monster.info?.hp, monster.getStateInput()]).toEqual([5, StateInputType.stuck]);
  });

  it('wait in a short queue, and are dropped while the page is hidden', () => {
    const monster = addMonster(12, 52, 50);
    const many = () => {
      for (let i = 0; i < 30; i++) battle.showFly(monster, null, `${i}`);
    };
    many();
    run(50);
    expect(texts).toHaveBeenCalledTimes(10);
    run(100);
    expect(texts).toHaveBeenCalledTimes(21);
    many();
    // The flag changes before the event is raised, so that listeners already find the new value.
    // The second batch is waiting at this moment and the third is requested while hidden; the
    // count stays at 21 after the page returns, so both are lost, not postponed.
    Stage.hidden = true;
    Stage.root.raise('visibility');
    many();
    run(200);
    Stage.hidden = false;
    Stage.root.raise('visibility');
    run(200);
    expect(texts).toHaveBeenCalledTimes(21);
  });

  it('of strangers can be turned off', () => {
    SettingModel.ins().data.showOhterHarm = false;
    addMonster(12, 52, 50);
    expect(hit(0)).toBeNull();
    // The same hit by the own player is still shown, since the setting concerns only the hits of
    // others.
    battle.beAttacked(12, 5, 10, 30, 0, GConst.MYID);
    run(50);
    expect(texts.mock.lastCall?.slice(2)).toEqual(['-30', null, 2, 2, GConst.MYID, 12, 2]);
    SettingModel.ins().data.showOhterHarm = true;
  });

  it('appear in four parts for a companion’s hit', () => {
    addMonster(12, 52, 50);
    const hero = PoolAnimation.createHero();
    hero.setInfo(Object.assign(SSceneHeroVO.create(5, 3), { id: 30, x: 51, y: 50 }));
    BaseSceneManager.assets.addObj(hero);
    run(100);
    battle.beAttacked(12, 5, 10, 10, 1 << 17, 30);
    // The counts are taken 60, 260, 460, 660 and 1060 ms after the hit: one more part every 200
    // ms, and no fifth in the long last wait. A quarter of 10 is 2.5, and the last part reads -2.
    const counts = [60, 200, 200, 200, 400].map((time) => {
      run(time);
      return texts.mock.calls.length;
    });
    expect(counts).toEqual([1, 2, 3, 4, 4]);
    expect(texts.mock.lastCall?.[2]).toBe('-2');
  });

  it('and the words: a miss is shown when the motion has reached the target', () => {
    addMonster(12, 52, 50);
    // The miss is requested first but appears last: kind 5 is there within 100 ms, kind 0 only by
    // 550 ms.
    battle.getDamageType(12, 0, 0);
    battle.getDamageType(12, 5, 0);
    run(100);
    expect(texts.mock.calls.map((call) => call[3])).toEqual(['damage_state_5']);
    run(450);
    expect(texts.mock.lastCall?.[3]).toBe('damage_state_0');
  });
});

describe('skills', () => {
  // Casts along a row at target 0, which is no figure, so only the aimed cell counts. Earlier
  // effects are cleared first, and the result belongs to this cast alone.
  const cast = (id: number, distance: number, double = false, caster = 3) => {
    shown.mockReset();
    beSkillAttack(caster, id, 50, 50, 0, 50 + distance, 50, double);
    return effects();
  };

  // The flight times fit 50 ms for each cell after the first. Five cells give 4 × 50 = 200, so the
  // hit follows at 300 + 200 = 500. Twelve cells count as nine: 8 × 50 = 400, hit at 700. One cell
  // leaves no flight, and the hit comes at 300.
  it('fly longer over a longer distance, up to nine cells', () => {
    addPlayer(3, 50, 50, { job: JobEnum.Master });
    expect(cast(201, 1)).toEqual([
      [1, 0, 0],
      [3, 300, 2],
    ]);
    expect(cast(201, 5)).toEqual([
      [1, 0, 0],
      [2, 300, 200],
      [3, 500, 2],
    ]);
    expect(cast(201, 12).slice(1)).toEqual([
      [2, 300, 400],
      [3, 700, 2],
    ]);
    expect(cast(201, 1, true)).toEqual([[1, 0, 0]]);
    expect(cast(131, 1)).toEqual([]);
  });

  it('show the motion of the caster’s job, not of the own player’s job', () => {
    // The own job differs from the caster's on purpose: if it were used by mistake, the warrior
    // would show a cast. Both skills have the action `Cut`, so the second caster's magic motion
    // comes from his job alone.
    GConst.MYJOB = JobEnum.Master;
    const player = addPlayer(3, 50, 50, { job: JobEnum.Warrior });
    cast(101, 1);
    expect(player.getStateInput()).toBe(StateInputType.attack);
    const mage = addPlayer(4, 50, 50, { job: JobEnum.Master });
    cast(201, 1, false, 4);
    expect(mage.getStateInput()).toBe(StateInputType.magic);
  });

  it('play at most twice at once on the same target', () => {
    // This test needs real effects as children of the monster, so the common stub is removed.
    // `isPlaying` stays true so that no effect counts as finished, and 350 ms are enough for the
    // hit's delay of 300.
    vi.mocked(SkillEffMovie.prototype.showSkill).mockRestore();
    vi.spyOn(SkillEffMovie.prototype, 'play').mockImplementation(() => {});
    vi.spyOn(SkillEffMovie.prototype, 'isPlaying').mockReturnValue(true);
    addPlayer(3, 50, 50, { job: JobEnum.Master });
    const monster = addMonster(12, 51, 50);
    const hits = [0, 1, 2, 3].map(() => {
      beSkillAttack(3, 201, 50, 50, 12, 51, 50);
      run(350);
      return monster.children.filter((child) => child instanceof SkillEffMovie).length;
    });
    expect(hits).toEqual([1, 2, 2, 2]);
  });

  it('of strangers can be turned off', () => {
    SettingModel.ins().data.showSkillEff = false;
    addPlayer(3, 50, 50);
    expect(cast(201, 3)).toEqual([]);
    // Caster 0 stands for the own player, whose effects ignore this setting.
    expect(cast(201, 3, false, 0)).toHaveLength(3);
    SettingModel.ins().data.showSkillEff = true;
  });

  it('of a companion who isn’t there are shown by a copy of him', () => {
    vi.spyOn(HeroModel.ins(), 'getHeroModeBySkillId').mockReturnValue(5);
    addPlayer(3, 50, 50, { job: JobEnum.Warrior });
    const heroes = () => BaseSceneManager.assets.getObjsByType(AnimaType.SceneHero);
    // Player 3 has no companion on the map, so each cast adds its own copy; the second doesn't
    // reuse the first.
    beSkillAttack(3, 3061, 50, 50, 0, 53, 50);
    beSkillAttack(3, 3061, 50, 50, 0, 53, 50);
    run(400);
    expect(heroes().map((hero) => (hero as SceneHero).getStateInput())).toEqual([
      StateInputType.magic,
      StateInputType.magic,
    ]);
    // 1100 ms have now passed since the casts, more than the 1000 ms for which a copy stays.
    run(700);
    expect(heroes()).toEqual([]);
  });

  it('mark the cells that they will hit; an invalid message is ignored', () => {
    // The targets are JSON text inside a JSON message, so a message can be broken on either level.
    // Below, both are tried, and also cells that aren't numbers.
    const warn = (magic_targets: string) =>
      receive(Commands.C1621, (bytes) =>
        bytes.writeUTFString(JSON.stringify({ magic_id: 201, magic_targets, object_id: 0 })),
      );
    warn('[[51,50],[52,50]]');
    // Each of the two cells gets the flying and the target stage, but no start. The later count of
    // four calls is these same ones.
    expect(effects().map(([s]) => s)).toEqual([2, 3, 2, 3]);
    warn('[[51');
    warn('[["<b>",null]]');
    receive(Commands.C1621, (bytes) => bytes.writeUTFString('{'));
    expect(shown).toHaveBeenCalledTimes(4);
  });
});

describe('the server’s messages', () => {
  // The second value is the new health, the 900 becomes the maximum, and the kind comes last.
  const health = (hp: number, kind: number) =>
    receive(Commands.C1612, (bytes) => {
      for (const value of [GConst.MYID, hp, 1, 900, 9, 0, 0, kind]) bytes.writeUint32(value);
    });

  // From 500 to 800 shows +300. The repeated message changes nothing and shows nothing. The last
  // one, of kind 1, sets 850 without a text.
  it('show once how much health the own player has recovered', () => {
    const { info } = RoleModel.ins();
    info.hp = 500;
    health(800, 4);
    health(800, 4);
    health(850, 1);
    run(50);
    expect(texts.mock.calls.map((call) => call.slice(2, 5))).toEqual([['+300', 'damage_state_12', 1]]);
    expect([info.hp, info.maxhp]).toEqual([850, 900]);
  });

  it('are applied in their order, even if a change still waits for the next frame', () => {
    const monster = addMonster(12, 52, 50);
    ObjetManager.ins().getUpdatePlayerPro({ id: 12, hp: 8, state: 0 });
    receive(Commands.C1602, (bytes) => {
      bytes.writeUint32(12).writeUint32(3).writeUint32(10).writeUint32(5).writeUint32(0).writeUint32(1);
    });
    // This change is still waiting when the death arrives. If it were applied afterwards, the dead
    // monster would have 3 health again.
    ObjetManager.ins().getUpdatePlayerPro({ id: 12, hp: 3, state: 0 });
    receive(Commands.C1613, (bytes) => {
      bytes.writeUint32(12).writeUint16(52).writeUint16(50).writeUint16(0).writeUint32(1);
    });
    run(100);
    expect([monster.info?.hp, monster.isDead()]).toEqual([0, true]);
  });

  it('kill monsters, and free their cells', () => {
    const monster = addMonster(12, 52, 50);
    // The cell is blocked by hand, so that the check below proves that the death freed it.
    ZelAstar.setDynamicBlock(52, 50, true);
    const dead: number[] = [];
    Observer.ins().register(SceneObjEvent.DEAD_MONSTER, dead, (id) => dead.push(id));
    receive(Commands.C1613, (bytes) =>
      bytes.writeUint32(12).writeUint16(52).writeUint16(50).writeUint16(0).writeUint32(GConst.MYID),
    );
    expect([monster.isDead(), monster.info?.hp, dead]).toEqual([true, 0, [12]]);
    expect(ZelAstar.isBlock({ x: 52, y: 50 })).toBe(false);
  });

  it('show no health bar over a dead monster that is hit again', () => {
    const monster = addMonster(12, 52, 50);
    battle.onDead(12, 52, 50, 0, 0);
    battle.beAttacked(12, 0, 10, 3, 0, 0);
    expect(monster.isShowHpAndName).toBe(false);
  });

  it('end a skill that holds the own player when he dies', () => {
    // The spy only watches; the real method still runs.
    const lock = vi.spyOn(ActMyseflManager.prototype, 'startExecute');
    NewSkillManager.ins().currSpeciaSkill = StealthSkill.ins();
    battle.onDead(GConst.MYID, 50, 50, 0, 0);
    expect(lock).toHaveBeenLastCalledWith(0);
    expect([BaseSceneManager.myPlayer.isDead(), NewSkillManager.ins().currSpeciaSkill]).toEqual([true, null]);
  });
});

describe('skills that move players', () => {
  const dash = (command: number, id: number, x: number, y: number, skillId: number) =>
    receive(command, (bytes) =>
      bytes.writeUint32(id).writeUint8(0).writeUint16(x).writeUint16(y).writeUint32(skillId),
    );
  const isHeld = () => NewSkillManager.ins().currSpeciaSkill !== null;

  it.each([
    [Commands.C1607, 450, 2],
    [Commands.C1606, 700, 1],
  ])('hold the own player: command %i for %i ms', (command, time, step) => {
    const { myPlayer } = BaseSceneManager;
    dash(command, GConst.MYID, 62, 50, 101);
    // The logical cell is the destination at once, while the drawn figure gets there only when the
    // hold ends.
    expect([isHeld(), myPlayer.dashStep, myPlayer.logicPos.x]).toEqual([true, step, 62]);
    // Checks 20 ms before and 20 ms after the expected end: for 450 ms, still held at 430 and free
    // at 470.
    run(time - 20);
    expect(isHeld()).toBe(true);
    run(40);
    expect([isHeld(), myPlayer.dashStep]).toEqual([false, 0]);
    expect(place(myPlayer)).toEqual({ ...ZelMapUtil.toLocalByXY(62, 50) });
  });

  it('hide each mage until he has arrived', () => {
    const near = addPlayer(3, 50, 50);
    const far = addPlayer(4, 50, 50);
    const seen = () => [near, far].map(({ parts }) => parts.visible);
    // The mage with eight cells to go starts before the one with two, so the order of return must
    // come from the distance, not from the order of the messages.
    dash(Commands.C1606, 4, 58, 50, 281);
    dash(Commands.C1606, 3, 52, 50, 281);
    expect(seen()).toEqual([false, false]);
    run(500);
    expect(seen()).toEqual([true, false]);
    run(1500);
    expect(seen()).toEqual([true, true]);
  });

  it('pull a target through the air, and release the own player even if his figure has left', () => {
    addPlayer(3, 50, 50);
    const monster = addMonster(12, 58, 50);
    const pull = (target: number) =>
      receive(Commands.C1608, (bytes) => {
        bytes.writeUint32(3).writeUint32(3141).writeUint16(0).writeUint16(0);
        bytes.writeUint16(51).writeUint16(50).writeUint32(target);
      });
    pull(12);
    run(300);
    // After 300 ms the monster is still beyond cell 52, which shows that it glides from 58 to 51
    // and doesn't jump.
    expect(monster.x).toBeGreaterThan(ZelMapUtil.toLocalByXY(52, 50).x);
    run(400);
    expect(place(monster)).toEqual({ ...ZelMapUtil.toLocalByXY(51, 50) });
    expect(shown).not.toHaveBeenCalled();
    pull(GConst.MYID);
    expect(isHeld()).toBe(true);
    // With the figure gone, no arrival can end the hold, yet it must end in time or the player
    // would stay locked.
    BaseSceneManager.myPlayer.removeSelf();
    run(620);
    expect(isHeld()).toBe(false);
  });

  it('hide a warrior with a second job until his buff ends', () => {
    vi.spyOn(SkillModel.ins().records, 'getSkillBuffId').mockReturnValue(77);
    const player = addPlayer(3, 50, 50, { job: JobEnum.Warrior, job_blend: 2 });
    beSkillAttack(3, 191, 50, 50, 0, 52, 50);
    expect([player.visible, effects().length, player.type]).toEqual([false, 1, AnimaType.Player]);
    // Buff 78 isn't the one that belongs to the skill, so its end must leave the warrior hidden.
    StealthSkill.ins().buffOver(3, 78);
    expect(player.visible).toBe(false);
    StealthSkill.ins().buffOver(3, 77);
    expect(player.visible).toBe(true);
  });
});
