import type { Point } from '../../content/maps/plan';
import type { Creature } from '../../content/tables/rows';
import { arrivals, TOWN } from '../../content/tables/world';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import { say } from '../base/say';
import type { NewThing, Place, Thing } from '../base/things';
import type { World } from './World';

/** How somebody's visit ended: by the button, or by going elsewhere; fallen; out of time; without a connection. */
export type LeaveReason = 'left' | 'died' | 'timeUp' | 'disconnected';

/** How the fallen come to life again. */
export interface Revival {
  /** Ingots for doing so on the spot. */
  price: number;
  /** Where it is safe on the same scene; without it the fallen go home. */
  refuge?: Point;
  /** Takes one of the revivals that a guest has; false when none is left. */
  takeOne?(client: Client, visit: Visit): boolean;
}

export interface CopyPlan {
  scene: number;
  /** How the fallen come to life there, if not as everywhere. */
  revival?: Revival;
  /** Seconds until everybody in it is sent home; without it nobody is. */
  lasts?: number;
  /** A copy has opened for the first who comes: it puts monsters there. */
  onOpen?(visit: Visit): void;
  /** Somebody who is in it has struck down a monster there. */
  onKill?(client: Client, visit: Visit, killed: Creature): void;
  /** Somebody is about to leave, by whatever way; whoever lost the connection hears nothing more. */
  onLeave?(client: Client, visit: Visit, how: LeaveReason): void;
  /** Where those who leave come to; the town unless said otherwise. */
  home?: Place;
}

const homeOf = ({ home }: CopyPlan): Place => home ?? { scene: TOWN, ...arrivals[TOWN] };

/** One copy of a scene, for as long as somebody is in it. */
export class Visit {
  readonly guests = new Set<Client>();
  readonly began = unixTime();
  kills = 0;
  /** Those of the realm's own who came along, as they were before. */
  private readonly mates = new Map<Thing, Partial<Thing>>();
  /** The second at which it is over; 0 when it never is. */
  endsAt: number;

  constructor(
    private readonly world: World,
    readonly plan: CopyPlan,
    readonly room: number,
  ) {
    this.endsAt = plan.lasts ? this.began + plan.lasts : 0;
  }

  get seconds(): number {
    return unixTime() - this.began;
  }

  /** What still stands against those who are in it. */
  get monsters(): Thing[] {
    return this.things().filter(({ creature, ownerId, hp }) => creature && !ownerId && hp > 0);
  }

  /** Adds a monster or computer player to this copy. It comes back after its death only if it `respawns`. */
  add(one: Omit<NewThing, 'scene'>, { respawns = false } = {}): Thing {
    const about = { scene: this.plan.scene, room: this.room, staysDead: !respawns, isTemporary: true };
    return this.world.add({ ...one, ...about } as NewThing);
  }

  /** Lets somebody whom the realm plays fight along until it is over. */
  bring(mate: Thing): void {
    const { scene, room, x, y, home, mind, mount } = mate;
    this.mates.set(mate, { scene, room, x, y, home, mind, mount, foe: 0, goal: null });
    const place = arrivals[this.plan.scene];
    Object.assign(mate, { home: { ...place, reach: 10 }, mind: 'adventure', mount: 0 });
    this.world.place(mate, { scene: this.plan.scene, room: this.room, ...place });
  }

  clear(): void {
    for (const [mate, before] of this.mates) {
      this.world.hide(mate);
      Object.assign(mate, before);
    }
    this.mates.clear();
    for (const thing of this.things()) if (!thing.ownerId) this.world.remove(thing);
  }

  private things(): Thing[] {
    return [...this.world.things.values()].filter(({ room }) => room === this.room);
  }
}

/** A scene of which whoever comes gets a copy, and how one gets in and out. */
export class Copy {
  constructor(
    private readonly copies: Copies,
    readonly plan: CopyPlan,
  ) {}

  /** Where the player is in it. */
  visitOf(client: Client): Visit | undefined {
    const visit = this.copies.visitOf(client);
    return visit?.plan === this.plan ? visit : undefined;
  }

  /** Brings somebody in, to a copy of his own or to another's; the fallen can't go. */
  enter(client: Client, host?: Visit): Visit | undefined {
    return this.copies.enter(client, this.plan, host);
  }

  /** Sends somebody home, if he is in it. */
  leave(client: Client, how: LeaveReason = 'left'): boolean {
    if (!this.visitOf(client)) return false;
    this.copies.sendHome(client, how);
    return true;
  }
}

/**
 * Sees to it that every visit ends in one way and only once: the feature hears how, the player stands at home
 * with his strength back, and what was put there is gone.
 */
export class Copies {
  private readonly visits = new Map<Client, Visit>();
  private readonly plans = new Map<number, CopyPlan>();
  private lastRoom = 0;

  constructor(private readonly world: World) {
    const { events } = world;
    // Whose visit ended without him, or with the realm.
    events.on('beforeLogin', (role) => {
      const plan = this.plans.get(role.sceneid);
      if (!plan) return;
      const { scene: sceneid, x, y } = homeOf(plan);
      Object.assign(role, { sceneid, x, y });
    });
    events.on('reviveInTown', (client) => this.endVisit(client, 'died'));
    // Scrolls and portals lead out too.
    events.on('enterMap', (client) => {
      const visit = this.visits.get(client);
      if (visit && client.role?.sceneid !== visit.plan.scene) this.endVisit(client, 'left');
    });
    events.on('logout', (client) => this.endVisit(client, 'disconnected'));
    events.on('kill', (client, killed, fallen) => {
      const visit = this.visits.get(client);
      // Poison may end elsewhere what was begun before.
      if (!visit || fallen.room !== visit.room) return;
      visit.kills++;
      visit.plan.onKill?.(client, visit, killed);
    });
    this.checkTimes();
  }

  /** Whether the scene is entered through its feature alone. */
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
    // Who asks once more stays: with the last one who leaves all is taken down.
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

  sendHome(client: Client, how: LeaveReason): void {
    const { role } = client;
    const visit = this.visits.get(client);
    if (!role || !visit) return;
    this.endVisit(client, how);
    const { scene, x, y } = homeOf(visit.plan);
    this.world.transfer(client, scene, x, y);
  }

  /** Ends somebody's visit; the last one takes everything down. */
  private endVisit(client: Client, how: LeaveReason): void {
    const visit = this.visits.get(client);
    if (!visit) return;
    this.visits.delete(client);
    visit.guests.delete(client);
    client.room = 0;
    visit.plan.onLeave?.(client, visit, how);
    if (visit.guests.size === 0) visit.clear();
  }

  private checkTimes(): void {
    this.world.after(1000, () => this.checkTimes());
    for (const [client, { endsAt }] of [...this.visits]) {
      if (!endsAt || unixTime() < endsAt) continue;
      say(client, '停留时间已到，您已离开');
      this.sendHome(client, 'timeUp');
    }
  }
}
