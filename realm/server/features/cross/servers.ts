import { SERVER } from '../../../../src/features/activity/cross/records';
import { Commands } from '../../../../src/net/Commands';
import { writeFields } from '../../../../src/net/fields';
import type { GameByteArray } from '../../../../src/net/GameByteArray';
import { servers as connectedServers } from '../../../content/features/cross';
import type { Client } from '../../base/Client';
import { readMessage } from '../../base/chatLine';
import { unixTime } from '../../base/clock';
import type { Feature, Game } from '../../world/Game';

const OWN_SERVER = 1;
/** Id of the first computer player on the other servers. */
const FIRST_SPEAKER = 900_101;
/** What the computer players on the other servers say, in turn. */
const LINES = [
  { name: '沧浪客', text: '洪荒秘境三缺一，速来' },
  { name: '红袖', text: '妖神快到了，谁家人多' },
  { name: '北冥', text: '昨晚拍到一件神装，值了' },
  { name: '十三郎', text: '二区的朋友，兽王让一让' },
];
const LINE_EVERY_MS = 20_000;

/** A player or computer player who writes to all servers. */
interface Speaker {
  server: number;
  id: number;
  name: string;
}

/** Shows a message in the chat of all players. */
function sendChat(game: Game, { server, id, name }: Speaker, text: string): void {
  game.tellAll(Commands.C1767, (bytes) => {
    for (const value of [server, id, 0, 0]) bytes.writeUint32(value);
    bytes.writeUTFString(`s${server}·${name}`).writeUTFString(text);
  });
}

/** Lets one of the computer players on the other servers say his line. */
function sendNextLine(game: Game): void {
  const i = Math.floor(unixTime() / (LINE_EVERY_MS / 1000)) % LINES.length;
  const { name, text } = LINES[i];
  sendChat(game, { server: connectedServers[1 + (i % 2)], id: FIRST_SPEAKER + i, name }, text);
}

/** Sends the connected servers with their groups, after the login. */
function tellGroups(client: Client): void {
  client.send(Commands.C1417, (bytes) => {
    bytes.writeUint32(connectedServers.length);
    for (const id of connectedServers) writeFields(bytes, SERVER, { serverid: id, campid: id, groupid: 1 });
  });
}

function tellServers(client: Client): void {
  client.send(Commands.C1418, (bytes) => {
    bytes.writeInt32(connectedServers.length);
    for (const id of connectedServers) bytes.writeInt32(id);
  });
}

/** The servers that are connected with this one, and the chat between them. */
export const servers: Feature = {
  record: () => ({ serverId: OWN_SERVER }),

  start(game) {
    game.when('login', tellGroups);
    game.on(Commands.C1418, tellServers);
    game.on(Commands.C1767, ({ role }, payload: GameByteArray) => {
      if (role) sendChat(game, { server: OWN_SERVER, id: role.id, name: role.name }, readMessage(payload));
    });
    game.every(LINE_EVERY_MS, () => sendNextLine(game));
  },
};
