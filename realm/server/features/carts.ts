import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import { BORDER, type Cart, carts, DESTINATION, LIMITS, ROBBER, START } from '../../content/features/escort';
import { creatures } from '../../content/tables/creatures';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { say } from '../base/say';
import { Kind, monster, type Place, type Thing } from '../base/things';
import type { Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';

/** Results of an escort, as the client numbers them. */
export const EscortResult = { arrived: 1, lost: 2 } as const;
/** The value of `Role.escort` when the player has no cart. */
export const NO_ESCORT: Role['escort'] = { cart: 0, endsAt: 0, at: START };

/** A cart only drives while its owner is at most this many cells away, and no robber is. */
const GUARD_CELLS = 8;
/** Robbers come when the cart has reached this column of the first map. It drives to the west. */
const AMBUSH_X = 50;
/** Time for which the robbers stay after they have destroyed a cart. */
const ROBBERS_STAY_MS = 4000;
/** Seconds from one merchant's cart to the next, and seconds for which one stays. */
const MERCHANT_SCHEDULE = { every: 300, lasts: 120 };
/** Merchants send carts only while a player of this level is in the forest. */
const MERCHANT_LEVEL = 30;

const isNear = (one: Place, other: Place, cells: number) =>
  one.scene === other.scene && ZelMapUtil.getDistance(one, other) <= cells;

const creatureOf = (id: number) => creatures.find(({ entry }) => entry === id);

/** The cart of a player on its way. */
interface Drive {
  owner: Role;
  kind: Cart;
  cart: Thing;
  robbers: Thing[];
  /** Whether the robbers have come. They come once. */
  wasAmbushed: boolean;
}

/** Sends the player's cart, and how many carts he has escorted and robbed today. */
export function tellEscort(client: Client, { escort, escorts, robberies }: Role): void {
  client.send(Commands.C2023, (bytes) =>
    bytes.writeUint32(escort.cart).writeUint32(escorts).writeUint32(robberies).writeUint32(escort.endsAt),
  );
}

/** Tells the player that his cart has arrived or is lost. The client then offers the reward. */
export function tellResult(client: Client, role: Role): void {
  const { cart, result } = role.escortPay;
  tellEscort(client, role);
  client.send(Commands.C2024, (bytes) => bytes.writeUint32(cart).writeUint32(result).writeUint32(1));
}

/** All carts on the road: those that players escort, and now and then one of a merchant, for players to rob. */
export class Carts {
  /** The carts of players, by the id of the owner. */
  private readonly drives = new Map<number, Drive>();
  /** The merchant's cart that is on the road now. */
  private merchant: { kind: Cart; cart: Thing } | undefined;

  constructor(private readonly game: Game) {
    game.every(1000, () => this.update());
    game.schedule('merchant', {
      ...MERCHANT_SCHEDULE,
      begin: () => this.sendMerchant(),
      end: () => this.removeMerchant(),
    });
    game.when('hurt', (target, damage, attackerId) => {
      if (damage >= target.hp) this.onDestroyed(target, attackerId);
    });
  }

  driveOf({ id }: Role): Drive | undefined {
    return this.drives.get(id);
  }

  /** Puts a player's cart on the road, or back to where it was when he lost the connection. */
  putOnRoad(owner: Role): void {
    const { id, name, escort } = owner;
    const kind = carts.find((one) => one.id === escort.cart);
    if (!kind || this.drives.has(id)) return;
    if (unixTime() >= escort.endsAt) {
      this.finish(owner, EscortResult.lost);
      return;
    }
    const cart = this.addCart(kind, escort.at, { id, name });
    if (!cart) return;
    cart.hp = escort.hp ?? cart.hp;
    const drive: Drive = { owner, kind, cart, robbers: [], wasAmbushed: escort.robbers !== undefined };
    this.drives.set(id, drive);
    if (escort.robbers) this.ambush(drive, escort.robbers);
  }

  /** Takes a player's cart and its robbers off the map. */
  remove(ownerId: number): void {
    const drive = this.drives.get(ownerId);
    if (!drive) return;
    this.drives.delete(ownerId);
    for (const one of [drive.cart, ...drive.robbers]) {
      if (one.hp > 0) this.game.world.remove(one);
    }
  }

  /** Ends an escort. If the owner is away, he hears of the result after his next login. */
  finish(owner: Role, result: number): void {
    owner.escortPay = { cart: owner.escort.cart, result };
    owner.escort = NO_ESCORT;
    this.remove(owner.id);
    const client = this.game.clientOf(owner.id);
    if (client) tellResult(client, owner);
  }

  /** Lets robbers attack a cart, and tells its owner why it has stopped. */
  ambush(drive: Drive, count = drive.kind.robbers): void {
    const creature = creatureOf(ROBBER);
    if (!creature) return;
    const client = this.game.clientOf(drive.owner.id);
    if (client) say(client, '劫匪拦住了镖车，快击退他们！');
    drive.wasAmbushed = true;
    const { scene, x, y, id: foe } = drive.cart;
    for (let i = 0; i < count; i++) {
      const robber = { ...monster(creature, scene, { x, y, reach: 4 }), foe, staysDead: true };
      drive.robbers.push(this.game.world.add(robber));
    }
  }

  private addCart(
    kind: Cart,
    { scene, x, y }: Place,
    owner: { id: number; name: string },
  ): Thing | undefined {
    const creature = creatureOf(kind.id);
    if (!creature) return undefined;
    return this.game.world.add({
      ...monster(creature, scene, { x, y, reach: 1 }),
      name: `${owner.name}的${creature.name}`,
      ownerId: owner.id,
      mind: 'travel',
      restsUntil: 0,
    });
  }

  /**
   * Sends a merchant's cart from the border into the forest, where players can rob it. Only players with an attack mode
   * against others can do so. The merchant is a computer player who is on another map.
   */
  private sendMerchant(): void {
    const { scene } = BORDER.to;
    const hasPlayers = [...this.game.players()].some(
      ({ sceneid, level }) => sceneid === scene && level >= MERCHANT_LEVEL,
    );
    const merchant = [...this.game.world.things.values()].find(
      (one) => one.kind === Kind.Player && one.scene !== scene,
    );
    const kind = carts[Math.floor(Math.random() * carts.length)];
    if (!hasPlayers || !merchant) return;
    const cart = this.addCart(kind, BORDER.to, merchant);
    if (!cart) return;
    cart.goal = DESTINATION;
    this.merchant = { kind, cart };
  }

  private removeMerchant(): void {
    if (this.merchant && this.merchant.cart.hp > 0) this.game.world.remove(this.merchant.cart);
    this.merchant = undefined;
  }

  /** Runs every second. Carts whose owner is away aren't on the map. */
  private update(): void {
    for (const [ownerId, drive] of [...this.drives]) {
      if (unixTime() >= drive.owner.escort.endsAt) this.finish(drive.owner, EscortResult.lost);
      else if (this.game.clientOf(ownerId)) this.steer(drive);
    }
  }

  /** Leads a cart over the border to its goal, or lets it stop. */
  private steer(drive: Drive): void {
    const { cart, owner, robbers, wasAmbushed } = drive;
    owner.escort.at = { scene: cart.scene, x: cart.x, y: cart.y };
    owner.escort.hp = cart.hp;
    if (wasAmbushed) owner.escort.robbers = robbers.filter(({ hp }) => hp > 0).length;
    if (isNear(cart, DESTINATION, 2)) {
      this.finish(owner, EscortResult.arrived);
      return;
    }
    if (isNear(cart, BORDER.from, 1)) {
      this.game.world.place(cart, BORDER.to);
      return;
    }
    const isOnFirstMap = cart.scene === BORDER.from.scene;
    if (!drive.wasAmbushed && isOnFirstMap && cart.x <= AMBUSH_X) this.ambush(drive);
    const nextStop = cart.scene === DESTINATION.scene ? DESTINATION : BORDER.from;
    cart.goal = this.canDrive(drive) ? nextStop : null;
  }

  /** Whether the owner is alive and near his cart, and no robber is. */
  private canDrive({ cart, owner, robbers }: Drive): boolean {
    const ownerPlace = { scene: owner.sceneid, x: owner.x, y: owner.y };
    if (owner.hp <= 0 || !isNear(ownerPlace, cart, GUARD_CELLS)) return false;
    return !robbers.some((one) => one.hp > 0 && isNear(one, cart, GUARD_CELLS));
  }

  private onDestroyed(target: Thing, attackerId: number): void {
    if (this.merchant?.cart === target) this.giveLoot(attackerId, this.merchant.kind);
    for (const drive of this.drives.values()) {
      if (drive.cart === target) this.loseCart(drive, attackerId);
    }
  }

  /** The player who destroys a cart gets a part of its load, a few times a day. */
  private giveLoot(attackerId: number, { fail: loot }: Cart): void {
    const client = this.game.clientOf(attackerId);
    if (!client?.role) return;
    if (client.role.robberies >= LIMITS.robberies) {
      say(client, '今日劫镖次数已用完，没有收获');
      return;
    }
    client.role.robberies++;
    giveOrPost(this.game, client, loot);
  }

  private loseCart({ owner, kind, robbers }: Drive, attackerId: number): void {
    if (attackerId !== owner.id) this.giveLoot(attackerId, kind);
    for (const one of robbers) this.game.world.after(ROBBERS_STAY_MS, () => this.game.world.remove(one));
    // Without its drive, `finish` doesn't remove the destroyed cart: it stays visible for a while.
    this.drives.delete(owner.id);
    this.finish(owner, EscortResult.lost);
  }
}
