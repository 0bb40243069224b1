import { Commands } from '../../../src/net/Commands';
import {
  ENTER,
  GUIDE,
  IMAGE,
  JOB_CARD,
  MERGE_TURN,
  MIRRORS,
  mergeAward,
  pagesFor,
} from '../../content/features/jobs';
import { creatures } from '../../content/tables/creatures';
import { jobTasks } from '../../content/tables/tasks';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { say } from '../base/say';
import { monster } from '../base/things';
import type { Visit } from '../world/Copies';
import type { Feature, Game, GameMaster } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';
import { firstSkills, learnSkillForBoth, tellLearned } from './skills';
import { hasDoneTrials } from './tasks';

declare module '../base/records' {
  interface Role {
    /** The second profession: the one for which the player does the tasks, and the one that he has. 0 for none. */
    merging: { chosen: number; second: number };
  }
}

/** The item with which players learn skills. */
const SKILL_PAGE = 12_101;
/** Number of monsters in the dungeon of the last task. */
const IMAGES = 3;
/** Place of the last task for a second profession in `jobTasks`. */
const LAST_TASK = jobTasks.length - 1;

/** Lets players change their profession, and get a second one. */
export const jobs: Feature = {
  fields: () => ({ merging: { chosen: 0, second: 0 } }),
  looks: ({ merging }) => ({ job_blend: merging.second }),
  record: ({ merging }) => ({ job_blend: merging.second }),

  start(game) {
    addChangeOfProfession(game);
    addSecondProfession(game);
    addMirrorDungeon(game);
  },
};

/** Whether a number is a profession that differs from the player's first one. */
const isOtherJob = ({ job: own }: Role, job: number) => job >= 1 && job <= 3 && job !== own;

/** Shows a player's changed profession to himself and to everybody near. */
function tellProfession(game: Game, client: Client): void {
  client.tellWholeRole();
  game.world.tellLooks(client);
}

// Changing the player's profession

function addChangeOfProfession(game: Game): void {
  game.on(Commands.C2581, (client, payload) => {
    const isDone = client.role ? changeJob(game, client, client.role, payload.readInt32()) : false;
    client.send(Commands.C2581, (bytes) => bytes.writeUint8(isDone ? 1 : 0));
  });
}

/**
 * Changes a player's profession for a card. He forgets his skills, and gets back some of the skill pages that they
 * have cost.
 */
function changeJob(game: Game, client: Client, role: Role, job: number): boolean {
  const { merging } = role;
  if (job === merging.second) {
    say(client, '这是您的第二职业，无法转职');
    return false;
  }
  if (!isOtherJob(role, job) || !pay(client, [[JOB_CARD, 1]])) return false;
  // If the player was about to get the new profession as his second one, he goes on with the old one instead.
  if (merging.chosen === job) {
    merging.chosen = role.job;
    tellChosen(client, role);
  }
  const pages = role.skills.reduce((sum, skill) => sum + pagesFor(skill), 0);
  role.job = job;
  Object.assign(role, firstSkills(role));
  if (pages > 0) giveOrPost(game, client, [[SKILL_PAGE, pages]], '返还的武学残卷');
  tellProfession(game, client);
  return true;
}

// Getting a second profession

function addSecondProfession(game: Game): void {
  game.when('login', (client) => {
    if (!client.role) return;
    if (client.role.merging.chosen) tellChosen(client, client.role);
    // Players may have got their second profession before it gave a skill.
    learnSkillForBoth(client.role);
  });
  game.answer(Commands.C2811, (client, role, payload) => {
    chooseSecondJob(game, client, role, payload.readInt32());
    tellChosen(client, role);
    return undefined;
  });
  game.on(Commands.C2731, (client, payload) => {
    const job = client.role ? addSecondJob(game, client, client.role, payload.readInt32()) : 0;
    client.send(Commands.C2731, (bytes) => bytes.writeUint8(job));
  });
  game.gmCommand('trial_[N]', 'goes to the Nth task for a second job', goToTask);
}

/** Tells the client for which second profession the player does the tasks. */
function tellChosen(client: Client, { merging }: Role): void {
  client.send(Commands.C2811, (bytes) => bytes.writeInt32(merging.chosen));
}

/** Begins the tasks for a second profession. Does nothing if the player has already chosen one. */
function chooseSecondJob(game: Game, client: Client, role: Role, job: number): void {
  if (role.merging.chosen || role.turn.level < MERGE_TURN || !isOtherJob(role, job)) return;
  role.merging.chosen = job;
  role.tasks.job = 0;
  game.world.events.emit('deed', client, 'merge');
}

/** Gives a player the second profession whose tasks he has done. Returns its number, or 0 if he can't have it yet. */
function addSecondJob(game: Game, client: Client, role: Role, job: number): number {
  const { merging } = role;
  const isReady = merging.chosen === job && merging.second === 0 && hasDoneTrials(role);
  if (!isReady || !giveOrSay(client, mergeAward(job))) return 0;
  merging.second = job;
  game.world.events.emit('secondJob', client);
  tellProfession(game, client);
  const skill = learnSkillForBoth(role);
  if (skill) tellLearned(game, client, skill);
  return job;
}

function goToTask({ client, role, game }: GameMaster, number = 3): void {
  role.merging.chosen ||= (role.job % 3) + 1;
  role.tasks.job = number - 1;
  tellChosen(client, role);
  game.world.events.emit('deed', client, 'merge');
}

// The dungeon of the last task for a second profession

function addMirrorDungeon(game: Game): void {
  const mirrors = game.copy({ scene: MIRRORS, onOpen: addImages });
  game.when('talkChoice', (client, npc, choice) => {
    if (npc !== GUIDE || choice !== ENTER || !client.role) return;
    const refusal = findRefusal(client.role);
    if (refusal) say(client, refusal);
    else mirrors.enter(client);
  });
  game.when('kill', (client, { entry }) => {
    if (entry === IMAGE) game.world.events.emit('deed', client, 'mirror');
  });
}

function addImages(visit: Visit): void {
  const image = creatures.find(({ entry }) => entry === IMAGE);
  if (!image) return;
  for (let i = 0; i < IMAGES; i++) visit.add(monster(image, MIRRORS, { x: 21 + i * 4, y: 32, reach: 3 }));
}

/** The text that tells a player why he can't enter the dungeon; `undefined` if he can. */
function findRefusal({ turn, merging, tasks }: Role): string | undefined {
  if (turn.level < MERGE_TURN) return `转生${MERGE_TURN}次之后，方可入镜`;
  if (!merging.chosen) return '请先在职业融合中选定要融合的职业';
  if (tasks.job > LAST_TASK) return '三道试炼均已完成';
  return tasks.job < LAST_TASK ? `请先完成${jobTasks[tasks.job].name}` : undefined;
}
