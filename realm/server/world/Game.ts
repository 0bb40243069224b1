import type { DayData } from '../../../src/model/day/dayData';
import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import type { Client, Handler } from '../base/Client';
import type { RealmData, Role, RolePart } from '../base/records';
import { roleParts } from '../base/roleParts';
import { beginDay, Roles } from '../base/roles';
import { Combat } from './Combat';
import { Copies, type Copy, type CopyPlan } from './Copies';
import type { GameEvents } from './GameEvents';
import { type Schedule, Timetable } from './Timetable';
import { World } from './World';

export interface GameOptions {
  /** Where roles are kept between runs; without it they last as long as the realm. */
  file?: string;
  /** Lets players use the lines of game masters. */
  gm?: boolean;
}

/** One feature of the realm: what it keeps of every role, and what it answers and does. */
export interface Feature extends RolePart {
  start(game: Game): void;
}

/** Answers a request of the signed channel; a text goes as it is, nothing not at all, anything else as JSON. */
type SignedAnswer = (client: Client, role: Role, text: string) => unknown;

/** What using so many of a thing does, with the numbers of its row; false when it can't be used. */
type ItemUse = (client: Client, role: Role, params: readonly number[], count: number) => boolean;

export interface GameMaster {
  client: Client;
  role: Role;
  game: Game;
}

/** Something that game masters may say, with the numbers that follow it. */
interface GmCommand {
  /** Its word with its numbers: `add_items_ID_[N]`; those in brackets may be left out. */
  usage: string;
  does: string;
  run(master: GameMaster, ...numbers: number[]): void;
}

const [SECOND, MINUTE] = [1000, 60_000];
/** How a client hears that it can't go somewhere. */
const NO_WAY = 4;

/** What features find in the realm, and where they say what they answer. */
export class Game {
  readonly roles: Roles;
  readonly world: World;
  readonly combat: Combat;
  readonly copies: Copies;
  readonly gm: boolean;
  readonly signedAnswers = new Map<string, SignedAnswer>();
  readonly itemUses = new Map<number, ItemUse>();
  /** What features tell of a player's day. */
  readonly dayData: { [Field in keyof DayData]?: (role: Role) => DayData[Field] } = {};
  /** Who hears what a player says on a channel that isn't for everybody, by the command of its lines. */
  readonly chatReceivers = new Map<Commands, (role: Role) => readonly Client[]>();
  /** What game masters may say, by its word. */
  readonly gmCommands = new Map<string, GmCommand>();
  protected readonly clients = new Set<Client>();
  protected readonly handlers = new Map<number, Handler>();

  constructor({ file, gm = false }: GameOptions, features: readonly Feature[]) {
    for (const feature of features) roleParts.add(feature);
    this.roles = new Roles(file ?? null);
    this.gm = gm;
    this.world = new World(this.clients);
    this.combat = new Combat(this.world);
    this.copies = new Copies(this.world);
    this.every(SECOND, () => this.beginNewDays());
    this.every(MINUTE, () => this.clients.size > 0 && this.roles.save());
    for (const feature of features) feature.start(this);
  }

  /** What features keep of the realm itself; it outlasts a restart. */
  get realmData(): Partial<RealmData> {
    return this.roles.realmData;
  }

  /** Does what players ask; `tell` says how things are then, also to whom something was refused. */
  on(command: Commands, handler: Handler, tell?: (client: Client) => unknown): void {
    this.handlers.set(command, (client, payload) => {
      handler(client, payload);
      tell?.(client);
    });
  }

  /** Answers what players ask. What it returns is sent as a code, 0 for success; nothing is when it has answered itself. */
  answer(
    command: Commands,
    run: (client: Client, role: Role, payload: GameByteArray) => number | undefined,
  ): void {
    this.on(command, (client, payload) => {
      const code = client.role ? run(client, client.role, payload) : undefined;
      if (code !== undefined) client.send(command, (bytes) => bytes.writeUint8(code));
    });
  }

  /** Answers a request of the signed channel that many small features share. */
  answerSigned(type: number, sub: number, answer: SignedAnswer): void {
    this.signedAnswers.set(`${type}/${sub}`, answer);
  }

  /** Makes things usable, by their sub-type or the id of a single one. */
  onItemUse(kind: number, run: ItemUse): void {
    this.itemUses.set(kind, run);
  }

  /** Lets game masters say something. */
  gmCommand(usage: string, does: string, run: GmCommand['run']): void {
    const [word] = /^[A-Za-z]+(?:_[a-z]+)?/.exec(usage) ?? [usage];
    this.gmCommands.set(word, { usage, does, run });
  }

  /** Hears of what happens. */
  when<Name extends keyof GameEvents>(name: Name, hear: (...about: GameEvents[Name]) => void): void {
    this.world.events.on(name, hear as never);
  }

  /** Does something again and again. */
  every(ms: number, run: () => void): void {
    this.world.after(ms, () => {
      this.every(ms, run);
      run();
    });
  }

  /** Opens something again and again; its name is also a game master's line that opens or closes it at once. */
  schedule(name: string, round: Schedule): Timetable {
    const timetable = new Timetable(round);
    this.every(SECOND, () => timetable.update());
    this.gmCommand(name, 'begins now, or ends', () => timetable.toggle());
    return timetable;
  }

  /** Lets players into copies of a scene, each alone or with whom he brings. */
  copy(plan: CopyPlan): Copy {
    return this.copies.open(plan);
  }

  /** Brings a player where he asks to go. The fallen must come to life first, and copies are entered by their features. */
  travel(client: Client, scene: number, x: number, y: number): void {
    const mayGo =
      client.role?.hp && !this.copies.isCopy(scene) && (this.world.entryRules.get(scene)?.(client) ?? true);
    if (mayGo) this.world.transfer(client, scene, x, y);
    else client.send(Commands.C1505, (bytes) => bytes.writeByte(NO_WAY));
  }

  /** Begins the day for who is there and hasn't had it yet. */
  beginNewDays(): void {
    for (const client of this.clients)
      if (client.role && beginDay(client.role)) this.world.events.emit('newDay', client);
  }

  *players(): Iterable<Role> {
    for (const { role } of this.clients) if (role) yield role;
  }

  clientOf(roleId: number): Client | undefined {
    return this.world.clientOf(roleId);
  }

  tellAll(command: Commands, write: (bytes: GameByteArray) => void): void {
    for (const client of this.clients) if (client.role) client.send(command, write);
  }

  /** An account plays once: an older connection of it learns that and is closed. */
  kickOthers(client: Client): void {
    for (const other of this.clients) {
      if (other === client || other.account !== client.account) continue;
      other.send(Commands.C1211);
      this.disconnect(other);
    }
  }

  /** Ends a client's session at once, even if its connection is dead and nobody has noticed. */
  protected disconnect(client: Client): void {
    if (!this.clients.has(client)) return;
    this.world.events.emit('logout', client);
    this.world.leave(client);
    this.clients.delete(client);
    client.close();
  }
}
