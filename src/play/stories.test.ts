import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { buildTables } from '../../realm/content/tables';
import * as does from '../../tests/stories/deeds';
import { doings, doOne, doSome, fights, isSafe, journeys, troubles } from '../../tests/stories/deeds';
import { takeHold, turnThumb } from '../../tests/stories/grips';
import { type Asked, MEADOW, WOOD } from '../../tests/stories/Realm';
import { begin, say, Tale } from '../../tests/stories/Tale';
import { JobEnum } from '../core/enums';
import { TaskEvent } from '../core/events/TaskEvent';
import { AnimaType } from '../core/kinds';
import { notices } from '../core/notices';
import { Observer } from '../core/Observer';
import type { Cell } from '../grid/AStar';
import { ZelAstar } from '../grid/ZelAstar';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { BaseSceneManager } from '../world/BaseSceneManager';
import { lead, OnHookType } from '../world/lead';

// What a player's hands ask for, told as random stories in the running client. Each seed is one: SEED=123 before the
// command that runs this test tells it again, and SEEDS=5000-6000 tells others.
const [first, last = first] = (process.env.SEED ?? process.env.SEEDS ?? '1-260').split('-').map(Number);

/** A player who is never in sight. */
const AWAY = 9999;

const { helpsHimself, isCarriedOff, looksAtSomebody, losesPrey, tapsKey } = does;

/** Some things happen first: what is asked must hold after any of them. */
async function beginning(tale: Tale): Promise<void> {
  const { dice, realm } = tale;
  await tale.open();
  for (let left = dice.between(0, 4); left > 0; left--) addMonster(tale);
  realm.add(AnimaType.Player, tale.findCell(8));
  await tale.wait(300);
  await doSome(tale, { ...doings, ...troubles, ...journeys, losesPrey }, 7);
}

const addMonster = (tale: Tale) =>
  tale.realm.add(AnimaType.Monster, tale.findCell(8), { isWild: tale.dice.chance(0.6) });

/** The player goes elsewhere by a click on the ground: by two, where a single one ends nothing. */
async function leave(tale: Tale): Promise<Cell> {
  await tale.wait(300);
  if (tale.dice.chance(0.5)) await doOne(tale, troubles);
  await tale.wait(tale.dice.between(0, 200));
  return does.clicksGround(tale, tale.isLed ? 2 : 1);
}

/** He has come where he wanted to, unless somebody else stands there now. */
const isThere = ({ cell }: Tale, goal: Cell) => say(cell) === say(goal) || ZelAstar.isBlock(goal);

function sayAll(asked: readonly Asked[]): string {
  const words = asked.map((one) =>
    one.target === undefined ? `goes to ${say(one)}` : `strikes ${one.target}`,
  );
  return `he ${words.join(', ') || 'does nothing'}`;
}
const strokes = (asked: readonly Asked[]) => asked.filter(({ target }) => target !== undefined);

/** What is asked after a beginning. @returns nothing when the rule holds, else what has happened instead. */
type Rule = (tale: Tale) => Promise<string | undefined>;

const rules: Record<string, Rule> = {
  async 'a click on the ground leads there'(tale) {
    const goal = await leave(tale);
    await doSome(tale, { ...troubles, helpsHimself }, 2);
    await tale.wait(5000);
    if (!isThere(tale, goal)) return `he is at ${say(tale.cell)}`;
    const { now } = tale;
    await tale.wait(3000);
    return tale.since(now).length > 0 ? `later ${sayAll(tale.since(now))}` : undefined;
  },

  async 'a way leads on after whatever has held it up, to another map too'(tale) {
    // A scroll that is still to carry him off would end it.
    await tale.wait(300);
    const scene = tale.dice.pick([MEADOW, WOOD]);
    const goal = { x: tale.dice.between(60, 70), y: tale.dice.between(76, 80) };
    does.walksByMap(tale, scene, goal);
    await tale.wait(500);
    await doSome(tale, { ...troubles, helpsHimself }, 4);
    await tale.wait(scene === tale.realm.scene ? 14_000 : 28_000);
    return tale.realm.scene === scene && isThere(tale, goal) ? undefined : `he is at ${say(tale.cell)}`;
  },

  async 'a click on something that lies there brings it'(tale) {
    await leave(tale);
    await tale.wait(tale.dice.between(300, 2000));
    const at = tale.findCell();
    const id = tale.realm.drop(at);
    await tale.wait(1200);
    if (!tale.isOn(tale.nameOf(at), id) || ZelAstar.isBlock(at)) return;
    tale.tell(`He clicks on what lies at ${say(at)}.`);
    await tale.hands.click(tale.nameOf(at), tale.dice.between(1, 2));
    await doSome(tale, { ...troubles, helpsHimself }, 3);
    await tale.wait(5000);
    return tale.realm.drops.has(id) && !ZelAstar.isBlock(at) ? `he is at ${say(tale.cell)}` : undefined;
  },

  async 'whatever is held leads on'(tale) {
    const { way } = await takeHold(tale);
    await tale.wait(tale.dice.between(50, 1000));
    await doSome(tale, { isCarriedOff, changesMap: does.changesMap }, 1);
    await doOne(tale, { usesButton: does.usesButton, touchesGround: does.touchesGround });
    await doSome(tale, troubles, 2);
    await tale.wait(1500);
    const { cell: from, now } = tale;
    await tale.wait(2000);
    const { cell: to } = tale;
    const asked = tale.since(now);
    // Two who stand one behind the other let nobody through.
    const isBarred = [1, 2].every((far) =>
      ZelAstar.isBlock({ x: to.x + far * way.x, y: to.y + far * way.y }),
    );
    tale.letGo();
    if (strokes(asked).length > 0) return sayAll(asked);
    const isSlow =
      (to.x - from.x) * way.x < 4 * Math.abs(way.x) || (to.y - from.y) * way.y < 4 * Math.abs(way.y);
    return isSlow && !isBarred ? `the last two seconds led from ${say(from)} to ${say(to)}` : undefined;
  },

  async 'whoever holds on where something lay is led on'(tale) {
    await leave(tale);
    await tale.wait(3000);
    const at = { x: tale.cell.x + tale.dice.pick([-4, 4]), y: tale.cell.y };
    const id = tale.realm.drop(at);
    await tale.wait(1200);
    if (!tale.isOn(tale.nameOf(at), id) || ZelAstar.isBlock(at)) return;
    tale.tell(`He presses on what lies at ${say(at)}, and holds on.`);
    tale.hands.press(tale.nameOf(at));
    await doSome(tale, troubles, 2);
    await tale.wait(4000);
    const { now } = tale;
    await tale.wait(1500);
    tale.letGo();
    return tale.since(now).length === 0 ? `he stands at ${say(tale.cell)}` : undefined;
  },

  async 'what is pressed while the thumb turns is done, or he reads why not'(tale) {
    const { hands, realm } = tale;
    await leave(tale);
    await tale.wait(3000);
    addMonster(tale);
    // A friend whom he has for his target would be healed.
    if (tale.target?.kind === AnimaType.Player) return;
    const tips = vi.spyOn(notices, 'tip');
    tale.tell('He holds the joystick.');
    await hands.push(60, 0);
    await turnThumb(tale, tale.dice.between(50, 3000));
    const before = [realm.casts.length, tips.mock.calls.length];
    await doOne(tale, { helpsHimself, usesSkill: fights.usesSkill });
    await turnThumb(tale, 1500);
    const isAnswered = realm.casts.length > before[0] || tips.mock.calls.length > before[1];
    tips.mockRestore();
    tale.letGo();
    await tale.wait(1200);
    if (!isAnswered) return 'nothing happens';
    return BaseSceneManager.myPlayer.isMoving() ? 'he runs on' : undefined;
  },

  async 'whoever lets go stands soon, and never steps back'(tale) {
    const { dice, hands } = tale;
    await leave(tale);
    await tale.wait(dice.between(300, 2500));
    const walks = () => does.walksByMap(tale, tale.realm.scene, tale.findCell(15));
    await doOne(tale, { ...fights, walks });
    await tale.wait(dice.between(0, 1000));
    let before: number | undefined;
    let way: Readonly<Cell> = { x: 0, y: 0 };
    for (let left = dice.between(1, 3); left > 0; left--) {
      const grip = await takeHold(tale, false);
      await tale.wait(dice.between(20, 500));
      if (before) hands.lift(before);
      await tale.wait(dice.between(0, 500));
      // Quick fingers press the next key before they let go of the last.
      before = left > 1 && dice.chance(0.5) ? grip.key : undefined;
      if (!before) tale.letGo();
      await tale.wait(left > 1 ? dice.between(20, 300) : 0);
      way = grip.way;
    }
    const { now, cell: from } = tale;
    await tale.wait(4000);
    const { cell: to } = tale;
    const asked = tale.since(now + 300);
    const isBack = (to.x - from.x) * way.x < 0 || (to.y - from.y) * way.y < 0;
    return asked.length > 1 || isBack ? sayAll(asked) : undefined;
  },

  async 'a fight by hand goes on until it is won'(tale) {
    await leave(tale);
    await tale.wait(3000);
    if (tale.dice.chance(0.3)) does.gathers(tale);
    const one = addMonster(tale);
    await tale.wait(500);
    if (!tale.isOn(tale.waistOf(one), one.id)) return;
    await tale.hands.click(tale.waistOf(one));
    await tale.wait(300);
    const { now } = tale;
    await doOne(tale, fights);
    const { target, realm } = tale;
    // A monster that comes by the safe area ends the fight.
    if (!target || ZelMapUtil.getDistance(tale.cell, realm.home) < 12) return;
    await tale.wait(tale.dice.between(300, 1000));
    if (tale.dice.chance(0.4)) await looksAtSomebody(tale);
    await doSome(tale, { ...troubles, helpsHimself }, 3);
    await tale.wait(17_000);
    const hits = strokes(tale.since(now));
    if (hits.some((hit) => hit.target !== target.id)) return sayAll(hits);
    if (tale.goesOn)
      return target.hp > 0 ? `${target.id} has ${target.hp} left, and ${sayAll(hits)}` : undefined;
    // The second click of a mage or taoist strikes as well as Shift does.
    return hits.length > 0 && hits.length <= 2 ? undefined : sayAll(hits);
  },

  async 'a double click on somebody is as good as one, and no way to the ground behind him'(tale) {
    await leave(tale);
    await tale.wait(3000);
    const [one] = tale.realm.living;
    if (!one || !tale.isOn(tale.waistOf(one), one.id)) return;
    const { cell: from, now } = tale;
    const goal = await tale.hands.click(tale.waistOf(one), 2);
    tale.tell(`He double-clicks on ${one.id} at ${say(one)}, before ${say(goal)}.`);
    if (tale.target !== one) return `his target is ${tale.target?.id}`;
    await tale.wait(4000);
    if (say(tale.cell) === say(goal) && say(from) !== say(goal)) return 'there he goes';
    // Whom a mage or taoist clicks a second time he attacks.
    const fights = tale.job !== JobEnum.Warrior && one.kind === AnimaType.Monster;
    const isPeace = isSafe(one) || isSafe(tale.cell);
    return fights && !isPeace && strokes(tale.since(now)).length === 0 ? 'he strikes nobody' : undefined;
  },

  async 'whom his mode protects he strikes no second time'(tale) {
    await leave(tale);
    await tale.wait(3000);
    const { realm } = tale;
    const one = tale.dice.chance(0.5)
      ? realm.add(AnimaType.Player, tale.findCell())
      : realm.add(AnimaType.Monster, tale.findCell(), { ownerId: AWAY });
    await tale.wait(500);
    if (!tale.isOn(tale.waistOf(one), one.id)) return;
    tale.tell(`He double-clicks on ${one.id} at ${say(one)}, and fights.`);
    await tale.hands.click(tale.waistOf(one), 2);
    await tale.wait(tale.dice.between(300, 1500));
    const { now } = tale;
    await doOne(tale, { strikes: fights.strikes, pressesAttack: fights.pressesAttack });
    await tale.wait(8000);
    const hits = strokes(tale.since(now)).filter(({ target }) => target === one.id);
    return hits.length > 2 ? sayAll(hits) : undefined;
  },

  async 'a skill for oneself is no stroke at anybody'(tale) {
    const goal = await leave(tale);
    await tale.wait(tale.dice.between(500, 5000));
    const { now } = tale;
    helpsHimself(tale);
    await tale.wait(6000);
    if (strokes(tale.since(now)).length > 0) return sayAll(tale.since(now));
    return isThere(tale, goal) ? undefined : `he is at ${say(tale.cell)}`;
  },

  async 'whoever rests goes on resting'(tale) {
    await leave(tale);
    await tale.wait(5000);
    const { now } = tale;
    await doSome(tale, { ...troubles, ...journeys }, 4);
    await tale.wait(2000);
    return tale.since(now).length > 0 ? sayAll(tale.since(now)) : undefined;
  },

  async 'a scroll ends a fight by hand'(tale) {
    await leave(tale);
    await tale.wait(2000);
    await doSome(tale, fights, 3);
    isCarriedOff(tale);
    await tale.wait(700);
    const { now } = tale;
    await doSome(tale, { ...troubles, helpsHimself }, 3);
    await tale.wait(4000);
    return tale.since(now).length > 0 ? sayAll(tale.since(now)) : undefined;
  },

  async 'an automatic fight goes on after whatever has held it up'(tale) {
    await leave(tale);
    await tale.wait(3000);
    if (isSafe(tale.cell)) return;
    for (let left = 5; left > 0; left--) addMonster(tale);
    does.hunts(tale);
    await tale.wait(500);
    await doSome(tale, { ...troubles, isCarriedOff, helpsHimself, tapsKey, looksAtSomebody, losesPrey }, 4);
    await tale.wait(4000);
    const { now } = tale;
    await tale.wait(5000);
    const isLeft = tale.realm.living.some(
      (one) => one.kind === AnimaType.Monster && ZelMapUtil.getDistance(one, tale.cell) < 10,
    );
    return isLeft && strokes(tale.since(now)).length === 0 ? sayAll(tale.since(now)) : undefined;
  },

  async 'whoever has begun something else since he fell hunts no more'(tale) {
    await leave(tale);
    await tale.wait(1500);
    if (isSafe(tale.cell)) return;
    addMonster(tale);
    does.hunts(tale);
    await tale.wait(tale.dice.between(100, 2000));
    await does.falls(tale, true);
    await tale.wait(tale.dice.between(150, 800));
    const { now, told } = tale;
    const { length } = told;
    await doOne(tale, { ...fights, steers: does.steers, clicksGround: (one) => does.clicksGround(one) });
    await tale.wait(200);
    const hasBegun = told.length > length && tale.since(now).length > 0;
    await tale.wait(2000);
    return hasBegun && lead.isRunning ? 'he hunts' : undefined;
  },

  async 'the end of a task ends its fight'(tale) {
    await leave(tale);
    await tale.wait(2000);
    does.huntsForTask(tale);
    await tale.wait(tale.dice.between(1500, 6000));
    if (lead.type !== OnHookType.TASK) return;
    tale.tell('The task is done.');
    Observer.ins().notify(TaskEvent.MAIN_TASK_CHANGE);
    const { now } = tale;
    await tale.wait(5000);
    const asked = tale.since(now + 400);
    return strokes(asked).length > 0 ? sayAll(asked) : undefined;
  },
};

beforeAll(() => begin(buildTables()));
afterAll(() => void vi.restoreAllMocks());

const names = Object.keys(rules);
const seeds = Array.from({ length: last - first + 1 }, (_, i) => first + i);

/** What is wrong with a whole story: a broken rule, or what no rule allows. */
async function play(tale: Tale, rule: Rule): Promise<string | undefined> {
  // The clock catches what others throw.
  const errors = vi.spyOn(console, 'error');
  await beginning(tale);
  const fault = await rule(tale);
  const { isOnTheSpot } = tale;
  await tale.close();
  const [thrown] = errors.mock.calls.flat().filter((one) => one instanceof Error);
  errors.mockRestore();
  return fault ?? thrown?.stack ?? (isOnTheSpot ? 'that is no way to run' : undefined);
}

it.each(names)('%s', { timeout: 1000 * seeds.length }, async (name) => {
  const broken: string[] = [];
  for (const seed of seeds.filter((one) => names[one % names.length] === name)) {
    const tale = new Tale(seed);
    const fault = await play(tale, rules[name]);
    if (fault) broken.push([`SEED=${seed}`, ...tale.told, `But ${fault}.`].join('\n  '));
  }
  const message = `${broken.length} stories break this rule:\n${broken.slice(0, 8).join('\n')}\n`;
  expect(broken.length, message).toBe(0);
});
