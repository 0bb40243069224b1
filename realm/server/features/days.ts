import { DAY_DATA } from '../../../src/model/day/dayData';
import { Commands } from '../../../src/net/Commands';
import { writeFields } from '../../../src/net/fields';
import type { Client } from '../base/Client';
import { serverAge, unixTime } from '../base/clock';
import type { Feature } from '../world/Game';

/** Tells players what they have done today, when they come and when a day begins. */
export const days: Feature = {
  start(game) {
    const told = new WeakSet<Client>();
    const tell = (client: Client): void => {
      const { role } = client;
      if (!role) return;
      told.add(client);
      const day: Record<string, unknown> = { serverTime: unixTime(), achievements: '{}', liveness: 'null' };
      for (const [field, share] of Object.entries(game.dayData)) day[field] = share(role);
      client.send(Commands.C1308, (bytes) => writeFields(bytes, DAY_DATA, day));
    };
    game.when('enterMap', (client) => {
      if (!told.has(client)) tell(client);
    });
    game.when('newDay', (client) => {
      if (told.has(client)) tell(client);
    });
    game.answerSigned(59, 1, () => `${serverAge()}`);
  },
};
