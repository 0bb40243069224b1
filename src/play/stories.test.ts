/*
 * Plays each rule with its share of the seeds. `play` opens a story with random events, lets the
 * rule act and judge, closes the story, and reports the first fault. A rule usually acts, waits,
 * notes `now`, and then looks at the requests since that moment or at the player's cell. It
 * returns undefined both when it holds and when the story doesn't suit it. All random choices come
 * from the story's dice, so an added or moved draw can change everything that follows for the same
 * seed.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { buildTables } from '../../realm/content/tables';
import { holdControl, turnJoystick } from '../../tests/stories/controls';
import { diversionsFrom, doesTasks, letFightsStart } from '../../tests/stories/diversions';
import * as events from '../../tests/stories/events';
import {
  actions,
  disturbances,
  fights,
  isSafe,
  relocations,
  runOne,
  runSome,
} from '../../tests/stories/events';
import { MainTasks } from '../../tests/stories/MainTasks';
import { begin, format, Story } from '../../tests/stories/Story';
import { MEADOW, type Request, WOOD } from '../../tests/stories/TestServer';
import { JobEnum } from '../core/enums';
import { TaskEvent } from '../core/events/TaskEvent';
import { AnimaType } from '../core/kinds';
import { notices } from '../core/notices';
import { Observer } from '../core/Observer';
import type { Cell } from '../grid/AStar';
import { ZelAstar } from '../grid/ZelAstar';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { ownItems } from '../model/item/ownItems';
import { BaseSceneManager } from '../world/BaseSceneManager';
import { lead, OnHookType } from '../world/lead';

// Random stories in the running client check that the player's actions do what he expects. The seed decides what
// happens: `SEED=123` in front of the command that runs this test plays a single story, and `SEEDS=5000-6000` plays
// others.
const [first, last = first] = (process.env.SEED ?? process.env.SEEDS ?? '1-260').split('-').map(Number);

/** Id of a player who isn't on the map. */
const AWAY = 9999;

const { usesSupportSkill, isTeleported, looksAtSomebody, losesTarget, tapsKey } = events;

/** Plays some events first. Each rule must hold after all of them. */
async function playEvents(story: Story): Promise<void> {
  const { dice, server } = story;
  await story.open();
  for (let left = dice.between(0, 4); left > 0; left--) addMonster(story);
  server.add(AnimaType.Player, story.findCell(8));
  await story.wait(300);
  await runSome(story, { ...actions, ...disturbances, ...relocations, losesTarget }, 7);
}

/** Adds a monster near the player. Some monsters strike back. */
const addMonster = (story: Story) =>
  story.server.add(AnimaType.Monster, story.findCell(8), { isWild: story.dice.chance(0.6) });

/**
 * The player walks away by a click on the ground, and returns where to. During automatic actions he needs a double
 * click.
 */
async function walkAway(story: Story): Promise<Cell> {
  await story.wait(300);
  if (story.dice.chance(0.5)) await runOne(story, disturbances);
  await story.wait(story.dice.between(0, 200));
  // Whether one click is enough is decided last, because the disturbance and the waiting may have
  // started or ended an automatic action.
  return events.clicksGround(story, story.isAutomatic ? 2 : 1);
}

/** Whether the player has reached his goal. If a figure stands there now, he can't. */
const hasReached = ({ cell }: Story, goal: Cell) => format(cell) === format(goal) || ZelAstar.isBlock(goal);

function describeRequests(requests: readonly Request[]): string {
  // A request without a target is a step, and one with a target is an attack. An empty list gives
  // an empty string, which `||` turns into "does nothing".
  const words = requests.map((request) =>
    request.target === undefined ? `goes to ${format(request)}` : `attacks ${request.target}`,
  );
  return `he ${words.join(', ') || 'does nothing'}`;
}
const attacksIn = (requests: readonly Request[]) => requests.filter(({ target }) => target !== undefined);

/** Checks a rule after the first events. Returns what has happened instead if the rule is broken. */
type Rule = (story: Story) => Promise<string | undefined>;

/**
 * The keys are the names of the tests, and their order decides which seeds a rule gets. A rule
 * that is added, removed or moved gives most seeds to other rules, so a seed noted earlier may
 * then play something else.
 */
const rules: Record<string, Rule> = {
  async 'the player walks to the place that he has clicked'(story) {
    const goal = await walkAway(story);
    await runSome(story, { ...disturbances, usesSupportSkill }, 2);
    await story.wait(5000);
    if (!hasReached(story, goal)) return `he is at ${format(story.cell)}`;
    // The second half of the rule begins at the goal: any request in the next three seconds means
    // that the player has left it again or started an attack.
    const { now } = story;
    await story.wait(3000);
    return story.since(now).length > 0 ? `later ${describeRequests(story.since(now))}` : undefined;
  },

  async 'a walk continues after every interruption, to another map too'(story) {
    // A teleport that is still on its way would end the walk.
    await story.wait(300);
    // The goal may be on the map where the player is or on the other one, so the same rule covers
    // walks with and without a change of map.
    const scene = story.dice.pick([MEADOW, WOOD]);
    const goal = { x: story.dice.between(60, 70), y: story.dice.between(76, 80) };
    events.walksByMap(story, scene, goal);
    await story.wait(500);
    await runSome(story, { ...disturbances, usesSupportSkill }, 4);
    // A walk to another map gets twice the time. The server's scene is read after the
    // interruptions, since they may have moved the player.
    await story.wait(scene === story.server.scene ? 14_000 : 28_000);
    // The scene is compared too, because the same coordinates exist on both maps.
    return story.server.scene === scene && hasReached(story, goal)
      ? undefined
      : `he is at ${format(story.cell)}`;
  },

  async 'a click on a drop picks it up'(story) {
    await walkAway(story);
    await story.wait(story.dice.between(300, 2000));
    const at = story.findCell();
    const id = story.server.drop(at);
    await story.wait(1200);
    // The drop must be what the pointer would touch, and its cell must be free. Otherwise the bare
    // return skips the rule, and the story counts as kept.
    if (!story.isOn(story.nameOf(at), id) || ZelAstar.isBlock(at)) return;
    story.tell(`He clicks the drop at ${format(at)}.`);
    await story.input.click(story.nameOf(at), story.dice.between(1, 2));
    await runSome(story, { ...disturbances, usesSupportSkill }, 3);
    await story.wait(5000);
    // The pick-up is judged by the server's list of drops, not by the player's cell. A figure that
    // has meanwhile stepped onto the drop excuses him.
    return story.server.drops.has(id) && !ZelAstar.isBlock(at) ? `he is at ${format(story.cell)}` : undefined;
  },

  async 'a key, button or joystick that is held moves the player on'(story) {
    const { way } = await holdControl(story);
    await story.wait(story.dice.between(50, 1000));
    await runSome(story, { isTeleported, changesMap: events.changesMap }, 1);
    await runOne(story, { usesButton: events.usesButton, touchesGround: events.touchesGround });
    await runSome(story, disturbances, 2);
    await story.wait(1500);
    // The measurement starts 1.5 seconds after the last disturbance, so a short stop caused by it
    // doesn't count as standing still.
    const { cell: from, now } = story;
    await story.wait(2000);
    const to = story.cell;
    const requests = story.since(now);
    // The player can't pass two figures, one behind the other.
    const isBarred = [1, 2].every((far) =>
      ZelAstar.isBlock({ x: to.x + far * way.x, y: to.y + far * way.y }),
    );
    // The control is released only after the position and the requests have been read, and before
    // any return, so that no key stays down.
    story.releaseAll();
    if (attacksIn(requests).length > 0) return describeRequests(requests);
    // At least four cells in two seconds are expected along each axis of `way`. With a way of (1,
    // 0), a walk from x 60 to 63 is slow because 3 < 4, while y never counts because 0 < 0 is
    // false.
    const isSlow =
      (to.x - from.x) * way.x < 4 * Math.abs(way.x) || (to.y - from.y) * way.y < 4 * Math.abs(way.y);
    return isSlow && !isBarred ? `the last two seconds led from ${format(from)} to ${format(to)}` : undefined;
  },

  async 'a button that is held on a drop moves the player on after the pick-up'(story) {
    await walkAway(story);
    await story.wait(3000);
    // Four cells to the left or right in the same row: the player has to walk to the drop first,
    // and must then go on.
    const at = { x: story.cell.x + story.dice.pick([-4, 4]), y: story.cell.y };
    const id = story.server.drop(at);
    await story.wait(1200);
    if (!story.isOn(story.nameOf(at), id) || ZelAstar.isBlock(at)) return;
    story.tell(`He presses a button on the drop at ${format(at)}, and holds it.`);
    story.input.press(story.nameOf(at));
    await runSome(story, disturbances, 2);
    await story.wait(4000);
    // By now the drop should be reached, so requests from here on show that the held button still
    // moves the player.
    const { now } = story;
    await story.wait(1500);
    story.releaseAll();
    return story.since(now).length === 0 ? `he stands at ${format(story.cell)}` : undefined;
  },

  async 'a skill that is pressed while the joystick turns is cast, or the player is told why not'(story) {
    const { input, server } = story;
    await walkAway(story);
    await story.wait(3000);
    addMonster(story);
    // If the target is a player, the skill would heal him.
    if (story.target?.kind === AnimaType.Player) return;
    // The spy only counts the messages; `tip` itself still runs.
    const tips = vi.spyOn(notices, 'tip');
    story.tell('He holds the joystick.');
    await input.push(60, 0);
    await turnJoystick(story, story.dice.between(50, 3000));
    // Both counts are taken just before the skill, because the walk and the joystick may already
    // have caused casts or messages.
    const castsBefore = server.casts.length;
    const tipsBefore = tips.mock.calls.length;
    await runOne(story, { usesSupportSkill, usesSkill: fights.usesSkill });
    await turnJoystick(story, 1500);
    // Either answer is enough: a cast that has reached the server, or a message to the player. The
    // joystick has kept turning meanwhile, so the skill had to get through in spite of it.
    const isAnswered = server.casts.length > castsBefore || tips.mock.calls.length > tipsBefore;
    tips.mockRestore();
    story.releaseAll();
    await story.wait(1200);
    if (!isAnswered) return 'nothing happens';
    // The joystick was released 1.2 seconds ago, so a figure that still moves has missed the
    // release.
    return BaseSceneManager.myPlayer.isMoving() ? 'he runs on' : undefined;
  },

  async 'the player stops soon after he has released all keys, and never steps back'(story) {
    const { dice, input } = story;
    await walkAway(story);
    await story.wait(dice.between(300, 2500));
    const walks = () => events.walksByMap(story, story.server.scene, story.findCell(15));
    await runOne(story, { ...fights, walks });
    await story.wait(dice.between(0, 1000));
    let previousKey: number | undefined;
    let way: Readonly<Cell> = { x: 0, y: 0 };
    // Each round holds one control. A key kept in `previousKey` stays down into the next round,
    // and is lifted while the next control is already held. In the last round `left` is 1, so
    // nothing is kept and `releaseAll` runs.
    for (let left = dice.between(1, 3); left > 0; left--) {
      const control = await holdControl(story, false);
      await story.wait(dice.between(20, 500));
      if (previousKey) input.lift(previousKey);
      await story.wait(dice.between(0, 500));
      // Some players press the next key before they release the last one.
      previousKey = left > 1 && dice.chance(0.5) ? control.key : undefined;
      if (!previousKey) story.releaseAll();
      // There is no pause after the last release, so `now` and `from` below describe the moment of
      // letting go.
      await story.wait(left > 1 ? dice.between(20, 300) : 0);
      way = control.way;
    }
    const { now, cell: from } = story;
    await story.wait(4000);
    const to = story.cell;
    // Steps in the first 300 ms may still belong to the held key. After that, one more request is
    // tolerated, and a second one breaks the rule.
    const requests = story.since(now + 300);
    // A negative product means a move against the last direction: with a way of (1, 0), going from
    // x 60 to 59 gives -1. An axis whose part of `way` is 0 can't count.
    const wentBack = (to.x - from.x) * way.x < 0 || (to.y - from.y) * way.y < 0;
    return requests.length > 1 || wentBack ? describeRequests(requests) : undefined;
  },

  async 'the player attacks his target until it is dead'(story) {
    await walkAway(story);
    await story.wait(3000);
    if (story.dice.chance(0.3)) events.pressesPickUp(story);
    const figure = addMonster(story);
    await story.wait(500);
    if (!story.isOn(story.bodyOf(figure), figure.id)) return;
    await story.input.click(story.bodyOf(figure));
    await story.wait(300);
    // Taken before the fight starts, so that its first attack is among the hits.
    const { now } = story;
    await runOne(story, fights);
    const { target, server } = story;
    // Near a safe area, the monster may enter it, which ends the fight.
    if (!target || ZelMapUtil.getDistance(story.cell, server.home) < 12) return;
    await story.wait(story.dice.between(300, 1000));
    if (story.dice.chance(0.4)) await looksAtSomebody(story);
    await runSome(story, { ...disturbances, usesSupportSkill }, 3);
    await story.wait(17_000);
    const hits = attacksIn(story.since(now));
    // One hit on anybody else breaks the rule, even if the right target dies as well.
    if (hits.some((hit) => hit.target !== target.id)) return describeRequests(hits);
    if (story.attacksOn)
      return target.hp > 0 ? `${target.id} has ${target.hp} left, and ${describeRequests(hits)}` : undefined;
    // A mage or taoist attacks with his second click on the same target, and with Shift, too: that makes two attacks.
    return hits.length > 0 && hits.length <= 2 ? undefined : describeRequests(hits);
  },

  async 'a double click on a figure doesn’t lead to the ground behind it'(story) {
    await walkAway(story);
    await story.wait(3000);
    const [figure] = story.server.living;
    if (!figure || !story.isOn(story.bodyOf(figure), figure.id)) return;
    const { cell: from, now } = story;
    // `click` returns the cell of the ground under the pointer, which may differ from the figure's
    // own cell. That is where a click that missed the figure would lead.
    const goal = await story.input.click(story.bodyOf(figure), 2);
    story.tell(`He double-clicks on ${figure.id} at ${format(figure)}, before ${format(goal)}.`);
    if (story.target !== figure) return `his target is ${story.target?.id}`;
    await story.wait(4000);
    // If the player already stood on that cell, his being there proves nothing, so this case is
    // left out.
    if (format(story.cell) === format(goal) && format(from) !== format(goal))
      return 'he walks to the ground behind it';
    // A mage or taoist attacks a monster that he has clicked twice.
    const fights = story.job !== JobEnum.Warrior && figure.kind === AnimaType.Monster;
    // One of the two in a safe area is enough to excuse a missing attack.
    const isInSafeArea = isSafe(figure) || isSafe(story.cell);
    return fights && !isInSafeArea && attacksIn(story.since(now)).length === 0
      ? 'he doesn’t attack'
      : undefined;
  },

  async 'the player attacks a target only once if the attack mode protects it'(story) {
    await walkAway(story);
    await story.wait(3000);
    const { server } = story;
    // The owner isn't on the map, so `canClickMonster` doesn't find him and lets the monster be
    // clicked.
    const figure = story.dice.chance(0.5)
      ? server.add(AnimaType.Player, story.findCell())
      : server.add(AnimaType.Monster, story.findCell(), { ownerId: AWAY });
    await story.wait(500);
    if (!story.isOn(story.bodyOf(figure), figure.id)) return;
    story.tell(`He double-clicks on ${figure.id} at ${format(figure)}, and fights.`);
    await story.input.click(story.bodyOf(figure), 2);
    await story.wait(story.dice.between(300, 1500));
    const { now } = story;
    await runOne(story, { attacksWithShift: fights.attacksWithShift, pressesAttack: fights.pressesAttack });
    await story.wait(8000);
    const hits = attacksIn(story.since(now)).filter(({ target }) => target === figure.id);
    // The count begins after the double click and its pause. Two attacks on the figure are
    // accepted, and the third breaks the rule.
    return hits.length > 2 ? describeRequests(hits) : undefined;
  },

  async 'a support skill starts no attack'(story) {
    const goal = await walkAway(story);
    await story.wait(story.dice.between(500, 5000));
    const { now } = story;
    usesSupportSkill(story);
    await story.wait(6000);
    // The skill is cast while the player may still be walking. It must cause no attack, and the
    // walk must still end at the goal.
    if (attacksIn(story.since(now)).length > 0) return describeRequests(story.since(now));
    return hasReached(story, goal) ? undefined : `he is at ${format(story.cell)}`;
  },

  async 'a player who has nothing to do stays where he is'(story) {
    await walkAway(story);
    await story.wait(5000);
    // The player has had five seconds to finish his walk. `now` is noted before the disturbances,
    // so even a single step as a reaction to one of them counts.
    const { now } = story;
    await runSome(story, { ...disturbances, ...relocations }, 4);
    await story.wait(2000);
    return story.since(now).length > 0 ? describeRequests(story.since(now)) : undefined;
  },

  async 'a teleport ends a fight that the player has started himself'(story) {
    await walkAway(story);
    await story.wait(2000);
    await runSome(story, fights, 3);
    isTeleported(story);
    // Requests that were on their way at the teleport have 700 ms to arrive. The disturbances come
    // after `now`, because none of them may revive the fight.
    await story.wait(700);
    const { now } = story;
    await runSome(story, { ...disturbances, usesSupportSkill }, 3);
    await story.wait(4000);
    return story.since(now).length > 0 ? describeRequests(story.since(now)) : undefined;
  },

  async 'an automatic fight continues after every interruption'(story) {
    await walkAway(story);
    await story.wait(3000);
    if (isSafe(story.cell)) return;
    for (let left = 5; left > 0; left--) addMonster(story);
    events.togglesAutoFight(story);
    await story.wait(500);
    await runSome(
      story,
      { ...disturbances, isTeleported, usesSupportSkill, tapsKey, looksAtSomebody, losesTarget },
      4,
    );
    // The automatic fight gets four seconds to recover from the last interruption; only the five
    // seconds after that are judged.
    await story.wait(4000);
    const { now } = story;
    await story.wait(5000);
    // Without a living monster within ten cells there is nothing to attack, and silence is no
    // fault.
    const isLeft = story.server.living.some(
      (figure) => figure.kind === AnimaType.Monster && ZelMapUtil.getDistance(figure, story.cell) < 10,
    );
    return isLeft && attacksIn(story.since(now)).length === 0
      ? describeRequests(story.since(now))
      : undefined;
  },

  async 'an automatic fight doesn’t resume when the player has started something else after his death'(
    story,
  ) {
    await walkAway(story);
    await story.wait(1500);
    if (isSafe(story.cell)) return;
    addMonster(story);
    events.togglesAutoFight(story);
    await story.wait(story.dice.between(100, 2000));
    await events.dies(story, true);
    await story.wait(story.dice.between(150, 800));
    const { now, lines } = story;
    const { length } = lines;
    await runOne(story, {
      ...fights,
      steers: events.steers,
      clicksGround: (running) => events.clicksGround(running),
    });
    await story.wait(200);
    // The rule applies only if the player has really begun something: the story has a new line,
    // and the server has received a request. Otherwise the fight is free to resume.
    const hasBegun = lines.length > length && story.since(now).length > 0;
    await story.wait(2000);
    return hasBegun && lead.isRunning ? 'the automatic fight resumes' : undefined;
  },

  async 'on a slow line, an automatic fight waits for the cooldowns that the server hasn’t sent yet'(story) {
    await walkAway(story);
    await story.wait(3000);
    if (isSafe(story.cell)) return;
    for (let left = 5; left > 0; left--) addMonster(story);
    story.server.lag = [500, 900];
    // Early casts from the first events don't count, so only the entries added after this length
    // are looked at.
    const { length } = story.server.earlyCasts;
    // The event is a toggle: it would switch off a fight that the first events have left running.
    if (!lead.isRunning) events.togglesAutoFight(story);
    await story.wait(12_000);
    // On such a line, the figure runs on the spot until the answer to its step arrives.
    story.ranOnTheSpot = false;
    const early = story.server.earlyCasts.slice(length);
    return early.length > 0 ? `he casts ${early} too early` : undefined;
  },

  async 'the main task continues whatever has happened, unless the player has left it for something else'(
    story,
  ) {
    const endFights = letFightsStart();
    const tasks = new MainTasks(story);
    // The client needs a moment until it knows the first task.
    await story.wait(500);
    await runSome(
      story,
      { ...actions, ...disturbances, ...relocations, ...diversionsFrom(tasks), ...diversionsFrom(tasks) },
      8,
    );
    // A player who has left his main task goes on with the next one.
    if (tasks.isLeft) tasks.finish();
    const hasGoneOn = await doesTasks(story, tasks);
    // The id is read before `end`, so that the message names the task at which the player got
    // stuck.
    const { id } = tasks;
    tasks.end();
    endFights();
    // This mock outlives the story, so it is made to answer true for the stories that follow.
    vi.mocked(ownItems.hasFreeCell).mockReturnValue(true);
    return hasGoneOn ? undefined : `he does nothing for his main task ${id}`;
  },

  async 'the main task doesn’t lead the player away from a place that he has chosen on the map'(story) {
    const tasks = new MainTasks(story);
    await story.wait(500);
    await runSome(story, { ...actions, ...disturbances, ...relocations }, 4);
    const goal = story.findCell(10);
    // Some players are on their way already, and click the same place again when the next task begins.
    if (story.dice.chance(0.5)) events.walksByMap(story, story.server.scene, goal);
    tasks.finish();
    await story.wait(story.dice.between(400, 2500));
    const { finished } = tasks;
    events.walksByMap(story, story.server.scene, goal);
    // Waits at most 50 times 200 ms, ten seconds in all, and stops on arrival, so that `now` is
    // close to the moment when he reaches the place.
    for (let left = 50; left > 0 && format(story.cell) !== format(goal); left--) await story.wait(200);
    const { now, cell } = story;
    await story.wait(7000);
    const hasNextTask = finished !== tasks.finished;
    tasks.end();
    const requests = story.since(now + 300);
    // If he hasn't arrived, or another task has been finished meanwhile, the story says nothing
    // about this rule.
    if (format(cell) !== format(goal) || hasNextTask) return;
    return requests.length > 0 ? describeRequests(requests) : undefined;
  },

  async 'the end of a task ends the fight for it'(story) {
    await walkAway(story);
    await story.wait(2000);
    events.fightsForTask(story);
    await story.wait(story.dice.between(1500, 6000));
    // The fight may have ended or changed its kind while the story waited. Then there is no fight
    // for a task that could end.
    if (lead.type !== OnHookType.TASK) return;
    story.tell('The task is done.');
    Observer.ins().notify(TaskEvent.MAIN_TASK_CHANGE);
    const { now } = story;
    await story.wait(5000);
    // An attack sent within 400 ms of the notice is tolerated. Steps don't count at all, since the
    // next task may lead the player elsewhere.
    const requests = story.since(now + 400);
    return attacksIn(requests).length > 0 ? describeRequests(requests) : undefined;
  },
};

beforeAll(() => begin(buildTables()));
afterAll(() => void vi.restoreAllMocks());

const names = Object.keys(rules);
/**
 * Both ends belong to the range: `1-260` gives 260 seeds. For a single seed `last` equals `first`,
 * which gives one.
 */
const seeds = Array.from({ length: last - first + 1 }, (_, i) => first + i);

/** Plays a whole story. Returns what was wrong: a broken rule, an error, or a figure that runs without moving. */
async function play(story: Story, rule: Rule): Promise<string | undefined> {
  // The clock catches all errors and logs them.
  const errors = vi.spyOn(console, 'error');
  await playEvents(story);
  const fault = await rule(story);
  const { ranOnTheSpot } = story;
  await story.close();
  // Only logged values that are errors count, and the first one is reported. They are read after
  // the story has closed, so errors while closing are included, and before the spy is removed.
  const [thrown] = errors.mock.calls.flat().filter((logged) => logged instanceof Error);
  errors.mockRestore();
  // A broken rule goes before an error, and an error before running on the spot, so a story
  // reports one fault at most.
  return fault ?? thrown?.stack ?? (ranOnTheSpot ? 'he has run without moving' : undefined);
}

it.each(names)('%s', { timeout: 1000 * seeds.length }, async (name) => {
  const broken: string[] = [];
  // The remainder picks the rule: with 19 rules, seed 123 leaves 9 and plays the tenth. If a
  // single seed is given, the other tests have no stories and pass.
  for (const seed of seeds.filter((number) => names[number % names.length] === name)) {
    const story = new Story(seed);
    const fault = await play(story, rules[name]);
    if (fault) broken.push([`SEED=${seed}`, ...story.lines, `But ${fault}.`].join('\n  '));
  }
  // The message counts all broken stories but prints only the first eight, each with its seed and
  // its lines, so that it can be played again.
  const message = `${broken.length} stories break this rule:\n${broken.slice(0, 8).join('\n')}\n`;
  expect(broken.length, message).toBe(0);
});
