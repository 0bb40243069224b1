import { Commands } from '../../../src/net/Commands';
import { MOST_ENERGY, TRIAL, TRIAL_TICKET, trials } from '../../content/features/copies';
import { creatures } from '../../content/tables/creatures';
import type { Amount } from '../../content/tables/rows';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { monster } from '../base/things';
import { experienceOf } from '../world/Combat';
import type { Visit } from '../world/Copies';
import type { Feature } from '../world/Game';
import { giveOrPost } from './giveOrPost';

declare module '../base/records' {
  interface Role {
    /** Seconds that may still be spent on the trial ground today, and how often it may be entered. */
    energy: number;
    trialsLeft: number;
    trialsBought: number;
  }
}

const ENERGY = 1200;
/** What a ticket gives besides another entry. */
const MORE_ENERGY = 600;
const WAVE = 12;
/** One reward for so many kills. */
const REWARD_EVERY = 6;
const MIDDLE = { x: 25, y: 32, reach: 10 };
const [BEGUN, REFUSED] = [0, 1];

const trialOf = ({ level }: Role) =>
  trials.findLast(({ level: [lowest, highest] }) => lowest <= level && level <= highest);

/** The trial ground: wave after wave comes for as long as the player's energy lasts. */
export const experience: Feature = {
  daily: () => ({ energy: ENERGY, trialsLeft: 5, trialsBought: 0 }),

  start(game) {
    game.dayData.enterNum = ({ trialsLeft }) => trialsLeft;
    game.dayData.buyNum = ({ trialsBought }) => trialsBought;
    const tellCounts = (client: Client, { trialsBought, trialsLeft }: Role) =>
      client.send(Commands.C2221, (bytes) => bytes.writeInt32(trialsBought).writeInt32(trialsLeft));
    /** On the ground it is what is left until the end. */
    const energyOf = (client: Client, { energy }: Role) => {
      const visit = ground.visitOf(client);
      return visit ? Math.max(visit.endsAt - unixTime(), 0) : energy;
    };
    const tellEnergy = (client: Client, role: Role) =>
      client.send(Commands.C2226, (bytes) => bytes.writeInt32(energyOf(client, role)));
    const setEnergy = (client: Client, role: Role, seconds: number) => {
      role.energy = seconds;
      const visit = ground.visitOf(client);
      if (visit) visit.endsAt = unixTime() + seconds;
      tellEnergy(client, role);
    };
    const tellLeft = (client: Client, visit: Visit) =>
      client.send(Commands.C2224, (bytes) => bytes.writeInt32(visit.monsters.length));
    const kindOf = (role: Role) => creatures.find(({ entry }) => entry === trialOf(role)?.monster);

    const sendWave = (visit: Visit, role: Role) => {
      const kind = kindOf(role);
      for (let i = 0; kind && i < WAVE; i++) visit.add(monster(kind, TRIAL, MIDDLE));
    };
    /** What was won goes into the bag, and the client hears of it before it is home. */
    const settle = (client: Client, role: Role, visit: Visit): void => {
      role.energy = Math.max(visit.endsAt - unixTime(), 0);
      const times = Math.floor(visit.kills / REWARD_EVERY);
      const won = (times > 0 ? (trialOf(role)?.rewards ?? []) : []).map(
        ([id, count]): Amount => [id, count * times],
      );
      giveOrPost(game, client, won);
      client.sendJson(Commands.C2228, { item: won });
      const kind = kindOf(role);
      const gained = kind ? visit.kills * experienceOf(kind, kind.level) : 0;
      client.send(Commands.C2227, (bytes) =>
        bytes
          .writeUTFString(`${gained}`)
          .writeInt32(visit.kills)
          .writeInt32(visit.seconds)
          .writeInt32(role.energy),
      );
    };

    const ground = game.copy({
      scene: TRIAL,
      onKill(client, visit) {
        if (client.role && visit.monsters.length === 0) sendWave(visit, client.role);
        tellLeft(client, visit);
      },
      onLeave: (client, visit) => client.role && settle(client, client.role, visit),
    });
    game.on(Commands.C2221, (client) => client.role && tellCounts(client, client.role));
    game.on(Commands.C2226, (client) => client.role && tellEnergy(client, client.role));
    game.on(Commands.C2222, (client, payload) => {
      const { role } = client;
      if (!role) return;
      const trial = payload.readInt32();
      const mayEnter =
        trials.some(({ id }) => id === trial) &&
        role.trialsLeft > 0 &&
        role.energy > 0 &&
        !ground.visitOf(client);
      const visit = mayEnter ? ground.enter(client) : undefined;
      client.send(Commands.C2220, (bytes) => bytes.writeUint8(visit ? BEGUN : REFUSED));
      if (!visit) return;
      role.trialsLeft--;
      visit.endsAt = visit.began + role.energy;
      sendWave(visit, role);
      tellLeft(client, visit);
    });
    game.when('newDay', (client) => client.role && setEnergy(client, client.role, client.role.energy));
    game.on(Commands.C2227, (client) => ground.leave(client));
    game.onItemUse(TRIAL_TICKET, (client, role, _params, count) => {
      role.trialsLeft += count;
      role.trialsBought += count;
      setEnergy(client, role, Math.min(energyOf(client, role) + count * MORE_ENERGY, MOST_ENERGY));
      tellCounts(client, role);
      return true;
    });
    game.gmCommand(
      'energy_[N]',
      'gives energy and entries for the trial ground',
      ({ client, role }, seconds = ENERGY) => {
        role.trialsLeft += 2;
        setEnergy(client, role, energyOf(client, role) + seconds);
      },
    );
  },
};
