import { FOREST, TOWN } from '../../content/tables/scenes';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { looksOf } from '../base/roles';
import { Kind } from '../base/things';
import type { Feature, Game } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** The colour of the player's name after he has attacked others, and the second until which it stays. */
    guilt: { color: number; until: number };
  }
}

/** The colours of names. In the attack mode 善恶, players may attack everybody whose name isn't white. */
const NameColor = { white: 0, grey: 2, red: 3 } as const;
/** For how many seconds a name keeps its colour. */
const SECONDS: Record<number, number> = { [NameColor.grey]: 180, [NameColor.red]: 600 };
/** The maps on which attacks change the colour of a name. On other maps, players fight in contests. */
const PEACEFUL_MAPS = [TOWN, FOREST];
const CHECK_MS = 2000;

/** Colours the names of players who attack or kill others without being provoked. */
export const crimes: Feature = {
  fields: () => ({ guilt: { color: NameColor.white, until: 0 } }),
  looks: ({ guilt }) => ({ color: guilt.until > unixTime() ? guilt.color : NameColor.white }),

  start(game) {
    game.when('playerHit', ({ role }, targetId) => {
      if (role) blame(game, role.id, targetId, NameColor.grey);
    });
    game.when('death', ({ role }, killerId) => {
      if (role) blameKiller(game, killerId, role.id);
    });
    game.when('hurt', (target, damage, attackerId) => {
      if (damage >= target.hp) blameKiller(game, attackerId, target.id);
    });
    game.every(CHECK_MS, () => {
      for (const role of game.players()) forgive(game, role);
    });
  },
};

/**
 * Colours the name of a player who has killed another one, after the present hit is over. If the victim has died from his
 * own reflected attack, that attack has made his name grey by then, and the killer's name stays white.
 */
function blameKiller(game: Game, killerId: number, victimId: number): void {
  game.world.after(0, () => blame(game, killerId, victimId, NameColor.red));
}

/** Colours the name of a player who has attacked somebody with a white name. */
function blame(game: Game, attackerId: number, victimId: number, color: number): void {
  const attacker = game.clientOf(attackerId)?.role;
  if (!attacker || attackerId === victimId || !PEACEFUL_MAPS.includes(attacker.sceneid)) return;
  if (colorOf(game, victimId) !== NameColor.white || color < (looksOf(attacker).color ?? 0)) return;
  attacker.guilt = { color, until: unixTime() + SECONDS[color] };
  game.world.tellProperties(attackerId, { color });
}

/** The colour of the name of a player or computer player; `undefined` for monsters, and for players who have left. */
function colorOf(game: Game, id: number): number | undefined {
  const role = game.clientOf(id)?.role;
  if (role) return looksOf(role).color ?? NameColor.white;
  const thing = game.world.things.get(id);
  return thing?.kind === Kind.Player ? (thing.color ?? NameColor.white) : undefined;
}

/** Makes a name white again when its time is over. */
function forgive(game: Game, role: Role): void {
  if (role.guilt.color === NameColor.white || role.guilt.until > unixTime()) return;
  role.guilt.color = NameColor.white;
  game.world.tellProperties(role.id, { color: NameColor.white });
}
