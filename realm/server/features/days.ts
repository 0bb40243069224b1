import { DAY_DATA } from '../../../src/model/day/dayData';
import { Commands } from '../../../src/net/Commands';
import { writeFields } from '../../../src/net/fields';
import type { Client } from '../base/Client';
import { serverAge, unixTime } from '../base/clock';
import type { Feature, Game } from '../world/Game';

/** Sends what the player has done today. Features fill the fields through `game.dayData`. */
function tellDay(game: Game, client: Client): void {
  const { role } = client;
  if (!role) return;
  const day: Record<string, unknown> = { serverTime: unixTime(), achievements: '{}', liveness: 'null' };
  for (const [field, getValue] of Object.entries(game.dayData)) day[field] = getValue(role);
  client.send(Commands.C1308, (bytes) => writeFields(bytes, DAY_DATA, day));
}

/** Tells players about their day: once on their first map, and again when a new day begins. */
export const days: Feature = {
  start(game) {
    /** The players who have been told about their day since their login. */
    const informed = new WeakSet<Client>();
    game.when('enterMap', (client) => {
      if (!client.role || informed.has(client)) return;
      informed.add(client);
      tellDay(game, client);
    });
    game.when('newDay', (client) => {
      if (informed.has(client)) tellDay(game, client);
    });
    game.answerSigned(59, 1, () => `${serverAge()}`);
  },
};
