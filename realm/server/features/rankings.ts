import { Commands } from '../../../src/net/Commands';
import type { Role } from '../base/records';
import { recordOf } from '../base/roles';
import { Kind } from '../base/things';
import type { Feature, Game } from '../world/Game';
import { companionsPower } from './companions';

const CHANNEL = 45;
const LEVELS = 1;
const LISTED = 100;

/** What each list ranks. The last are those who gave something for the realm: the oldest townspeople. */
const VALUES: Record<number, (role: Role) => number> = {
  1: ({ level }) => level,
  4: (role) => Number(recordOf(role).power),
  5: ({ gold, ingot }) => gold + ingot * 100,
  6: companionsPower,
  7: (role) => (Number(recordOf(role).viplevel) > 2 ? role.level * 88 : 0),
};

/** Everybody who has a name in the realm: players, and whom it plays itself. */
export function everybody({ roles, world }: Game): Role[] {
  const townspeople = [...world.things.values()].filter(
    ({ kind, isTemporary }) => kind === Kind.Player && !isTemporary,
  );
  return [...roles.all, ...townspeople.flatMap(({ id }) => world.computerPlayerAsRole(id) ?? [])];
}

/** Everybody in a ranking, the best first; among levels turns count before them. */
export const ranked = (game: Game, type: number, worth: (role: Role) => number) =>
  everybody(game)
    .map((one) => ({ one, num: worth(one), flv: type === LEVELS ? Number(recordOf(one).zslevel) || 0 : 0 }))
    .filter(({ num }) => num > 0)
    .sort((a, b) => b.flv - a.flv || b.num - a.num);

type Ranking = () => readonly object[];
const rankingsOf = new WeakMap<Game, Map<number, Ranking>>();

/** Lets players ask for a ranking by its number; features bring theirs. */
export function addRanking(game: Game, number: number, list: Ranking): void {
  const known = rankingsOf.get(game) ?? new Map<number, Ranking>();
  known.set(number, list);
  rankingsOf.set(game, known);
  game.on(Commands.C2686, (client, payload) => {
    const asked = known.get(payload.readUint32());
    if (asked) client.sendJson(Commands.C2686, { list: asked() });
  });
}

export const rankings: Feature = {
  start(game) {
    game.answerSigned(CHANNEL, 2, (_client, _role, text) => {
      const type = Number(text);
      const worth = VALUES[type];
      if (!worth) return undefined;
      const list = ranked(game, type, worth)
        .slice(0, LISTED)
        .map(({ one, num, flv }, i) => ({
          id: one.id,
          rank: i + 1,
          num,
          flv,
          playername: one.name,
          guild: recordOf(one).faction,
        }));
      return { type, list };
    });
  },
};
