import type { DayData } from '../../../src/model/day/dayData';
import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import type { Client, Handler } from '../base/Client';
import type { RealmData, Role, RolePart } from '../base/records';
import { roleParts } from '../base/roleParts';
import { beginDay, Roles } from '../base/roles';
import { runSafely } from '../base/runSafely';
import { Combat } from './Combat';
import { Copies, type Copy, type CopyPlan } from './Copies';
import type { GameEvents } from './GameEvents';
import { type Schedule, Timetable } from './Timetable';
import { World } from './World';

export interface GameOptions {
  /** The file that keeps the roles. Without it they are lost when the server stops. */
  file?: string;
  /** Whether players may use the commands of game masters. */
  gm?: boolean;
}

/** One feature of the practice server. */
export interface Feature extends RolePart {
  /** Registers the feature's answers and event handlers. */
  start(game: Game): void;
}

/**
 * Answers a request of the signed channel. A returned text is sent as it is, any other value as JSON; nothing is sent
 * for `undefined`.
 */
type SignedAnswer = (client: Client, role: Role, text: string) => unknown;

/**
 * Uses up to `count` pieces of an item. `params` are the numbers of its table row. Returns how many pieces were used. When
 * it returns 0, it has told the player the reason.
 */
type ItemUse = (client: Client, role: Role, params: readonly number[], count: number) => number;

/** The game master who has sent a command. */
export interface GameMaster {
  client: Client;
  role: Role;
  game: Game;
}

/** A command of game masters. */
interface GmCommand {
  /** The word and its numbers, such as `add_items_ID_[N]`. Numbers in brackets may be left out. */
  usage: string;
  /** What the command does, for the list of `help`. */
  does: string;
  run(master: GameMaster, ...numbers: number[]): void;
}

const SECOND = 1000;
const MINUTE = 60_000;
/** Answer to a request to travel: the player can't go there. */
const CANNOT_GO = 4;

/** The running game. Features register their answers here, and find the roles, the maps and the fights. */
export class Game {
  readonly roles: Roles;
  readonly world: World;
  readonly combat: Combat;
  readonly copies: Copies;
  readonly gm: boolean;
  /** Answers on the signed channel, by `type/sub`. */
  readonly signedAnswers = new Map<string, SignedAnswer>();
  /** By the item's id, or by its sub-type. */
  readonly itemUses = new Map<number, ItemUse>();
  /** Functions that fill the fields of the player's daily data. */
  readonly dayData: { [Field in keyof DayData]?: (role: Role) => DayData[Field] } = {};
  /** For chat channels that not everybody hears: the receivers of a message, by the channel's command. */
  readonly chatReceivers = new Map<Commands, (role: Role) => readonly Client[]>();
  /** By the word that begins the command. */
  readonly gmCommands = new Map<string, GmCommand>();
  protected readonly clients = new Set<Client>();
  protected readonly handlers = new Map<number, Handler>();
  /** Whether a client has left since the roles were last saved. */
  private hasClientLeft = false;

  constructor({ file, gm = false }: GameOptions, features: readonly Feature[]) {
    // The saved roles need the fields of all features, so the features come first.
    for (const feature of features) roleParts.add(feature);
    this.roles = new Roles(file ?? null);
    this.gm = gm;
    this.world = new World(this.clients);
    this.combat = new Combat(this.world);
    this.copies = new Copies(this.world);
    this.every(SECOND, () => this.beginNewDays());
    this.every(MINUTE, () => this.saveRoles());
    for (const feature of features) feature.start(this);
  }

  /** Data of the server itself, not of one role. It is saved with the roles. */
  get realmData(): Partial<RealmData> {
    return this.roles.realmData;
  }

  /**
   * Handles a request of the client. `tell`, if given, runs after every request, also after a refused one, and sends
   * the present state.
   */
  on(command: Commands, handler: Handler, tell?: (client: Client) => unknown): void {
    this.handlers.set(command, (client, payload) => {
      handler(client, payload);
      tell?.(client);
    });
  }

  /**
   * Answers a request with the code that `run` returns, 0 for success. When `run` returns `undefined`, nothing is sent:
   * it has answered by itself.
   */
  answer(
    command: Commands,
    run: (client: Client, role: Role, payload: GameByteArray) => number | undefined,
  ): void {
    this.on(command, (client, payload) => {
      if (!client.role) return;
      const code = run(client, client.role, payload);
      if (code !== undefined) client.send(command, (bytes) => bytes.writeUint8(code));
    });
  }

  /** Answers a request of the signed channel, which many small features share. */
  answerSigned(type: number, sub: number, answer: SignedAnswer): void {
    this.signedAnswers.set(`${type}/${sub}`, answer);
  }

  /** Makes items usable. `kind` is the id of one item, or a sub-type. */
  onItemUse(kind: number, run: ItemUse): void {
    this.itemUses.set(kind, run);
  }

  /** Adds a command for game masters. The word before the first number in `usage` calls it. */
  gmCommand(usage: string, does: string, run: GmCommand['run']): void {
    const [word] = /^[A-Za-z]+(?:_[a-z]+)?/.exec(usage) ?? [usage];
    this.gmCommands.set(word, { usage, does, run });
  }

  /** Calls a function whenever an event happens. If the function fails, the other features still hear of the event. */
  when<Name extends keyof GameEvents>(name: Name, handler: (...args: GameEvents[Name]) => void): void {
    const handleSafely = (...args: GameEvents[Name]) => runSafely(name, () => handler(...args));
    this.world.events.on(name, handleSafely as never);
  }

  /** Calls a function at regular intervals. */
  every(ms: number, run: () => void): void {
    this.world.after(ms, () => {
      this.every(ms, run);
      run();
    });
  }

  /** Opens something at regular times. `name` becomes a command of game masters that opens or closes it at once. */
  schedule(name: string, schedule: Schedule): Timetable {
    const timetable = new Timetable(schedule);
    this.every(SECOND, () => timetable.update());
    this.gmCommand(name, 'begins now, or ends', () => timetable.toggle());
    return timetable;
  }

  /** Makes a map a dungeon: each player or team that enters gets a copy of it. */
  copy(plan: CopyPlan): Copy {
    return this.copies.open(plan);
  }

  /** Moves a player to the place that he has asked for, or tells him that he can't go there. */
  travel(client: Client, scene: number, x: number, y: number): void {
    if (this.mayTravel(client, scene)) this.world.transfer(client, scene, x, y);
    else client.send(Commands.C1505, (bytes) => bytes.writeByte(CANNOT_GO));
  }

  /** Dead players can't travel, and a dungeon is entered through its feature only. */
  private mayTravel(client: Client, scene: number): boolean {
    if (!client.role?.hp || this.copies.isCopy(scene)) return false;
    const mayEnter = this.world.entryRules.get(scene);
    return mayEnter ? mayEnter(client) : true;
  }

  /** Begins the new day for the connected players who haven't had it yet. */
  beginNewDays(): void {
    for (const client of this.clients) {
      if (client.role && beginDay(client.role)) this.world.events.emit('newDay', client);
    }
  }

  /**
   * Saves the roles, unless no client was connected since the last time: another server that uses the same file may have
   * saved newer ones.
   */
  protected saveRoles(): void {
    if (this.clients.size === 0 && !this.hasClientLeft) return;
    runSafely('saving', () => {
      this.roles.save();
      this.hasClientLeft = false;
    });
  }

  /** The roles of all connected players. */
  *players(): Iterable<Role> {
    for (const { role } of this.clients) {
      if (role) yield role;
    }
  }

  clientOf(roleId: number): Client | undefined {
    return this.world.clientOf(roleId);
  }

  /** Sends a message to all players. */
  tellAll(command: Commands, write: (bytes: GameByteArray) => void): void {
    for (const client of this.clients) {
      if (client.role) client.send(command, write);
    }
  }

  /** Closes all other connections of the same account: an account can play only once at a time. */
  kickOthers(client: Client): void {
    for (const other of this.clients) {
      if (other === client || other.account !== client.account) continue;
      other.send(Commands.C1211);
      this.disconnect(other);
    }
  }

  /** Ends a client's session at once, even if its connection is dead and the server hasn't noticed yet. */
  protected disconnect(client: Client): void {
    if (!this.clients.has(client)) return;
    runSafely('logout', () => this.world.events.emit('logout', client));
    this.world.leave(client);
    this.clients.delete(client);
    this.hasClientLeft = true;
    client.close();
  }
}
