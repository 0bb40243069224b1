import type { Point } from '../../content/maps/plan';
import type { Creature } from '../../content/tables/rows';
import { arrivals, TOWN } from '../../content/tables/world';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { say } from '../base/say';
import type { NewThing, Place, Thing } from '../base/things';
import type { World } from './World';

/**
 * Why a player leaves a dungeon: he has pressed the exit button or travelled elsewhere ('left'), he has died and revives
 * in the town, his time is up, or he has lost the connection.
 */
export type LeaveReason = 'left' | 'died' | 'timeUp' | 'disconnected';

/** How dead players revive in a dungeon. */
export interface Revival {
  /** Price in ingots of a revival on the spot. */
  price: number;
  /** A safe place in the dungeon for free revivals. Without it players revive in the town. */
  refuge?: Point;
  /** Uses up one of the player's revivals. Returns false when he has none left. */
  takeOne?(client: Client, visit: Visit): boolean;
}

/** Describes a dungeon. */
export interface CopyPlan {
  scene: number;
  /** Without it players revive as on ordinary maps. */
  revival?: Revival;
  /** Seconds until all players are sent home. Without it they may stay. */
  lasts?: number;
  /** The first player is about to enter a new copy. Adds the monsters. */
  onOpen?(visit: Visit): void;
  /** A player has killed a monster in his copy. */
  onKill?(client: Client, visit: Visit, killed: Creature): void;
  /** A player leaves; `visit.guests` doesn't contain him any more. After 'disconnected' the client can't receive. */
  onLeave?(client: Client, visit: Visit, reason: LeaveReason): void;
  /** The copy closes, because its last player has left and nobody is awaited. Not called if it `staysOpen`. */
  onClose?(visit: Visit): void;
  /** Whether the copy stays when its last player has left, so that he can return. The feature clears it later. */
  staysOpen?: boolean;
  /** Whether a player who has lost the connection comes back into the copy. An empty copy waits for him for a minute. */
  awaitsPlayers?: boolean;
  /** Where players stand after they have left: the town, if not set. */
  home?: Place;
}

/** Seconds for which an empty copy waits for players who have lost the connection. */
const WAIT_SECONDS = 60;

const homeOf = ({ home }: CopyPlan): Place => home ?? { scene: TOWN, ...arrivals[TOWN] };

/** One copy of a dungeon. It exists until its last player leaves, or longer if it awaits players or `staysOpen`. */
export class Visit {
  /** The players inside. */
  readonly guests = new Set<Client>();
  /** Ids of the players who have lost the connection and will come back into this copy. */
  readonly awaited = new Set<number>();
  /** The second at which the copy was opened. */
  readonly began = unixTime();
  /** Number of monsters that the players have killed. */
  kills = 0;
  /** The second at which all players are sent home; 0 for never. */
  endsAt: number;
  /** Computer players of the team, with the values that they get back after the visit. */
  private readonly mates = new Map<Thing, Partial<Thing>>();

  constructor(
    private readonly world: World,
    readonly plan: CopyPlan,
    /** Number of the copy. Players and monsters see only those with the same number. */
    readonly room: number,
  ) {
    this.endsAt = plan.lasts ? this.began + plan.lasts : 0;
  }

  /** Seconds since the copy was opened. */
  get seconds(): number {
    return unixTime() - this.began;
  }

  /** The monsters that are alive, without summoned beasts. */
  get monsters(): Thing[] {
    return this.things().filter(({ creature, ownerId, hp }) => creature && !ownerId && hp > 0);
  }

  /** Adds a monster or computer player to this copy. It comes back after its death only if it `respawns`. */
  add(thing: Omit<NewThing, 'scene'>, { respawns = false } = {}): Thing {
    const added: NewThing = {
      ...(thing as NewThing),
      scene: this.plan.scene,
      room: this.room,
      staysDead: !respawns,
      isTemporary: true,
    };
    return this.world.add(added);
  }

  /** Brings a computer player into the dungeon, where he fights for the team. He goes back after the last player. */
  bring(mate: Thing): void {
    const { scene, room, x, y, home, mind, mount } = mate;
    this.mates.set(mate, { scene, room, x, y, home, mind, mount, foe: 0, goal: null });
    const place = arrivals[this.plan.scene];
    mate.home = { ...place, reach: 10 };
    mate.mind = 'adventure';
    mate.mount = 0;
    this.world.place(mate, { scene: this.plan.scene, room: this.room, ...place });
  }

  /**
   * Sends the computer players of the team back. If a team breaks up while the copy waits for a player, it takes its computer
   * players out itself: they stay where they are.
   */
  sendMatesBack(): void {
    for (const [mate, { scene, room, x, y, ...habits }] of this.mates) {
      Object.assign(mate, habits);
      if (mate.room !== this.room) continue;
      this.world.hide(mate);
      Object.assign(mate, { scene, room, x, y });
    }
    this.mates.clear();
  }

  /** Sends the computer players of the team back and removes everything else. */
  clear(): void {
    this.sendMatesBack();
    // Companions and pets stay: they follow their owner out.
    for (const thing of this.things()) {
      if (!thing.ownerId) this.world.remove(thing);
    }
  }

  private things(): Thing[] {
    return [...this.world.things.values()].filter(({ room }) => room === this.room);
  }
}

/** The entrance and exit of one dungeon. `game.copy` returns it. */
export class Copy {
  constructor(
    private readonly copies: Copies,
    readonly plan: CopyPlan,
  ) {}

  /** The copy in which the player is; `undefined` when he isn't in this dungeon. */
  visitOf(client: Client): Visit | undefined {
    const visit = this.copies.visitOf(client);
    return visit?.plan === this.plan ? visit : undefined;
  }

  /** Brings a player into the copy `host`, or into a new one. Returns `undefined` when he is dead and can't enter. */
  enter(client: Client, host?: Visit): Visit | undefined {
    return this.copies.enter(client, this.plan, host);
  }

  /** Sends a player home. Returns false when he isn't in this dungeon. */
  leave(client: Client, reason: LeaveReason = 'left'): boolean {
    if (!this.visitOf(client)) return false;
    this.copies.sendHome(client, reason);
    return true;
  }
}

/**
 * All dungeons and the players in them. However a player leaves a dungeon, `onLeave` runs exactly once. The copy
 * is cleared after its last player, unless it awaits players or `staysOpen`.
 */
export class Copies {
  private readonly visits = new Map<Client, Visit>();
  /** The empty copies that wait for players, and the second at which each one closes. */
  private readonly deserted = new Map<Visit, number>();
  private readonly plans = new Map<number, CopyPlan>();
  private lastRoom = 0;

  constructor(private readonly world: World) {
    const { events } = world;
    events.on('beforeLogin', (role) => {
      if (!this.rejoin(role)) this.moveHome(role);
    });
    events.on('reviveInTown', (client) => this.endVisit(client, 'died'));
    events.on('enterMap', (client) => this.checkMap(client));
    events.on('logout', (client) => this.onLogout(client));
    events.on('kill', (client, creature, killed) => this.countKill(client, creature, killed));
    this.checkTimes();
  }

  /** Whether a map is a dungeon. Players enter it only through its feature. */
  isCopy(scene: number): boolean {
    return this.plans.has(scene);
  }

  open(plan: CopyPlan): Copy {
    this.plans.set(plan.scene, plan);
    return new Copy(this, plan);
  }

  visitOf(client: Client): Visit | undefined {
    return this.visits.get(client);
  }

  enter(client: Client, plan: CopyPlan, host?: Visit): Visit | undefined {
    const { role } = client;
    if (!role || role.hp <= 0) return undefined;
    // A player who is already inside must not leave first: if he were the last one, the copy would be cleared.
    if (host?.guests.has(client)) return host;
    this.endVisit(client, 'left');
    const visit = host ?? new Visit(this.world, plan, ++this.lastRoom);
    this.visits.set(client, visit);
    visit.guests.add(client);
    if (!host) plan.onOpen?.(visit);
    const { x, y } = arrivals[plan.scene];
    this.world.transfer(client, plan.scene, x, y, visit.room);
    return visit;
  }

  sendHome(client: Client, reason: LeaveReason): void {
    const { role } = client;
    const visit = this.visits.get(client);
    if (!role || !visit) return;
    this.endVisit(client, reason);
    const { scene, x, y } = homeOf(visit.plan);
    this.world.transfer(client, scene, x, y);
  }

  /** A dead player isn't awaited: otherwise he could revive for free by reloading the page. */
  private onLogout(client: Client): void {
    const { role } = client;
    const visit = this.visits.get(client);
    if (role && role.hp > 0 && visit?.plan.awaitsPlayers) visit.awaited.add(role.id);
    this.endVisit(client, 'disconnected');
  }

  /** Lets a player enter the game in the copy that awaits him. Returns false when there is none. */
  private rejoin({ id }: Role): boolean {
    const client = this.world.clientOf(id);
    const visit = [...this.visits.values(), ...this.deserted.keys()].find(({ awaited }) => awaited.has(id));
    if (!client || !visit) return false;
    visit.awaited.delete(id);
    this.deserted.delete(visit);
    visit.guests.add(client);
    this.visits.set(client, visit);
    client.room = visit.room;
    return true;
  }

  /** A role that was saved in a dungeon enters the game outside of it. */
  private moveHome(role: Role): void {
    const plan = this.plans.get(role.sceneid);
    if (!plan) return;
    const { scene: sceneid, x, y } = homeOf(plan);
    role.sceneid = sceneid;
    role.x = x;
    role.y = y;
  }

  /** Ends the visit of a player who has left the dungeon without its exit button: through a portal or with a scroll. */
  private checkMap(client: Client): void {
    const visit = this.visits.get(client);
    if (visit && client.role?.sceneid !== visit.plan.scene) this.endVisit(client, 'left');
  }

  /** Doesn't count monsters elsewhere, which may still die of the player's poison. */
  private countKill(client: Client, creature: Creature, killed: Thing): void {
    const visit = this.visits.get(client);
    if (!visit || killed.room !== visit.room) return;
    visit.kills++;
    visit.plan.onKill?.(client, visit, creature);
  }

  private endVisit(client: Client, reason: LeaveReason): void {
    const visit = this.visits.get(client);
    if (!visit) return;
    this.visits.delete(client);
    visit.guests.delete(client);
    client.room = 0;
    visit.plan.onLeave?.(client, visit, reason);
    if (visit.guests.size > 0 || visit.plan.staysOpen) return;
    // They follow the last player out, but wait inside for one who has lost the connection.
    if (reason !== 'disconnected') visit.sendMatesBack();
    if (visit.awaited.size > 0) this.deserted.set(visit, unixTime() + WAIT_SECONDS);
    else this.close(visit);
  }

  /** Closes an empty copy. */
  private close(visit: Visit): void {
    this.deserted.delete(visit);
    visit.plan.onClose?.(visit);
    visit.clear();
  }

  /** Every second: sends the players home whose time is up, and closes copies to which nobody has come back. */
  private checkTimes(): void {
    this.world.after(1000, () => this.checkTimes());
    for (const [client, { endsAt }] of [...this.visits]) {
      if (!endsAt || unixTime() < endsAt) continue;
      say(client, '停留时间已到，您已离开');
      this.sendHome(client, 'timeUp');
    }
    for (const [visit, closesAt] of [...this.deserted]) {
      if (unixTime() >= closesAt) this.close(visit);
    }
  }
}
