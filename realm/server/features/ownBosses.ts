import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { ownBosses as bosses, CHALLENGE, LAIR, SWEEP, SWEEP_COST } from '../../content/features/bosses';
import type { Amount } from '../../content/tables/rows';
import { pay, rowOf } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { monster } from '../base/things';
import type { Copy, Visit } from '../world/Copies';
import type { Feature, Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';

declare module '../base/records' {
  interface Role {
    /** How often the player has ever beaten each of these bosses, by the boss's id. */
    ownBossesBeaten: Record<string, number>;
    /** How often the player has beaten each of these bosses today, by the boss's id. */
    ownBossesToday: Record<string, number>;
  }
}

type OwnBoss = (typeof bosses)[number];

/** How often a player can fight each boss in a day. */
const FIGHTS_A_DAY = 3;
/** Type of equipment in the table of items. */
const EQUIPMENT = 1;
/** Kind of a boss's limit: the player needs a certain level. All other kinds ask for a reincarnation level. */
const LEVEL = 1;
const BOSS_PLACE = { x: 25, y: 32, reach: 2 };

/** Answers to a request to enter. */
const Entry = { done: 0, refused: 1 } as const;
/** Results of a fight. */
const Result = { won: 0, lost: 1 } as const;
/** Length of the countdown before a fight. */
const COUNTDOWN_SECONDS = 4;
/** Time that the winner can stay after the fight. */
const STAY_SECONDS = 30;

/** Bosses that each player fights alone. */
export const ownBosses: Feature = {
  fields: () => ({ ownBossesBeaten: {} }),
  daily: () => ({ ownBossesToday: {} }),

  start(game) {
    const lair = new Lair(game);
    game.on(Commands.C2693, tellFightsLeft);
    game.on(Commands.C2690, (client, payload) => lair.enter(client, payload.readInt32()));
    game.on(Commands.C2694, (client) => lair.leave(client));
    game.on(Commands.C2692, (client, payload) => sweep(game, client, payload));
    game.when('death', (client) => lair.loseFight(client));
    game.gmCommand('ownbosses', 'gives back all fights with own bosses', ({ client, role }) => {
      role.ownBossesToday = {};
      tellFightsLeft(client);
    });
  },
};

const findBoss = (id: number): OwnBoss | undefined => bosses.find((one) => one.id === id);

const fightsLeft = (role: Role, id: number): number => FIGHTS_A_DAY - (role.ownBossesToday[id] ?? 0);

function tellFightsLeft(client: Client): void {
  const { role } = client;
  if (!role) return;
  const rows = bosses.map(({ id }) => [id, fightsLeft(role, id), role.ownBossesBeaten[id] ?? 0]);
  client.sendJson(Commands.C2693, [rows]);
}

function countVictory(role: Role, id: number): void {
  role.ownBossesToday[id] = (role.ownBossesToday[id] ?? 0) + 1;
  role.ownBossesBeaten[id] = (role.ownBossesBeaten[id] ?? 0) + 1;
}

/** The dungeon in which the fights take place. */
class Lair {
  private readonly dungeon: Copy;
  /** The fights that aren't decided yet. */
  private readonly fights = new Map<Visit, OwnBoss>();

  constructor(private readonly game: Game) {
    this.dungeon = game.copy({
      scene: LAIR,
      onKill: (client, visit) => this.endFight(client, visit, Result.won),
      onLeave: (client, visit, reason) => {
        if (reason === 'timeUp') this.endFight(client, visit, Result.lost);
        this.fights.delete(visit);
      },
    });
  }

  /** Begins a fight with a boss. It costs a challenge card. */
  enter(client: Client, id: number): void {
    const { role } = client;
    if (!role) return;
    const boss = findBoss(id);
    const isEntering =
      boss !== undefined && this.mayFight(client, role, boss) && pay(client, [[CHALLENGE, 1]]);
    client.send(Commands.C2690, (bytes) => bytes.writeByte(isEntering ? Entry.done : Entry.refused));
    if (isEntering) this.beginFight(client, boss);
  }

  leave(client: Client): void {
    this.dungeon.leave(client);
  }

  /** A player who dies in the dungeon has lost his fight. */
  loseFight(client: Client): void {
    const visit = this.dungeon.visitOf(client);
    if (visit) this.endFight(client, visit, Result.lost);
  }

  private mayFight(client: Client, role: Role, { id, limit: [kind, value] }: OwnBoss): boolean {
    const reached = kind === LEVEL ? role.level : role.turn.level;
    return reached >= value && role.hp > 0 && fightsLeft(role, id) > 0 && !this.dungeon.visitOf(client);
  }

  private beginFight(client: Client, boss: OwnBoss): void {
    const visit = this.dungeon.enter(client);
    if (!visit) return;
    visit.endsAt = visit.began + COUNTDOWN_SECONDS + boss.seconds;
    visit.add(monster(boss.creature, LAIR, BOSS_PLACE));
    this.fights.set(visit, boss);
  }

  /** Tells the player the result of his fight, and gives him the rewards. Does nothing if the fight was decided before. */
  private endFight(client: Client, visit: Visit, result: number): void {
    const { role } = client;
    const boss = this.fights.get(visit);
    if (!boss || !role) return;
    this.fights.delete(visit);
    const rewards = result === Result.won ? boss.rewards : [];
    if (result === Result.won) {
      countVictory(role, boss.id);
      giveOrPost(this.game, client, rewards);
      visit.endsAt = unixTime() + STAY_SECONDS;
    }
    client.send(Commands.C2695, (bytes) => bytes.writeInt32(result));
    client.send(Commands.C2691, (bytes) => {
      bytes.writeInt32(result).writeInt32(rewards.length);
      for (const [item, num] of rewards) bytes.writeInt32(item).writeInt32(num);
    });
    tellFightsLeft(client);
  }
}

/** Gives the rewards of a boss without a fight, except the equipment. The player must have beaten the boss before. */
function sweep(game: Game, client: Client, payload: GameByteArray): void {
  const { role } = client;
  const boss = findBoss(payload.readInt32());
  if (!role || !boss || fightsLeft(role, boss.id) <= 0 || !role.ownBossesBeaten[boss.id]) return;
  const price: Amount[] = [
    [CHALLENGE, 1],
    [SWEEP, SWEEP_COST],
  ];
  if (!pay(client, price)) return;
  const rewards = boss.rewards.filter(([item]) => rowOf(item)?.type !== EQUIPMENT);
  countVictory(role, boss.id);
  giveOrPost(game, client, rewards);
  tellFightsLeft(client);
  client.sendJson(Commands.C2692, { sweep_item: rewards });
}
