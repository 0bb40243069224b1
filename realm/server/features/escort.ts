import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { carts as cartTable, DOUBLE_HOUR, LIMITS, PERMIT, START } from '../../content/features/escort';
import { INGOTS } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { minuteOfDay, unixTime } from '../base/clock';
import type { Role } from '../base/records';
import type { Place } from '../base/things';
import type { Feature, Game } from '../world/Game';
import { Carts, EscortResult, NO_ESCORT, tellEscort, tellResult } from './carts';
import { sell } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /**
     * The player's cart on its way: its kind (0 for none), the second until which it may drive, its last place and
     * health, and how many robbers are left, if they have come.
     */
    escort: { cart: number; endsAt: number; at: Place; hp?: number; robbers?: number };
    /** The escort whose reward the player hasn't claimed yet: the cart's kind (0 for none), and an `EscortResult`. */
    escortPay: { cart: number; result: number };
    /** Number of carts that the player has hired today. */
    escorts: number;
    /** Number of carts that the player has robbed today. */
    robberies: number;
  }
}

const Answer = { done: 0, refused: 1 } as const;
/** Time that a cart has for its way. */
const DRIVE_SECONDS = 600;
/** After the login the client needs this long until it can show the result of an escort. */
const AFTER_LOGIN_MS = 3000;

/** The reward for the player's last cart. `withMore` adds the part that he only gets for ingots. */
function rewardFor({ escortPay }: Role, { withMore }: { withMore: boolean }): readonly Amount[] {
  const kind = cartTable.find(({ id }) => id === escortPay.cart);
  if (!kind) return [];
  const hasArrived = escortPay.result === EscortResult.arrived;
  const isDouble = Math.floor(minuteOfDay() / 60) === DOUBLE_HOUR;
  const load = hasArrived ? kind.win : kind.fail;
  const reward = load.map(([itemId, num]): Amount => [itemId, isDouble ? num * 2 : num]);
  if (!withMore) return reward;
  return [...reward, hasArrived ? kind.more.win : kind.more.fail];
}

/** Hires a cart for permits, and sends it off. */
function hireCart(carts: Carts, client: Client, role: Role, payload: GameByteArray): number {
  const cart = payload.readInt32();
  const kind = cartTable.find(({ id }) => id === cart);
  // The player must claim his last reward first, so he is told about it again.
  if (role.escortPay.cart) tellResult(client, role);
  const isFree = role.escort.cart === 0 && role.escortPay.cart === 0 && role.escorts < LIMITS.escorts;
  if (!kind || !isFree || role.hp <= 0) return Answer.refused;
  if (!pay(client, [[PERMIT, kind.permits]])) return Answer.refused;
  role.escorts++;
  role.escort = { cart, endsAt: unixTime() + DRIVE_SECONDS, at: START };
  carts.putOnRoad(role);
  tellEscort(client, role);
  return Answer.done;
}

/** Gives up the cart that is on its way. There is no reward for it. */
function giveUpCart(carts: Carts, client: Client): void {
  if (!client.role) return;
  carts.remove(client.role.id);
  client.role.escort = NO_ESCORT;
  client.send(Commands.C2021);
}

function claimReward(client: Client, role: Role, payload: GameByteArray): number {
  const withMore = payload.readInt32() === 1;
  const kind = cartTable.find(({ id }) => id === role.escortPay.cart);
  if (!kind) return Answer.refused;
  const price: Amount[] = withMore ? [[INGOTS, kind.more.ingots]] : [];
  if (!sell(client, rewardFor(role, { withMore }), price)) return Answer.refused;
  role.escortPay = { cart: 0, result: 0 };
  return Answer.done;
}

/** Sends where the player's cart is; zeros if he has none. */
function tellCartPlace(carts: Carts, client: Client): void {
  const cart = client.role ? carts.driveOf(client.role)?.cart : undefined;
  const { scene, x, y } = cart ?? { scene: 0, x: 0, y: 0 };
  client.send(Commands.C2022, (bytes) => bytes.writeUint32(scene).writeUint32(x).writeUint32(y));
}

/** The cart disappears while its owner is away. The client asks for it when he is back, and it drives on. */
function addEvents(game: Game, carts: Carts): void {
  game.on(Commands.C2023, (client) => {
    if (!client.role) return;
    carts.putOnRoad(client.role);
    tellEscort(client, client.role);
  });
  game.when('logout', ({ role }) => {
    if (role) carts.remove(role.id);
  });
  game.when('login', (client) => {
    if (!client.role?.escortPay.cart) return;
    game.world.after(AFTER_LOGIN_MS, () => {
      if (client.role) tellResult(client, client.role);
    });
  });
}

function addGmCommands(game: Game, carts: Carts): void {
  game.gmCommand('robbers', 'sends robbers to the player’s cart', ({ role }) => {
    const drive = carts.driveOf(role);
    if (drive) carts.ambush(drive);
  });
  game.gmCommand('cart_[1]', 'lets the player’s cart arrive, or with 1 get lost', ({ role }, isLost = 0) => {
    if (role.escort.cart) carts.finish(role, isLost ? EscortResult.lost : EscortResult.arrived);
  });
}

/** Players hire carts, and guard them on their way into the forest. */
export const escort: Feature = {
  fields: () => ({ escort: NO_ESCORT, escortPay: { cart: 0, result: 0 } }),
  daily: () => ({ escorts: 0, robberies: 0 }),

  start(game) {
    const carts = new Carts(game);
    addEvents(game, carts);
    game.on(Commands.C2021, (client) => giveUpCart(carts, client));
    game.on(Commands.C2022, (client) => tellCartPlace(carts, client));
    game.answer(Commands.C2025, (client, role, payload) => hireCart(carts, client, role, payload));
    game.answer(Commands.C2026, claimReward);
    addGmCommands(game, carts);
  },
};
