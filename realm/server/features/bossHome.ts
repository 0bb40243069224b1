import { Commands } from '../../../src/net/Commands';
import { HOME, HOME_ENTRIES, HOME_KILLS, HOME_TURN, homeBosses } from '../../content/features/bosses';
import type { Client } from '../base/Client';
import { monster } from '../base/things';
import { isBoss } from '../world/Combat';
import type { Visit } from '../world/Copies';
import type { Feature } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** Bosses killed and visits to their home today. */
    bossKills: number;
    homeVisits: number;
  }
}

const Refusal = { none: 0, times: 1, turn: 2, kills: 3 } as const;
const REACH = 1;
const JUST_AFTER_MS = 100;

/** Where bosses live together: whoever has killed enough of them today may go there. */
export const bossHome: Feature = {
  daily: () => ({ bossKills: 0, homeVisits: 0 }),

  start(game) {
    const livingIn = (visit: Visit) => {
      const entries = visit.monsters.map(({ entry }) => entry);
      return homeBosses.filter(({ creature }) => entries.includes(creature.entry));
    };
    const tellBosses = (client: Client, visit: Visit): void => {
      const living = livingIn(visit);
      client.send(Commands.C2136, (bytes) => bytes.writeInt32(living.length));
      client.sendJson(
        Commands.C2137,
        living.map(({ id }) => id),
      );
    };
    const home = game.copy({
      scene: HOME,
      lasts: 900,
      onOpen(visit) {
        for (const { creature, x, y } of homeBosses)
          visit.add(monster(creature, HOME, { x, y, reach: REACH }));
      },
    });
    game.dayData.killNum = ({ bossKills }) => bossKills;
    game.dayData.entryTimes = ({ homeVisits }) => HOME_ENTRIES - homeVisits;
    game.on(Commands.C2135, (client) => {
      const { bossKills = 0, homeVisits = 0 } = client.role ?? {};
      client.sendJson(Commands.C2135, {
        ...{ daily_kills: bossKills, remain_times: HOME_ENTRIES - homeVisits },
        ...{ total_times: HOME_KILLS, metempsychosis_limit: HOME_TURN },
      });
    });
    game.answer(Commands.C2133, (client, role) => {
      if (role.turn.level < HOME_TURN) return Refusal.turn;
      if (role.bossKills < HOME_KILLS) return Refusal.kills;
      if (role.homeVisits >= HOME_ENTRIES) return Refusal.times;
      if (!home.visitOf(client) && home.enter(client)) role.homeVisits++;
      return Refusal.none;
    });
    game.answer(Commands.C2134, (client) => (home.leave(client) ? 0 : 1));
    game.when('enterMap', (client) => {
      const visit = home.visitOf(client);
      if (visit) tellBosses(client, visit);
    });
    game.when('kill', (client, killed) => {
      if (client.role && isBoss(killed)) client.role.bossKills++;
      const visit = home.visitOf(client);
      if (visit) game.world.after(JUST_AFTER_MS, () => tellBosses(client, visit));
    });
    game.gmCommand(
      'bosskills_[N]',
      'counts so many killed bosses more today',
      ({ role }, count = HOME_KILLS) => {
        role.bossKills += count;
      },
    );
  },
};
