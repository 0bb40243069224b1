/*
 * Plays the random steps of a test story: what the player does by hand or by button, what disturbs
 * him, and what carries him elsewhere. A step takes the tale, draws its choices from the tale's
 * dice, and acts through the tale's hands, the realm or the game's managers. Many steps return
 * without a word when there is nothing to act on. The tables doings, troubles and journeys group
 * steps for doOne and doSome to draw from, while others, such as losesPrey, stay outside and are
 * exported to be run by name. Steps that let time pass must be awaited, or the next one begins
 * while a key or the joystick is still held.
 */
import { EnumPlayerAction, JobEnum } from '../../src/core/enums';
import { AnimaType } from '../../src/core/kinds';
import { Stage } from '../../src/engine';
import { Pointer } from '../../src/engine/Pointer';
import type { Cell } from '../../src/grid/AStar';
import { ZelAstar } from '../../src/grid/ZelAstar';
import { ActMyseflManager } from '../../src/play/actions/ActMyseflManager';
import { ItemPickUpManager } from '../../src/play/auto/ItemPickUpManager';
import { OnHookManager } from '../../src/play/auto/OnHookManager';
import { BattleManager } from '../../src/play/battle/BattleManager';
import { NewSkillManager } from '../../src/play/skill/NewSkillManager';
import { TargetSelectManager } from '../../src/play/target/TargetSelectManager';
import { BaseSceneManager } from '../../src/world/BaseSceneManager';
import { lead } from '../../src/world/lead';
import { SceneService } from '../../src/world/SceneService';
import { KEYS, takeHold, turnThumb } from './grips';
import { ME, MEADOW, MIDDLE, type Other, WOOD } from './Realm';
import { say, type Tale } from './Tale';

/** Something that happens in a story, and tells itself. */
type Deed = (tale: Tale) => Promise<unknown> | unknown;
/**
 * doOne draws from the keys in their insertion order, so adding or moving an entry can change
 * which deed the same roll leads to.
 */
type Deeds = Record<string, Deed>;

/**
 * Key code of Shift.
 */
const SHIFT = 16;
/**
 * Skills against others, by job. usesSkill filters the row without a check, so a job that occurs
 * in a story needs one.
 */
const AT_OTHERS: Record<number, readonly number[]> = {
  [JobEnum.Warrior]: [101, 111, 121, 131, 161],
  [JobEnum.Master]: [201, 211, 221, 261],
  [JobEnum.Taoist]: [301, 311],
};
/**
 * Skills that need no enemy, by job; helpsHimself draws from the row.
 */
const FOR_ONESELF: Record<number, readonly number[]> = {
  [JobEnum.Warrior]: [191],
  [JobEnum.Master]: [231],
  [JobEnum.Taoist]: [321, 331, 351],
};

const twice = (times: number) => (times === 2 ? 'double-clicks' : 'clicks');

/** Where people come to life nobody fights. */
export const isSafe = ({ x, y }: Readonly<Cell>): boolean => ZelAstar.isSafePoint(x, y);

/** Somebody whom the player can click. */
function pickOther(tale: Tale): Other | null {
  // The click will go to the waist, so a figure counts only if that spot, tested with its own id,
  // is accepted.
  const seen = tale.realm.living.filter((one) => tale.isOn(tale.waistOf(one), one.id));
  return seen.length > 0 ? tale.dice.pick(seen) : null;
}

export async function doOne(tale: Tale, deeds: Deeds): Promise<void> {
  await deeds[tale.dice.pick(Object.keys(deeds))](tale);
}

/**
 * Runs between none and `most` deeds. If `most` is 3 and the dice give 2, two deeds run, with a
 * pause after each, the last included. A deed that finds nothing to do still counts.
 */
export async function doSome(tale: Tale, deeds: Deeds, most: number): Promise<void> {
  const { dice } = tale;
  for (let left = dice.between(0, most); left > 0; left--) {
    await doOne(tale, deeds);
    await tale.wait(dice.between(20, 1000));
  }
}

/** Ways to begin a fight by hand, with the target if the player has one that he can reach. */
export const fights = {
  async strikes(tale: Tale) {
    const { hands, target } = tale;
    const one = target && tale.isOn(tale.waistOf(target), target.id) ? target : pickOther(tale);
    if (!one) return;
    tale.tell(`He clicks with Shift on ${one.id} at ${say(one)}.`);
    // Shift must stay down until the awaited click is over, and be lifted afterwards so that later
    // clicks are plain ones.
    hands.hold(SHIFT);
    await hands.click(tale.waistOf(one));
    hands.lift(SHIFT);
  },

  pressesAttack(tale: Tale) {
    const targets = TargetSelectManager.ins();
    // A target that is already locked is kept. The lock is read again below because the search may
    // find nobody.
    if (!targets.getLockObj()) targets.autoChangeTarget(true);
    const target = targets.getLockObj();
    if (!target) return;
    tale.tell(`He presses the attack button; his target is ${target.id}.`);
    OnHookManager.ins().stop();
    BattleManager.ins().attackTarget(target);
  },

  usesSkill(tale: Tale) {
    const skills = AT_OTHERS[tale.job];
    const ready = skills.filter((skill) => NewSkillManager.ins().canUse(skill));
    // If no skill is ready, he presses one all the same. A Taoist who can use only 311 gets 311;
    // if he can use neither, the dice choose between 301 and 311.
    const skill = tale.dice.pick(ready.length > 0 ? ready : skills);
    NewSkillManager.ins().useSkill(skill, 1);
    // Told after the skill is used, so the line names the target he has then, or undefined if he
    // has none.
    tale.tell(`He presses skill ${skill}; his target is ${tale.target?.id}.`);
  },
};

/** A shield, healing, or a beast. */
export function helpsHimself(tale: Tale): void {
  // Whoever has a friend for his target would heal that one.
  if (tale.target?.kind === AnimaType.Player) return;
  const skill = tale.dice.pick(FOR_ONESELF[tale.job]);
  tale.tell(`He presses skill ${skill}, which is for himself.`);
  NewSkillManager.ins().useSkill(skill, 1);
}

export function hunts(tale: Tale): void {
  const hunt = OnHookManager.ins();
  // Told before the switch, since isRunning would give the opposite answer afterwards.
  tale.tell(hunt.isRunning ? 'He ends his automatic fight.' : 'He begins to fight automatically.');
  if (hunt.isRunning) hunt.stop();
  else hunt.start();
}

export function huntsForTask(tale: Tale): void {
  const { x, y } = tale.findCell();
  tale.tell(`He goes to fight for a task at ${x}/${y}.`);
  ActMyseflManager.ins().executeAction(EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT, tale.realm.scene, x, y);
}

export function gathers(tale: Tale): void {
  tale.tell('He presses the pick-up button.');
  ItemPickUpManager.ins().startAutoPick();
}

/** He chooses a place on the small map, or on that of another scene. */
export function walksByMap(tale: Tale, scene: number, { x, y }: Readonly<Cell>): void {
  tale.tell(`He goes to ${x}/${y} ${scene === tale.realm.scene ? 'by the small map' : 'on the other map'}.`);
  lead.stop.run();
  ActMyseflManager.ins().executeAction(EnumPlayerAction.TEXTLINK_TRACE_SCENE, scene, x, y);
}

export async function clicksGround(tale: Tale, times = tale.dice.between(1, 2)): Promise<Cell> {
  // Read before the click is awaited, so that the line names the cell from which he set out.
  const { cell } = tale;
  const goal = await tale.hands.click(tale.spotOf(tale.findGround()), times);
  tale.tell(`He ${twice(times)} on ${say(goal)}, from ${say(cell)}.`);
  return goal;
}

export async function steers(tale: Tale): Promise<void> {
  await takeHold(tale);
  await tale.wait(tale.dice.between(30, 1500));
  tale.letGo();
}

/** The joystick leads him now here, now there. */
async function turnsAbout(tale: Tale): Promise<void> {
  tale.tell('He holds the joystick.');
  // The thumb has to be on the joystick before turnThumb can move it.
  await tale.hands.push(60, 0);
  await turnThumb(tale, tale.dice.between(50, 1500));
  tale.letGo();
}

export async function tapsKey(tale: Tale): Promise<void> {
  // `take` is called apart from its control, so the entries of KEYS must not use `this` in it.
  const { name, take } = tale.dice.pick(KEYS);
  tale.tell(`He taps ${name}.`);
  take(tale.hands);
  await tale.wait(tale.dice.between(30, 400));
  tale.hands.letGo();
}

/** With another finger he uses what lies over the map, while he holds something else. */
export async function usesButton(tale: Tale): Promise<void> {
  tale.tell('He taps on a button with another finger.');
  await tale.hands.tapBeside();
}

/** The same finger strays onto the ground. */
export async function touchesGround(tale: Tale): Promise<void> {
  const at = tale.findCell();
  const spot = tale.spotOf(at);
  // The one that holds the map stays where it is.
  if (Pointer.nodeAt(...spot) !== Stage.root) return;
  tale.tell(`He taps at ${say(at)} with another finger.`);
  await tale.hands.tapBeside(spot);
}

/** Somebody comes along, and he wants to know who that is. */
export async function looksAtSomebody(tale: Tale): Promise<void> {
  const one = tale.realm.add(AnimaType.Player, tale.findCell());
  // Gives the newcomer time to show up on the screen. He stays in the realm even if he can't be
  // clicked.
  await tale.wait(400);
  if (!tale.isOn(tale.waistOf(one), one.id)) return;
  await tale.hands.click(tale.waistOf(one));
  tale.tell(`He looks at ${one.id} at ${say(one)}.`);
}

/** What the player does. */
export const doings: Deeds = {
  ...fights,
  ...{
    helpsHimself,
    hunts,
    huntsForTask,
    gathers,
    steers,
    turnsAbout,
    clicksGround: (tale) => clicksGround(tale),
  },

  async clicksSomebody(tale) {
    const one = pickOther(tale);
    if (!one) return;
    const times = tale.dice.between(1, 2);
    tale.tell(`He ${twice(times)} on ${one.id} at ${say(one)}.`);
    await tale.hands.click(tale.waistOf(one), times);
  },
};

/** What befalls him and leads him nowhere. */
export const troubles: Deeds = {
  isHeldFast(tale) {
    const ms = tale.dice.between(300, 1500);
    tale.tell(`He is held fast for ${ms} ms.`);
    tale.realm.bind(ms);
  },

  isHurt(tale) {
    tale.tell('He loses most of his health; his companion heals him.');
    // Leaves him 3000 health: of 10000 he loses 7000. With 3000 or less the loss is 0, so this
    // deed never kills him.
    tale.realm.hurt(ME, Math.max(tale.realm.me.hp - 3000, 0));
  },

  seesDrop(tale) {
    const at = tale.findCell();
    tale.tell(`Something falls at ${say(at)}.`);
    tale.realm.drop(at);
  },

  waitsForAnswers(tale) {
    tale.tell('From now on answers take longer.');
    // Nothing here sets the lag back, so it also holds for the deeds that follow.
    tale.realm.lag = [100, tale.dice.between(150, 300)];
  },
};

/** Somebody else is faster. */
export function losesPrey(tale: Tale): void {
  const { target, realm } = tale;
  // This also covers having no target at all.
  if (target?.kind !== AnimaType.Monster) return;
  tale.tell(`${target.id} falls to somebody else.`);
  realm.hurt(target.id, target.hp);
}

export function isCarriedOff(tale: Tale): void {
  const { dice, realm } = tale;
  let at: Cell;
  // Draws again until the cell is free, so the square from 50 to 80 must contain a free one.
  do at = { x: dice.between(50, 80), y: dice.between(50, 80) };
  while (!realm.isFree(at));
  tale.tell(`A scroll carries him to ${say(at)}.`);
  realm.scatter(at);
}

export async function changesMap(tale: Tale): Promise<void> {
  tale.tell('He comes to another map.');
  // The dice may choose the map he is on, which he then enters anew at its middle.
  tale.realm.enter(tale.dice.pick([MEADOW, WOOD]), MIDDLE);
  await tale.wait(800);
}

/**
 * Takes all his health, lets him lie for a while, and then asks for his revival, with 1 for the
 * same place and 0 for elsewhere.
 */
export async function falls(tale: Tale, isHere = tale.dice.chance(0.5)): Promise<void> {
  tale.tell('He falls.');
  tale.realm.hurt(ME, tale.realm.me.hp);
  await tale.wait(tale.dice.between(300, 3000));
  tale.tell(`He comes to life ${isHere ? 'where he lies' : 'elsewhere'}.`);
  SceneService.ins().sendRevive(isHere ? 1 : 0);
  // The request doesn't revive him at once. Without this loop, the next deed could begin while he
  // is still dead.
  while (BaseSceneManager.myPlayer.isDead()) await tale.wait(50);
}

/** What takes him elsewhere. */
export const journeys: Deeds = {
  isCarriedOff,
  changesMap,
  async falls(tale) {
    // This calls the exported function, not the method itself, because a method's name isn't in
    // scope in its own body.
    await falls(tale);
    await tale.wait(1200);
  },
};
