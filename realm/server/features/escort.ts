import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import {
  BORDER,
  type Cart,
  carts,
  DOUBLE_HOUR,
  LIMITS,
  PAYS,
  PERMIT,
  ROBBER,
  START,
} from '../../content/features/escort';
import { creatures } from '../../content/tables/creatures';
import { INGOTS } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { minuteOfDay, unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { Kind, monster, type Place, type Thing } from '../base/things';
import type { Feature, Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { sell } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** The cart that is on its way, where it was last, and until when it may be. */
    escort: { cart: number; endsAt: number; at: Place };
    /** What is still to be collected: 1 for a cart that has arrived, 2 for a lost one. */
    escortPay: { cart: number; result: number };
    escorts: number;
    robberies: number;
  }
}

const [REFUSED, ARRIVED, LOST] = [1, 1, 2];
const SECONDS = 600;
/** A cart drives on while its owner is so near. */
const GUARDS = 8;
const AMBUSH_FROM_X = 50;
const ROBBERS_FLEE_MS = 4000;
const NONE = { cart: 0, endsAt: 0, at: START };
/** Seconds from one merchant's cart to the next, and for which one stays. */
const MERCHANTS = { every: 300, lasts: 120 };
/** Merchants only come while a player of this level is in the forest. */
const ROBBER_LEVEL = 30;

const isAt = (one: Place, other: Place, reach: number) =>
  one.scene === other.scene && ZelMapUtil.getDistance(one, other) <= reach;

/** A cart on its way. */
interface Drive {
  owner: Role;
  kind: Cart;
  thing: Thing;
  robbers: Thing[];
  wasRobbed: boolean;
}

/** Sends carts over the border, with robbers on their way. */
class Carters {
  private readonly drives = new Map<number, Drive>();
  /** A townsman's cart, for players to rob. */
  private merchant: { kind: Cart; thing: Thing } | undefined;

  constructor(private readonly game: Game) {
    game.every(1000, () => this.watch());
    game.schedule('merchant', {
      ...MERCHANTS,
      begin: () => this.sendMerchant(),
      end: () => this.removeMerchant(),
    });
    game.when('hurt', (target, lost, by) => {
      if (this.merchant?.thing === target && target.hp <= lost) this.rob(by, this.merchant.kind);
      for (const drive of this.drives.values())
        if (drive.thing === target && target.hp <= lost) this.onLost(drive, by);
    });
  }

  driveOf({ id }: Role): Drive | undefined {
    return this.drives.get(id);
  }

  /** Puts a player's cart on the road, also again after he was away. */
  put(owner: Role): void {
    const {
      id,
      name,
      escort: { cart, at, endsAt },
    } = owner;
    const kind = carts.find((one) => one.id === cart);
    const creature = creatures.find(({ entry }) => entry === cart);
    if (!kind || !creature || this.drives.has(id)) return;
    if (unixTime() >= endsAt) {
      this.end(owner, LOST);
      return;
    }
    const thing = this.game.world.add({
      ...monster(creature, at.scene, { x: at.x, y: at.y, reach: 1 }),
      ...{ name: `${name}的${creature.name}`, ownerId: id, mind: 'travel', restsUntil: 0 },
    });
    this.drives.set(id, { owner, kind, thing, robbers: [], wasRobbed: false });
  }

  remove(owner: number): void {
    const drive = this.drives.get(owner);
    if (!drive) return;
    this.drives.delete(owner);
    for (const one of [drive.thing, ...drive.robbers]) if (one.hp > 0) this.game.world.remove(one);
  }

  /** It is over; the owner hears of it now or when he is back. */
  end(role: Role, result: number): void {
    role.escortPay = { cart: role.escort.cart, result };
    role.escort = NONE;
    this.remove(role.id);
    const client = this.game.clientOf(role.id);
    if (client) tellPay(client, role);
  }

  ambush(drive: Drive): void {
    const creature = creatures.find(({ entry }) => entry === ROBBER);
    if (!creature) return;
    drive.wasRobbed = true;
    const { scene, x, y, id: foe } = drive.thing;
    for (let i = 0; i < drive.kind.robbers; i++)
      drive.robbers.push(
        this.game.world.add({ ...monster(creature, scene, { x, y, reach: 4 }), foe, staysDead: true }),
      );
  }

  /** Only players in a mode that lets them attack others can rob the cart, as it belongs to a townsman. */
  private sendMerchant(): void {
    const { world } = this.game;
    const { scene, x, y } = BORDER.to;
    const hasRobbers = [...this.game.players()].some(
      ({ sceneid, level }) => sceneid === scene && level >= ROBBER_LEVEL,
    );
    const owner = [...world.things.values()].find((one) => one.kind === Kind.Player && one.scene !== scene);
    const kind = carts[Math.floor(Math.random() * carts.length)];
    const creature = creatures.find(({ entry }) => entry === kind.id);
    if (!hasRobbers || !owner || !creature) return;
    const thing = world.add({
      ...monster(creature, scene, { x, y, reach: 1 }),
      ...{ name: `${owner.name}的${creature.name}`, ownerId: owner.id, mind: 'travel', restsUntil: 0 },
    });
    thing.goal = PAYS;
    this.merchant = { kind, thing };
  }

  private removeMerchant(): void {
    if (this.merchant && this.merchant.thing.hp > 0) this.game.world.remove(this.merchant.thing);
    this.merchant = undefined;
  }

  private watch(): void {
    for (const [owner, drive] of [...this.drives]) {
      if (unixTime() >= drive.owner.escort.endsAt) this.end(drive.owner, LOST);
      else if (this.game.clientOf(owner)) this.steer(drive);
    }
  }

  private steer(drive: Drive): void {
    const { thing, owner: role } = drive;
    const guard = { scene: role.sceneid, x: role.x, y: role.y };
    role.escort.at = { scene: thing.scene, x: thing.x, y: thing.y };
    if (isAt(thing, PAYS, 2)) {
      this.end(role, ARRIVED);
      return;
    }
    if (isAt(thing, BORDER.from, 1)) {
      this.game.world.place(thing, BORDER.to);
      return;
    }
    if (!drive.wasRobbed && thing.scene === BORDER.from.scene && thing.x <= AMBUSH_FROM_X) this.ambush(drive);
    const isHeld = drive.robbers.some((one) => one.hp > 0 && isAt(one, thing, GUARDS));
    const isGuarded = role.hp > 0 && isAt(guard, thing, GUARDS);
    thing.goal = isHeld || !isGuarded ? null : thing.scene === PAYS.scene ? PAYS : BORDER.from;
  }

  /** The player who strikes the last blow gets a part of the load, a few times a day. */
  private rob(by: number, { fail }: Cart): void {
    const client = this.game.clientOf(by);
    if (!client?.role || client.role.robberies >= LIMITS.robberies) return;
    client.role.robberies++;
    giveOrPost(this.game, client, fail);
  }

  private onLost({ owner, kind, robbers }: Drive, by: number): void {
    if (by !== owner.id) this.rob(by, kind);
    for (const one of robbers) this.game.world.after(ROBBERS_FLEE_MS, () => this.game.world.remove(one));
    // The wreck lies there for a while.
    this.drives.delete(owner.id);
    this.end(owner, LOST);
  }
}

function tellState(client: Client, { escort, escorts, robberies }: Role): void {
  client.send(Commands.C2023, (bytes) =>
    bytes.writeUint32(escort.cart).writeUint32(escorts).writeUint32(robberies).writeUint32(escort.endsAt),
  );
}

function tellPay(client: Client, role: Role): void {
  const { cart, result } = role.escortPay;
  tellState(client, role);
  client.send(Commands.C2024, (bytes) => bytes.writeUint32(cart).writeUint32(result).writeUint32(1));
}

/** What somebody gets for a cart. */
function payOf({ escortPay: { cart, result } }: Role, withMore: boolean): readonly Amount[] {
  const kind = carts.find(({ id }) => id === cart);
  if (!kind) return [];
  const [plain, more] = result === ARRIVED ? [kind.win, kind.more.win] : [kind.fail, kind.more.fail];
  const isDouble = Math.floor(minuteOfDay() / 60) === DOUBLE_HOUR;
  const brought = plain.map(([itemId, num]): Amount => [itemId, isDouble ? num * 2 : num]);
  return withMore ? [...brought, more] : brought;
}

/** Carts that players hire and guard on their way into the forest. */
export const escort: Feature = {
  fields: () => ({ escort: NONE, escortPay: { cart: 0, result: 0 } }),
  daily: () => ({ escorts: 0, robberies: 0 }),

  start(game) {
    const carters = new Carters(game);
    game.on(Commands.C2023, (client) => {
      if (!client.role) return;
      carters.put(client.role);
      tellState(client, client.role);
    });
    game.when('login', (client) => {
      // Once the player is on his map.
      if (client.role?.escortPay.cart)
        game.world.after(3000, () => client.role && tellPay(client, client.role));
    });
    game.when('logout', ({ role }) => {
      if (role) carters.remove(role.id);
    });
    game.on(Commands.C2022, (client) => {
      const { scene = 0, x = 0, y = 0 } = (client.role && carters.driveOf(client.role)?.thing) || {};
      client.send(Commands.C2022, (bytes) => bytes.writeUint32(scene).writeUint32(x).writeUint32(y));
    });
    game.answer(Commands.C2025, (client, role, payload) => {
      const cart = payload.readInt32();
      const kind = carts.find(({ id }) => id === cart);
      if (role.escortPay.cart) tellPay(client, role);
      const isFree = role.escort.cart === 0 && role.escortPay.cart === 0 && role.escorts < LIMITS.escorts;
      if (!kind || !isFree || role.hp <= 0 || !pay(client, [[PERMIT, kind.permits]])) return REFUSED;
      role.escorts++;
      role.escort = { cart, endsAt: unixTime() + SECONDS, at: START };
      carters.put(role);
      tellState(client, role);
      return 0;
    });
    game.on(Commands.C2021, (client) => {
      if (!client.role) return;
      carters.remove(client.role.id);
      client.role.escort = NONE;
      client.send(Commands.C2021);
    });
    game.answer(Commands.C2026, (client, role, payload) => {
      const withMore = payload.readInt32() === 1;
      const ingots = carts.find(({ id }) => id === role.escortPay.cart)?.more.ingots ?? 0;
      const price: Amount[] = withMore ? [[INGOTS, ingots]] : [];
      if (!role.escortPay.cart || !sell(client, payOf(role, withMore), price)) return REFUSED;
      role.escortPay = { cart: 0, result: 0 };
      return 0;
    });
    game.gmCommand('robbers', 'sends robbers to the cart', ({ role }) => {
      const drive = carters.driveOf(role);
      if (drive) carters.ambush(drive);
    });
    game.gmCommand(
      'cart_[1]',
      'brings the cart to the end of its way, or with 1 loses it',
      ({ role }, isLost = 0) => {
        if (role.escort.cart) carters.end(role, isLost ? LOST : ARRIVED);
      },
    );
  },
};
