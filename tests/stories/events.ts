import { EnumPlayerAction, JobEnum } from '../../src/core/enums';
import { AnimaType } from '../../src/core/kinds';
import { Stage } from '../../src/engine';
import { Pointer } from '../../src/engine/Pointer';
import { MainTaskManager } from '../../src/features/task/MainTaskManager';
import type { Cell } from '../../src/grid/AStar';
import { ZelAstar } from '../../src/grid/ZelAstar';
import { ActMyseflManager } from '../../src/play/actions/ActMyseflManager';
import { ItemPickUpManager } from '../../src/play/auto/ItemPickUpManager';
import { OnHookManager } from '../../src/play/auto/OnHookManager';
import { attackTarget } from '../../src/play/battle/attackRules';
import { NewSkillManager } from '../../src/play/skill/NewSkillManager';
import { TargetSelectManager } from '../../src/play/target/TargetSelectManager';
import { BaseSceneManager } from '../../src/world/BaseSceneManager';
import { SceneService } from '../../src/world/SceneService';
import { holdControl, KEYS, turnJoystick } from './controls';
import { MainTasks } from './MainTasks';
import { format, type Story } from './Story';
import { type Figure, ME, MEADOW, MIDDLE, WOOD } from './TestServer';

/** Something that happens in a story. It adds a line to the story's text. */
type StoryEvent = (story: Story) => Promise<unknown> | unknown;
export type StoryEvents = Record<string, StoryEvent>;

/** Code of the Shift key. */
const SHIFT = 16;
/** Skills against others, by job. */
const ATTACK_SKILLS: Record<number, readonly number[]> = {
  [JobEnum.Warrior]: [101, 111, 121, 131, 161],
  [JobEnum.Master]: [201, 211, 221, 261],
  [JobEnum.Taoist]: [301, 311],
};
/** Skills that heal, shield or summon, by job. */
const SUPPORT_SKILLS: Record<number, readonly number[]> = {
  [JobEnum.Warrior]: [191],
  [JobEnum.Master]: [231],
  [JobEnum.Taoist]: [321, 331, 351],
};

const clickVerb = (times: number) => (times === 2 ? 'double-clicks' : 'clicks');

/** Whether a cell is in the safe area, where players are revived. */
export const isSafe = ({ x, y }: Readonly<Cell>): boolean => ZelAstar.isSafePoint(x, y);

/** Returns a living figure that the player can click; null if there is none. */
function pickFigure(story: Story): Figure | null {
  const seen = story.server.living.filter((figure) => story.isOn(story.bodyOf(figure), figure.id));
  return seen.length > 0 ? story.dice.pick(seen) : null;
}

/** Runs one of the events. */
export async function runOne(story: Story, events: StoryEvents): Promise<void> {
  await events[story.dice.pick(Object.keys(events))](story);
}

/** Runs up to `most` of the events, with pauses between them. */
export async function runSome(story: Story, events: StoryEvents, most: number): Promise<void> {
  const { dice } = story;
  for (let left = dice.between(0, most); left > 0; left--) {
    await runOne(story, events);
    await story.wait(dice.between(20, 1000));
  }
}

/** Ways to start an attack. The player attacks his present target if he can click it. */
export const fights = {
  async attacksWithShift(story: Story) {
    const { input, target } = story;
    const figure = target && story.isOn(story.bodyOf(target), target.id) ? target : pickFigure(story);
    if (!figure) return;
    story.tell(`He clicks with Shift on ${figure.id} at ${format(figure)}.`);
    input.hold(SHIFT);
    await input.click(story.bodyOf(figure));
    input.lift(SHIFT);
  },

  pressesAttack(story: Story) {
    const targets = TargetSelectManager.ins();
    if (!targets.getLockObj()) targets.autoChangeTarget(true);
    const target = targets.getLockObj();
    if (!target) return;
    story.tell(`He presses the attack button; his target is ${target.id}.`);
    OnHookManager.ins().stop();
    attackTarget(target);
  },

  usesSkill(story: Story) {
    const skills = ATTACK_SKILLS[story.job];
    const ready = skills.filter((skill) => NewSkillManager.ins().canUse(skill));
    const skill = story.dice.pick(ready.length > 0 ? ready : skills);
    NewSkillManager.ins().useSkill(skill, 1);
    story.tell(`He presses skill ${skill}; his target is ${story.target?.id}.`);
  },
};

/** The player casts a skill that heals, shields or summons. */
export function usesSupportSkill(story: Story): void {
  // If the target is a player, the skill would heal him.
  if (story.target?.kind === AnimaType.Player) return;
  const skill = story.dice.pick(SUPPORT_SKILLS[story.job]);
  story.tell(`He presses skill ${skill}, which is for himself.`);
  NewSkillManager.ins().useSkill(skill, 1);
}

/** The player uses the button for automatic fights. If he turns the fight on, he stays here until his next task. */
export function togglesAutoFight(story: Story): void {
  const hunt = OnHookManager.ins();
  story.tell(hunt.isRunning ? 'He ends his automatic fight.' : 'He begins to fight automatically.');
  if (hunt.isRunning) {
    hunt.stop();
    return;
  }
  hunt.start();
  MainTaskManager.ins().autoDoMainTask(false);
  if (MainTasks.current) MainTasks.current.isLeft = true;
}

export function fightsForTask(story: Story): void {
  const { x, y } = story.findCell();
  story.tell(`He goes to fight for a task at ${x}/${y}.`);
  ActMyseflManager.ins().executeAction(EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT, story.server.scene, x, y);
}

export function pressesPickUp(story: Story): void {
  story.tell('He presses the pick-up button.');
  ItemPickUpManager.ins().startAutoPick();
}

/** The player clicks a place on the small map, or on the map of another area. */
export function walksByMap(story: Story, scene: number, { x, y }: Readonly<Cell>): void {
  story.tell(
    `He goes to ${x}/${y} ${scene === story.server.scene ? 'by the small map' : 'on the other map'}.`,
  );
  ActMyseflManager.ins().executeAction(EnumPlayerAction.TEXTLINK_TRACE_SCENE, scene, x, y);
}

export async function clicksGround(story: Story, times = story.dice.between(1, 2)): Promise<Cell> {
  const { cell } = story;
  const goal = await story.input.click(story.spotOf(story.findGround()), times);
  story.tell(`He ${clickVerb(times)} on ${format(goal)}, from ${format(cell)}.`);
  return goal;
}

export async function steers(story: Story): Promise<void> {
  await holdControl(story);
  await story.wait(story.dice.between(30, 1500));
  story.releaseAll();
}

/** The player turns the joystick in changing directions. */
async function turnsAbout(story: Story): Promise<void> {
  story.tell('He holds the joystick.');
  await story.input.push(60, 0);
  await turnJoystick(story, story.dice.between(50, 1500));
  story.releaseAll();
}

export async function tapsKey(story: Story): Promise<void> {
  const { name, take } = story.dice.pick(KEYS);
  story.tell(`He taps ${name}.`);
  take(story.input);
  await story.wait(story.dice.between(30, 400));
  story.input.releaseAll();
}

/** The player taps a button of the interface with another finger, while he holds something else. */
export async function usesButton(story: Story): Promise<void> {
  story.tell('He taps on a button with another finger.');
  await story.input.tapBeside();
}

/** The player taps the ground with another finger. */
export async function touchesGround(story: Story): Promise<void> {
  const at = story.findCell();
  const spot = story.spotOf(at);
  // Only a tap on the map itself is meant here.
  if (Pointer.nodeAt(...spot) !== Stage.root) return;
  story.tell(`He taps at ${format(at)} with another finger.`);
  await story.input.tapBeside(spot);
}

/** Another player appears, and the own player clicks him. */
export async function looksAtSomebody(story: Story): Promise<void> {
  const figure = story.server.add(AnimaType.Player, story.findCell());
  await story.wait(400);
  if (!story.isOn(story.bodyOf(figure), figure.id)) return;
  await story.input.click(story.bodyOf(figure));
  story.tell(`He looks at ${figure.id} at ${format(figure)}.`);
}

/** Things that the player does. */
export const actions: StoryEvents = {
  ...fights,
  usesSupportSkill,
  togglesAutoFight,
  fightsForTask,
  pressesPickUp,
  steers,
  turnsAbout,
  clicksGround: (story) => clicksGround(story),

  async clicksSomebody(story) {
    const figure = pickFigure(story);
    if (!figure) return;
    const times = story.dice.between(1, 2);
    story.tell(`He ${clickVerb(times)} on ${figure.id} at ${format(figure)}.`);
    await story.input.click(story.bodyOf(figure), times);
  },
};

/** Things that happen to the player without moving him elsewhere. */
export const disturbances: StoryEvents = {
  isParalysed(story) {
    const ms = story.dice.between(300, 1500);
    story.tell(`He is paralysed for ${ms} ms.`);
    story.server.paralyse(ms);
  },

  isHurt(story) {
    story.tell('He loses most of his health; his companion heals him.');
    story.server.hurt(ME, Math.max(story.server.me.hp - 3000, 0));
  },

  seesDrop(story) {
    const at = story.findCell();
    story.tell(`A drop appears at ${format(at)}.`);
    story.server.drop(at);
  },

  waitsForAnswers(story) {
    story.tell('From now on answers take longer.');
    story.server.lag = [100, story.dice.between(150, 300)];
  },
};

/** Another player kills the target. */
export function losesTarget(story: Story): void {
  const { target, server } = story;
  if (target?.kind !== AnimaType.Monster) return;
  story.tell(`Another player kills ${target.id}.`);
  server.hurt(target.id, target.hp);
}

export function isTeleported(story: Story): void {
  const { dice, server } = story;
  let at: Cell;
  do at = { x: dice.between(50, 80), y: dice.between(50, 80) };
  while (!server.isFree(at));
  story.tell(`He is teleported to ${format(at)}.`);
  server.teleport(at);
}

export async function changesMap(story: Story): Promise<void> {
  story.tell('He comes to another map.');
  story.server.enter(story.dice.pick([MEADOW, WOOD]), MIDDLE);
  await story.wait(800);
}

export async function dies(story: Story, isHere = story.dice.chance(0.5)): Promise<void> {
  story.tell('He dies.');
  story.server.hurt(ME, story.server.me.hp);
  await story.wait(story.dice.between(300, 3000));
  story.tell(`He is revived ${isHere ? 'where he has died' : 'elsewhere'}.`);
  SceneService.ins().sendRevive(isHere ? 1 : 0);
  while (BaseSceneManager.myPlayer.isDead()) await story.wait(50);
}

/** Things that move the player to another place. */
export const relocations: StoryEvents = {
  isTeleported,
  changesMap,
  async dies(story) {
    await dies(story);
    await story.wait(1200);
  },
};
