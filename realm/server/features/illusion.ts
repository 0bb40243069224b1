import { Commands } from '../../../src/net/Commands';
import { REALM_SECONDS, realms } from '../../content/features/copies';
import { creatures } from '../../content/tables/creatures';
import { arrivals } from '../../content/tables/world';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import { monster } from '../base/things';
import type { Feature } from '../world/Game';

const [NO_SUCH, TOO_YOUNG, NO_KEY] = [1, 2, 3];
const HERD = 18;

/** Maps that open for ten minutes to whoever spends a key. */
export const illusion: Feature = {
  start(game) {
    const tellEnd = (client: Client, time: number) =>
      client.send(Commands.C2722, (bytes) => bytes.writeInt32(time));
    const copies = realms.map(({ scene, monsters: [herd, lord] }) =>
      game.copy({
        scene,
        lasts: REALM_SECONDS,
        onOpen(visit) {
          const home = { ...arrivals[scene], reach: 14 };
          for (const { entry, ...creature } of creatures) {
            const count = entry === herd ? HERD : entry === lord ? 1 : 0;
            for (let i = 0; i < count; i++)
              visit.add(monster({ entry, ...creature }, scene, home), { respawns: true });
          }
        },
        onLeave(client, _visit, how) {
          if (how !== 'timeUp') tellEnd(client, unixTime());
        },
      }),
    );
    game.answer(Commands.C2720, (client, role, payload) => {
      const key = payload.readInt32();
      const i = realms.findIndex((one) => one.key === key);
      if (i < 0) return NO_SUCH;
      if (role.level < realms[i].level) return TOO_YOUNG;
      if (copies[i].visitOf(client)) return 0;
      if (role.hp <= 0 || !pay(client, [[key, 1]])) return NO_KEY;
      const visit = copies[i].enter(client);
      if (visit) tellEnd(client, visit.endsAt);
      return 0;
    });
    game.on(Commands.C2721, (client) => {
      for (const copy of copies) copy.leave(client);
    });
  },
};
