import { SERVER } from '../../../../src/features/activity/cross/records';
import { Commands } from '../../../../src/net/Commands';
import { writeFields } from '../../../../src/net/fields';
import { servers as together } from '../../../content/features/cross';
import { unixTime } from '../../base/clock';
import type { Feature } from '../../world/Game';

const [OWN, SPEAKER] = [1, 900_101];
/** What is heard from the other servers. */
const WORDS = [
  '洪荒秘境三缺一，速来',
  '妖神快到了，谁家人多',
  '昨晚拍到一件神装，值了',
  '二区的朋友，兽王让一让',
];
const EVERY_MS = 20_000;

/** The servers that play together with this one, and what is said between them. */
export const servers: Feature = {
  record: () => ({ serverId: OWN }),

  start(game) {
    const say = (serverId: number, id: number, name: string, text: string) =>
      game.tellAll(Commands.C1767, (bytes) => {
        for (const value of [serverId, id, 0, 0]) bytes.writeUint32(value);
        bytes.writeUTFString(`s${serverId}·${name}`).writeUTFString(text);
      });
    game.when('login', (client) =>
      client.send(Commands.C1417, (bytes) => {
        bytes.writeUint32(together.length);
        for (const serverid of together)
          writeFields(bytes, SERVER, { serverid, campid: serverid, groupid: 1 });
      }),
    );
    game.on(Commands.C1418, (client) =>
      client.send(Commands.C1418, (bytes) => {
        bytes.writeInt32(together.length);
        for (const id of together) bytes.writeInt32(id);
      }),
    );
    game.on(Commands.C1767, (client, payload) => {
      if (client.role) say(OWN, client.role.id, client.role.name, payload.readUTFString());
    });
    game.every(EVERY_MS, () => {
      const i = Math.floor(unixTime() / (EVERY_MS / 1000)) % WORDS.length;
      say(together[1 + (i % 2)], SPEAKER + i, ['沧浪客', '红袖', '北冥', '十三郎'][i], WORDS[i]);
    });
  },
};
