import { Commands } from '../../../../src/net/Commands';
import { CITY, PALACE } from '../../../content/features/siege';
import { arrivals, TOWN } from '../../../content/tables/world';
import type { Client } from '../../base/Client';
import type { Role } from '../../base/records';
import { say } from '../../base/say';
import type { Feature, Game } from '../../world/Game';
import { addRanking } from '../rankings';
import { CitySiege, isInSiege, sendToTown } from './CitySiege';
import { RedBags } from './RedBags';

const SIEGE_RANKING = 14;
/** Type and sub-type of the signed request to leave the siege. */
const LEAVE = { type: 147, sub: 2 };

function tellScore(client: Client): void {
  const { score, taken, isOpen } = client.role?.siege ?? { score: 0, taken: 0, isOpen: 0 };
  client.send(Commands.C1307, (bytes) => bytes.writeUint32(score).writeUint32(taken).writeUint32(isOpen));
}

/** A player who was saved on a map of the siege enters the game in the town. */
function moveToTown(role: Role): void {
  if (isInSiege(role)) Object.assign(role, { sceneid: TOWN, ...arrivals[TOWN] });
}

/** Only members of a guild may go to the siege. Tells other players so. */
function mayEnter(client: Client): boolean {
  if (client.role?.guild) return true;
  say(client, '未加入公会无法参与攻城战活动');
  return false;
}

/** Players who die in the siege revive at the entrance of the city, so that they can go on. */
function addMapRules({ world }: Game): void {
  for (const scene of [CITY, PALACE]) {
    world.entryRules.set(scene, mayEnter);
    world.refuges.set(scene, CITY);
  }
}

function addEvents(game: Game, siege: CitySiege): void {
  game.every(2000, () => siege.update());
  game.when('enterMap', (client) => siege.onEnterMap(client));
  game.when('logout', (client) => siege.onLogout(client));
  game.when('beforeLogin', moveToTown);
  game.when('hurt', (target, damage, attackerId) => siege.onHurt(target, damage, attackerId));
}

/** Every hour, guilds fight for the city. */
export const siege: Feature = {
  fields: () => ({ siege: { score: 0, taken: 0, isOpen: 0 } }),

  start(game) {
    const citySiege: CitySiege = new CitySiege(game, () => redBags.refill());
    const redBags = new RedBags(game, () => citySiege.holder.id);
    addMapRules(game);
    addEvents(game, citySiege);
    addRanking(game, SIEGE_RANKING, () => citySiege.listRanking());
    game.on(Commands.C1307, tellScore);
    game.on(Commands.C1928, (client) => citySiege.tellInfo(client));
    game.on(Commands.C1930, (client, payload) => citySiege.claimReward(client, payload.readUint32()));
    game.on(Commands.C1931, ({ role }) => {
      if (role) role.siege.isOpen = 1;
    });
    game.answerSigned(LEAVE.type, LEAVE.sub, (client, role) => {
      if (isInSiege(role)) sendToTown(game, client);
    });
  },
};
