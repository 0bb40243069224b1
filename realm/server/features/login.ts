import { Commands } from '../../../src/net/Commands';
import { settings } from '../../../src/net/settings';
import { openedAt, unixTime } from '../base/clock';
import { beginDay, LONGEST_NAME, MOST_ROLES, maxHpOf, recordOf } from '../base/roles';
import type { Feature } from '../world/Game';
import { isNameTaken } from './absent';

const FIRST = ['云', '风', '青', '寒', '星', '龙', '雪', '铁', '苍', '烈'];
const MIDDLE = ['山', '影', '锋', '川', '月', '岚', '霜', '炎', '渊', '林'];
const LAST = { 1: ['侠', '战', '武', '豪', '刚'], 2: ['儿', '瑶', '兰', '雪', '衣'] };

/** The road from the login server into the game. */
export const login: Feature = {
  start(game) {
    const { roles } = game;
    game.on(Commands.C1200, (client, payload) => {
      client.account = payload.readUTFString().trim();
      const good = client.account !== '' && payload.readUTFString() === settings.lgPsw;
      client.send(Commands.C1200, (bytes) => bytes.writeByte(good ? 0 : 1));
    });
    game.on(Commands.C1201, (client) => {
      client.send(Commands.C1201, (bytes) =>
        bytes.writeByte(0).writeUTFString(client.address).writeUint32(unixTime()),
      );
    });
    game.on(Commands.C1300, (client, payload) => {
      client.account = payload.readUTFString();
      game.kickOthers(client);
      client.send(Commands.C1300, (bytes) =>
        bytes.writeByte(0).writeUint32(openedAt()).writeUint32(0).writeUint32(unixTime()),
      );
    });
    game.on(Commands.C1301, (client) => {
      const own = roles.of(client.account);
      client.send(Commands.C1301, (bytes) => {
        bytes.writeUint16(own.length);
        for (const role of own) bytes.writeUint32(role.id);
      });
    });
    game.on(Commands.C1305, (client, payload) => {
      const sex = payload.readUint8() === 2 ? 2 : 1;
      const pick = (list: string[]) => list[Math.floor(Math.random() * list.length)];
      let name = '';
      do name = pick(FIRST) + pick(MIDDLE) + pick(LAST[sex]);
      while (isNameTaken(game, name) && Math.random() > 0.01);
      client.send(Commands.C1305, (bytes) => bytes.writeUTFString(name));
    });
    game.on(Commands.C1302, (client, payload) => {
      const [job, sex, name] = [payload.readUint8(), payload.readUint8(), payload.readUTFString().trim()];
      const refusals: [isRefused: boolean, code: number][] = [
        [name.length > LONGEST_NAME, 1],
        [isNameTaken(game, name), 2],
        [name === '', 4],
        [roles.of(client.account).length >= MOST_ROLES, 3],
        [![1, 2, 3].includes(job), 6],
        [![1, 2].includes(sex), 7],
      ];
      const code = refusals.find(([isRefused]) => isRefused)?.[1] ?? 0;
      client.send(Commands.C1302, (bytes) => {
        bytes.writeByte(code);
        if (code === 0) bytes.writeUint32(roles.create(client.account, name, job, sex).id);
      });
    });
    game.on(Commands.C1303, (client, payload) => {
      const id = payload.readUint32();
      client.role = roles.of(client.account).find((role) => role.id === id) ?? null;
      if (client.role) {
        beginDay(client.role);
        game.world.events.emit('beforeLogin', client.role);
        // Nobody comes back dead.
        if (client.role.hp <= 0) client.role.hp = maxHpOf(client.role);
      }
      client.send(Commands.C1303, (bytes) => bytes.writeByte(client.role ? 0 : 1));
    });
    game.on(Commands.C1306, (client, payload) => {
      const sent = payload.readUint32();
      client.send(Commands.C1306, (bytes) => bytes.writeUint32(sent).writeUint32(unixTime()).writeUint32(0));
    });
    game.on(Commands.C1400, (client) => {
      if (!client.role) return;
      client.sendJson(Commands.C1400, recordOf(client.role));
      game.world.events.emit('login', client);
      if (game.gm) client.sendSigned(87, 1, '1');
    });
  },
};
