import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { ALONE, GATHERING, demons as kinds, TOGETHER } from '../../content/features/copies';
import { creatures } from '../../content/tables/creatures';
import { arrivals } from '../../content/tables/world';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import { monster, type Thing } from '../base/things';
import type { Copy, Visit } from '../world/Copies';
import type { Feature, Game } from '../world/Game';
import { refuseWhileApart } from './refuseWhileApart';

/** Number of demons that can be called into one copy. */
const MOST_DEMONS = 20;
/** A copy of the dungeon closes this many seconds after a player has last called demons. */
const LASTS = 300;
/** If demons are alive this many seconds before the end, the copy stays open longer. */
const EXTEND_SECONDS = 30;
/** Demons appear at most this many cells from the player who calls them. */
const DEMON_CELLS = 5;

const isAtGathering = ({ role }: Client) => role?.sceneid === GATHERING;

/** The two dungeons of the demons: one for single players, one for teams. */
class DemonDungeons {
  /** Number of demons that were called into each copy. */
  private readonly called = new Map<Visit, number>();
  private readonly alone: Copy;
  private readonly together: Copy;

  constructor(private readonly game: Game) {
    this.alone = this.open(ALONE);
    this.together = this.open(TOGETHER);
  }

  /** Lets a player in alone. Players can only enter from the gathering place. */
  enterAlone(client: Client): void {
    if (!isAtGathering(client)) return;
    const visit = this.alone.enter(client);
    if (visit) this.tellState(visit);
  }

  /** Lets a captain in with his team, if all its players are at the gathering place. */
  enterTogether(captain: Client, players: readonly Client[], computerPlayers: readonly Thing[]): void {
    if (!isAtGathering(captain) || refuseWhileApart(captain, players, GATHERING)) return;
    const visit = this.together.enter(captain);
    if (!visit) return;
    for (const player of players) this.together.enter(player, visit);
    for (const mate of computerPlayers) visit.bring(mate);
    this.tellState(visit);
  }

  /** Shows the state of the hunt to a player who has come back after he had lost the connection. */
  onLogin(client: Client): void {
    const visit = this.visitOf(client);
    if (visit) this.tellState(visit);
  }

  /** Calls demons for tokens. Each kind of demon has its own token. */
  callDemons(client: Client, payload: GameByteArray): void {
    const token = payload.readInt32();
    const count = payload.readInt32();
    const visit = this.visitOf(client);
    const kind = kinds.find((one) => one.token === token);
    const creature = creatures.find(({ entry }) => entry === kind?.monster);
    if (!visit || !creature || count < 1) return;
    const total = (this.called.get(visit) ?? 0) + count;
    if (total > MOST_DEMONS || !pay(client, [[token, count]])) return;
    const { scene } = visit.plan;
    const { x, y } = client.role ?? arrivals[scene];
    for (let i = 0; i < count; i++) visit.add(monster(creature, scene, { x, y, reach: DEMON_CELLS }));
    this.called.set(visit, total);
    this.extend(visit);
  }

  /** Runs every second. Players have paid for the demons, so a copy doesn't close while one is alive. */
  update(): void {
    for (const visit of this.called.keys()) {
      const isEnding = visit.endsAt - unixTime() <= EXTEND_SECONDS;
      if (isEnding && visit.monsters.length > 0) this.extend(visit);
    }
  }

  private visitOf(client: Client): Visit | undefined {
    return this.alone.visitOf(client) ?? this.together.visitOf(client);
  }

  private open(scene: number): Copy {
    return this.game.copy({
      scene,
      lasts: LASTS,
      awaitsPlayers: true,
      home: { scene: GATHERING, ...arrivals[GATHERING] },
      onClose: (visit) => this.called.delete(visit),
    });
  }

  private extend(visit: Visit): void {
    visit.endsAt = unixTime() + LASTS;
    this.tellState(visit);
  }

  /** Tells the players in a copy when it closes, and how many demons were called. */
  private tellState(visit: Visit): void {
    const count = this.called.get(visit) ?? 0;
    for (const guest of visit.guests)
      guest.send(Commands.C2382, (bytes) => bytes.writeInt32(visit.endsAt).writeInt32(count));
  }
}

/** Dungeons to which players call the demons that they want to fight. */
export const demons: Feature = {
  start(game) {
    const dungeons = new DemonDungeons(game);
    game.every(1000, () => dungeons.update());
    game.when('teamDepart', (captain, players, computerPlayers) =>
      dungeons.enterTogether(captain, players, computerPlayers),
    );
    game.when('login', (client) => dungeons.onLogin(client));
    game.on(Commands.C2380, (client, payload) => dungeons.callDemons(client, payload));
    game.on(Commands.C2381, (client) => dungeons.enterAlone(client));
  },
};
