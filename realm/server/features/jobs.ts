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
import type { Feature, Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';
import { firstSkills } from './skills';
import { hasDoneTrials } from './tasks';

declare module '../base/records' {
  interface Role {
    /** The second job: the one whose tasks the player does, and the one that he has. */
    merging: { chosen: number; second: number };
  }
}

const PAGE = 12_101;
const IMAGES = 3;

const isOther = ({ job }: Role, wanted: number) => wanted >= 1 && wanted <= 3 && wanted !== job;

const tellChosen = (client: Client, { merging }: Role) =>
  client.send(Commands.C2811, (bytes) => bytes.writeInt32(merging.chosen));

/** Changes the job for a card; what was learned is forgotten, and some pages come back. */
function transfer(game: Game, client: Client, role: Role, job: number): boolean {
  const { merging } = role;
  if (job === merging.second) say(client, '这是您的第二职业，无法转职');
  if (!isOther(role, job) || job === merging.second || !pay(client, [[JOB_CARD, 1]])) return false;
  // Whose trials have begun for that job goes on with them for the one that he leaves.
  if (merging.chosen === job) {
    merging.chosen = role.job;
    tellChosen(client, role);
  }
  const back = role.skills.reduce((sum, skill) => sum + pagesFor(skill), 0);
  role.job = job;
  Object.assign(role, firstSkills(role));
  if (back > 0) giveOrPost(game, client, [[PAGE, back]], '返还的武学残卷');
  client.tellWholeRole();
  game.world.tellLooks(client);
  return true;
}

/** Makes a second job of the chosen one, when its tasks are done. */
function merge(game: Game, client: Client, role: Role, job: number): number {
  const { merging } = role;
  const isReady = merging.chosen === job && merging.second === 0 && hasDoneTrials(role);
  if (!isReady || !giveOrSay(client, mergeAward(job))) return 0;
  merging.second = job;
  game.world.events.emit('secondJob', client);
  client.tellWholeRole();
  game.world.tellLooks(client);
  return job;
}

/** Another job for a card, and a second one beside the own. */
export const jobs: Feature = {
  fields: () => ({ merging: { chosen: 0, second: 0 } }),
  looks: ({ merging }) => ({ job_blend: merging.second }),
  record: ({ merging }) => ({ job_blend: merging.second }),

  start(game) {
    game.on(Commands.C2581, (client, payload) => {
      const isDone = client.role ? transfer(game, client, client.role, payload.readInt32()) : false;
      client.send(Commands.C2581, (bytes) => bytes.writeUint8(isDone ? 1 : 0));
    });

    game.when('login', (client) => {
      if (client.role?.merging.chosen) tellChosen(client, client.role);
    });
    game.on(
      Commands.C2811,
      (client, payload) => {
        const { role } = client;
        const job = payload.readInt32();
        if (!role || role.merging.chosen || role.turn.level < MERGE_TURN || !isOther(role, job)) return;
        role.merging.chosen = job;
        role.tasks.job = 0;
        game.world.events.emit('deed', client, 'merge');
      },
      (client) => client.role && tellChosen(client, client.role),
    );
    game.on(Commands.C2731, (client, payload) => {
      const job = client.role ? merge(game, client, client.role, payload.readInt32()) : 0;
      client.send(Commands.C2731, (bytes) => bytes.writeUint8(job));
    });

    const image = creatures.find(({ entry }) => entry === IMAGE);
    const mirrors = game.copy({
      scene: MIRRORS,
      onOpen(visit) {
        for (let i = 0; image && i < IMAGES; i++)
          visit.add(monster(image, MIRRORS, { x: 21 + i * 4, y: 32, reach: 3 }));
      },
    });
    /** What keeps a player from the mirrors. */
    const missing = ({ turn, merging, tasks }: Role): string | undefined => {
      if (turn.level < MERGE_TURN) return `转生${MERGE_TURN}次之后，方可入镜`;
      if (!merging.chosen) return '请先在职业融合中选定要融合的职业';
      if (tasks.job >= jobTasks.length) return '三道试炼均已完成';
      return tasks.job < jobTasks.length - 1 ? `请先完成${jobTasks[tasks.job].name}` : undefined;
    };
    game.when('talkChoice', (client, npc, choice) => {
      if (npc !== GUIDE || choice !== ENTER || !client.role) return;
      const refusal = missing(client.role);
      if (refusal) say(client, refusal);
      else mirrors.enter(client);
    });
    game.when('kill', (client, { entry }) => {
      if (entry === IMAGE) game.world.events.emit('deed', client, 'mirror');
    });
    game.gmCommand('trial_[N]', 'goes to the Nth task for a second job', ({ client, role }, place = 3) => {
      role.merging.chosen ||= (role.job % 3) + 1;
      role.tasks.job = place - 1;
      tellChosen(client, role);
      game.world.events.emit('deed', client, 'merge');
    });
  },
};
