import { Commands } from '../../../src/net/Commands';
import type { worldBosses } from '../../content/features/bosses';
import { monster, type Thing } from '../base/things';
import type { Visit } from '../world/Copies';
import type { Game } from '../world/Game';
import { townsman } from '../world/inhabitants';

export type WorldBoss = (typeof worldBosses)[number];

/** The place where the boss and the computer players appear. */
export const BOSS_PLACE = { x: 25, y: 30, reach: 3 };
/** Numbers of the computer players who fight every boss. */
const FIGHTERS = [13, 21, 26];
/** Seconds that the computer players wait before they attack, so that the player can strike first. */
const WAIT_SECONDS = 8;
/** What the client shows beside a player's name. */
const State = { owner: 0, fighter: 1, supporter: 2 } as const;

/** The fight with a world boss, from the first player who enters to the boss's death. */
export class WorldBossFight {
  readonly monster: Thing;
  private readonly fighters: Thing[] = [];
  /** Ids of the players whom supporters help, by the supporter's id. */
  private readonly supported = new Map<number, number>();

  constructor(
    private readonly game: Game,
    readonly boss: WorldBoss,
    readonly visit: Visit,
  ) {
    this.monster = visit.add(monster(boss.creature, boss.scene, BOSS_PLACE));
    for (const number of FIGHTERS) this.addFighter(number);
  }

  /** Id of the player or computer player to whom the boss belongs; 0 for none. He gets the best reward. */
  get ownerId(): number {
    return this.monster.belongId ?? 0;
  }

  isSupporter(id: number): boolean {
    return this.supported.has(id);
  }

  addSupporter(id: number, supportedId: number): void {
    this.supported.set(id, supportedId);
  }

  /** Adds a computer player to the fight. `number` decides his name and looks: see `townsman`. */
  addFighter(number: number): Thing {
    const figure = { ...townsman(number, BOSS_PLACE), mount: 0, mind: 'adventure' as const };
    const fighter = this.visit.add({ ...figure, level: 24, hp: 2600 }, { respawns: true });
    this.fighters.push(fighter);
    return fighter;
  }

  /** Whether a monster or computer player belongs to this fight. */
  includes(thing: Thing): boolean {
    return thing === this.monster || this.fighters.includes(thing);
  }

  /** Lets the computer players attack the boss. */
  sendFighters(): void {
    if (this.visit.seconds < WAIT_SECONDS) return;
    for (const fighter of this.fighters) fighter.foe ||= this.monster.id;
  }

  /** Tells everybody to whom the boss belongs now. */
  setOwner(id: number): void {
    const { world } = this.game;
    const name = world.clientOf(id)?.role?.name ?? world.things.get(id)?.name ?? '';
    this.monster.belongId = id;
    world.tellViewers(this.monster.id, Commands.C1603, (bytes) =>
      bytes.writeUint32(this.monster.id).writeUTFString(name),
    );
    this.tellPlayers();
  }

  /** The owner has died: the boss belongs to his killer. If the boss has killed him, it belongs to nobody. */
  replaceOwner(killerId: number): void {
    this.setOwner(killerId === this.monster.id ? 0 : killerId);
  }

  /** Sends everybody the list of the players and computer players who are there. */
  tellPlayers(): void {
    const players = [...this.visit.guests].flatMap(({ role }) => role ?? []);
    const all = [...players, ...this.fighters.filter(({ hp }) => hp > 0)];
    for (const client of this.visit.guests) {
      client.send(Commands.C2708, (bytes) => {
        bytes.writeInt32(all.length);
        for (const { id, level = 1, job = 1, name } of all) {
          bytes.writeInt32(id).writeInt32(this.stateOf(id)).writeInt32(level).writeInt32(job);
          // Players with the same last number are on the same side.
          bytes.writeUTFString(name).writeInt32(this.supported.get(id) ?? id);
        }
      });
    }
  }

  private stateOf(id: number): number {
    if (this.monster.belongId === id) return State.owner;
    return this.isSupporter(id) ? State.supporter : State.fighter;
  }
}
