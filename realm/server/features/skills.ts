import { Commands } from '../../../src/net/Commands';
import { booksOf, skills as known, passiveGain, skillOf } from '../../content/tables/skills';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import type { Feature } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** Learned skills by the id of their level. */
    skills: number[];
    /** What lies on the quick keys. */
    keys: { button: number; action: number; type: number }[];
  }
}

const LEVELS = 3;
const BAR = [0, 1, 2, 3, 4];
/** Kinds of what lies on a key. */
const [IS_ITEM, IS_SKILL] = [1, 2];

/** The first level of a skill. */
const firstOf = (id: number) => id - ((id - 1) % 10);
const levelOf = (id: number) => id - firstOf(id) + 1;

/** How often somebody has learned or raised a skill; the first is his from the beginning. */
export const learned = ({ skills }: Role): number => skills.reduce((sum, id) => sum + levelOf(id), -1);

function tellSkills(client: Client): void {
  const list = client.role?.skills.map((id) => ({ id, intensify: 0, level: levelOf(id) }));
  client.sendJson(Commands.C1410, { list });
}

function setKey(client: Client, button: number, action: number, type: number): void {
  const { role } = client;
  if (!role) return;
  role.keys = role.keys.filter((key) => key.button !== button);
  if (type > 0) role.keys.push({ button, action, type });
  client.send(Commands.C1411, (bytes) => bytes.writeUint8(button).writeUint32(action).writeUint8(type));
}

/** Puts a skill on the first free slot of the skill bar, if there is one; passive skills need none. */
function putOnBar(client: Client, skill: number): void {
  if (skillOf(skill)?.subType === 0) return;
  const keys = client.role?.keys ?? [];
  const free = BAR.find((slot) => !keys.some(({ button }) => button === slot));
  const isThere = keys.some(({ action, type }) => type === IS_SKILL && firstOf(action) === firstOf(skill));
  if (free !== undefined && !isThere) setKey(client, free, skill, IS_SKILL);
}

/** What somebody of a job begins with. */
export const firstSkills = ({ job }: Role): Pick<Role, 'skills' | 'keys'> => ({
  skills: [job * 100 + 1],
  keys: [
    { button: 0, action: job * 100 + 1, type: IS_SKILL },
    { button: 8, action: 1010056, type: IS_ITEM },
    { button: 9, action: 10038, type: IS_ITEM },
    { button: 10, action: 1010055, type: IS_ITEM },
  ],
});

/** Learned skills and quick keys. */
export const skills: Feature = {
  fields: firstSkills,
  bonus: (role, column) => passiveGain(role.skills, column),

  start(game) {
    game.gmCommand('skills', 'teaches all skills of the job and the companions', ({ client, role }) => {
      const mastered = new Set(role.skills.map(firstOf));
      const taught = known.filter(({ id, job }) => [role.job * 10, 0].includes(job) && !mastered.has(id));
      role.skills = [...role.skills, ...taught.map(({ id }) => id)];
      tellSkills(client);
      for (const id of role.skills) putOnBar(client, id);
    });
    game.on(Commands.C1412, (client) => {
      if (!client.role) return;
      client.sendJson(Commands.C1412, client.role.keys);
      // Nothing asks for the skills themselves; the bar waits for the keys that come after them.
      tellSkills(client);
      client.sendJson(Commands.C1412, client.role.keys);
    });
    game.on(Commands.C1411, (client, payload) => {
      setKey(client, payload.readUint8(), payload.readUint32(), payload.readUint8());
    });
    game.on(Commands.C1415, (client, payload) => {
      const id = payload.readUint32();
      const { role } = client;
      const first = firstOf(id);
      const level = levelOf(id);
      const mayLearn =
        role !== null &&
        [role.job, role.merging?.second].includes(Math.floor(id / 100)) &&
        level <= LEVELS &&
        (level === 1 || role.skills.includes(id - 1)) &&
        pay(client, booksOf(id));
      if (role && mayLearn) {
        role.skills = role.skills.filter((known) => known < first || known >= first + LEVELS).concat(id);
      }
      client.send(Commands.C1415, (bytes) =>
        bytes
          .writeUint8(mayLearn ? 0 : 1)
          .writeUint32(id)
          .writeUint32(level)
          .writeUint32(0)
          .writeUint32(0),
      );
      if (!mayLearn) return;
      // The client hides what lies on the bar unlearned until it has shown the news.
      if (level === 1) putOnBar(client, id);
      client.send(Commands.C1413, (bytes) => bytes.writeUint32(id).writeUint8(level));
      // With the whole list the keys and plans take the new id.
      tellSkills(client);
      if (skillOf(id)?.subType === 0) client.tellWholeRole();
      game.world.events.emit('deed', client, 'learn');
    });
  },
};
