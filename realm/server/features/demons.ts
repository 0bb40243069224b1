import { Commands } from '../../../src/net/Commands';
import { ALONE, GATHERING, demons as kinds, TOGETHER } from '../../content/features/copies';
import { creatures } from '../../content/tables/creatures';
import { arrivals } from '../../content/tables/world';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import { monster } from '../base/things';
import type { Copy, Visit } from '../world/Copies';
import type { Feature } from '../world/Game';

const MOST = 20;
/** A copy closes so many seconds after the last call, but never while a called one still stands. */
const PATIENCE = 300;
const SOON = 30;
/** They come up around whoever calls them. */
const REACH = 5;

/** Copies to which players call the demons that they want to fight. */
export const demons: Feature = {
  start(game) {
    const called = new Map<Visit, number>();
    const tell = (visit: Visit): void => {
      for (const guest of visit.guests)
        guest.send(Commands.C2382, (bytes) =>
          bytes.writeInt32(visit.endsAt).writeInt32(called.get(visit) ?? 0),
        );
    };
    const open = (scene: number): Copy =>
      game.copy({
        ...{ scene, lasts: PATIENCE, home: { scene: GATHERING, ...arrivals[GATHERING] } },
        onLeave(_client, visit) {
          if (visit.guests.size === 0) called.delete(visit);
        },
      });
    const [alone, together] = [open(ALONE), open(TOGETHER)];
    const isGathered = ({ role }: Client) => role?.sceneid === GATHERING;

    game.every(1000, () => {
      for (const visit of called.keys()) {
        if (visit.endsAt - unixTime() > SOON || visit.monsters.length === 0) continue;
        visit.endsAt = unixTime() + PATIENCE;
        tell(visit);
      }
    });

    game.on(Commands.C2381, (client) => {
      const visit = isGathered(client) ? alone.enter(client) : undefined;
      if (visit) tell(visit);
    });
    // The captain takes along who has gathered with him.
    game.when('teamDepart', (captain, others, mates) => {
      const visit = isGathered(captain) ? together.enter(captain) : undefined;
      if (!visit) return;
      for (const other of others) if (isGathered(other)) together.enter(other, visit);
      for (const mate of mates) visit.bring(mate);
      tell(visit);
    });
    game.on(Commands.C2380, (client, payload) => {
      const visit = alone.visitOf(client) ?? together.visitOf(client);
      const [token, count] = [payload.readInt32(), payload.readInt32()];
      const kind = kinds.find((one) => one.token === token);
      const creature = creatures.find(({ entry }) => entry === kind?.monster);
      const before = visit ? (called.get(visit) ?? 0) : MOST;
      if (!visit || !creature || count < 1 || before + count > MOST || !pay(client, [[token, count]])) return;
      const { x, y } = client.role ?? arrivals[visit.plan.scene];
      for (let i = 0; i < count; i++) visit.add(monster(creature, visit.plan.scene, { x, y, reach: REACH }));
      called.set(visit, before + count);
      visit.endsAt = unixTime() + PATIENCE;
      tell(visit);
    });
  },
};
