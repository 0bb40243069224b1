import { Commands } from '../../../src/net/Commands';
import { HOME, HOME_ENTRIES, HOME_KILLS, HOME_TURN, homeBosses } from '../../content/features/bosses';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { monster } from '../base/things';
import { isBoss } from '../world/Combat';
import type { Copy, Visit } from '../world/Copies';
import type { Feature, Game } from '../world/Game';
import { whenKillCounts } from './whenKillCounts';

declare module '../base/records' {
  interface Role {
    /** Number of bosses that the player has killed today. */
    bossKills: number;
    /** How often the player has entered the home of the bosses today. */
    homeVisits: number;
  }
}

/** Answers to a request to enter. */
const Entry = { done: 0, noVisitsLeft: 1, reincarnationTooLow: 2, tooFewKills: 3 } as const;
/** Seconds for which a copy of the dungeon stays open. */
const LASTS = 900;
/** The bosses stay within this many cells of their places. */
const BOSS_CELLS = 1;
/** Time from a kill until the players get the new list of living bosses. */
const AFTER_KILL_MS = 100;

/** Adds all bosses to a new copy of the dungeon. */
function addBosses(visit: Visit): void {
  for (const { creature, x, y } of homeBosses)
    visit.add(monster(creature, HOME, { x, y, reach: BOSS_CELLS }));
}

/** Sends the number of living bosses, and their ids. */
function tellLivingBosses(client: Client, visit: Visit): void {
  const entries = visit.monsters.map(({ entry }) => entry);
  const living = homeBosses.filter(({ creature }) => entries.includes(creature.entry));
  client.send(Commands.C2136, (bytes) => bytes.writeInt32(living.length));
  client.sendJson(
    Commands.C2137,
    living.map(({ id }) => id),
  );
}

/** Sends what a player needs to enter, and how much of it he has. */
function tellConditions(client: Client): void {
  const { bossKills = 0, homeVisits = 0 } = client.role ?? {};
  client.sendJson(Commands.C2135, {
    daily_kills: bossKills,
    remain_times: HOME_ENTRIES - homeVisits,
    total_times: HOME_KILLS,
    metempsychosis_limit: HOME_TURN,
  });
}

/** Lets a player in. Returns a code of `Entry`. */
function enter(home: Copy, client: Client, role: Role): number {
  if (role.turn.level < HOME_TURN) return Entry.reincarnationTooLow;
  if (role.bossKills < HOME_KILLS) return Entry.tooFewKills;
  if (role.homeVisits >= HOME_ENTRIES) return Entry.noVisitsLeft;
  if (!home.visitOf(client) && home.enter(client)) role.homeVisits++;
  return Entry.done;
}

function addGmCommand(game: Game): void {
  game.gmCommand('bosskills_[N]', 'adds killed bosses to those of today', ({ role }, count = HOME_KILLS) => {
    role.bossKills += count;
  });
}

/** The home of the bosses: a dungeon with several bosses. Players must kill some bosses elsewhere before they may enter. */
export const bossHome: Feature = {
  daily: () => ({ bossKills: 0, homeVisits: 0 }),

  start(game) {
    const home = game.copy({ scene: HOME, lasts: LASTS, onOpen: addBosses });
    game.dayData.killNum = ({ bossKills }) => bossKills;
    game.dayData.entryTimes = ({ homeVisits }) => HOME_ENTRIES - homeVisits;
    game.on(Commands.C2135, tellConditions);
    game.answer(Commands.C2133, (client, role) => enter(home, client, role));
    game.answer(Commands.C2134, (client) => (home.leave(client) ? 0 : 1));
    game.when('enterMap', (client) => {
      const visit = home.visitOf(client);
      if (visit) tellLivingBosses(client, visit);
    });
    whenKillCounts(game, ({ role }, killed) => {
      if (role && isBoss(killed)) role.bossKills++;
    });
    game.when('kill', (client) => {
      const visit = home.visitOf(client);
      if (visit) game.world.after(AFTER_KILL_MS, () => tellLivingBosses(client, visit));
    });
    addGmCommand(game);
  },
};
