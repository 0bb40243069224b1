import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { firstDrops } from '../../content/features/hunts';
import { GOLD } from '../../content/tables/money';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import type { Game } from '../world/Game';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface RealmData {
    /** The second at which the event of first drops ends. */
    firstDrops: { endsAt: number };
  }
}

const EVENT_SECONDS = 5 * 86_400;
/** The quota of equipment whose reward every player can claim. */
const NO_QUOTA = 999;
/** State of a reward, as the client numbers it. */
const DropState = { missing: 0, claimable: 1, claimed: 2 } as const;
/** The order of these states in the client's list. */
const LIST_ORDER = [DropState.claimable, DropState.missing, DropState.claimed];
const ClaimResult = { done: 0, refused: 1 } as const;

/** Remembers the drop of equipment, if its first drop is rewarded. */
export function recordDrop({ hunts: { dropped } }: Role, item: number): void {
  if (firstDrops.some(({ equip }) => equip === item) && !dropped.includes(item)) dropped.push(item);
}

function stateOf({ hunts: { dropped, claimed } }: Role, equip: number): number {
  if (claimed.includes(equip)) return DropState.claimed;
  return dropped.includes(equip) ? DropState.claimable : DropState.missing;
}

/** Number of players who have claimed the reward for a piece of equipment. */
const countClaims = (game: Game, equip: number): number =>
  game.roles.all.filter(({ hunts }) => hunts.claimed.includes(equip)).length;

/** Sends a part of the list. The request names the first and the last row, counted from 1. */
function tellPage(game: Game, client: Client, payload: GameByteArray): void {
  const { role } = client;
  const first = Math.max(payload.readInt32(), 1);
  const last = payload.readInt32();
  if (!role) return;
  const sorted = LIST_ORDER.flatMap((state) =>
    firstDrops.filter(({ equip }) => stateOf(role, equip) === state),
  );
  const page = sorted.slice(first - 1, last);
  client.send(Commands.C2637, (bytes) => {
    bytes.writeInt32(page.length);
    for (const { equip } of page)
      bytes.writeInt32(equip).writeInt32(countClaims(game, equip)).writeInt32(stateOf(role, equip));
    bytes
      .writeInt32(first)
      .writeInt32(last)
      .writeInt32(game.realmData.firstDrops?.endsAt ?? 0);
  });
}

/** Gives the reward for a first drop, if other players haven't used up its quota. */
function claimReward(game: Game, client: Client, role: Role, payload: GameByteArray): number {
  const wanted = payload.readInt32();
  const row = firstDrops.find(({ equip }) => equip === wanted);
  const isOver = unixTime() >= (game.realmData.firstDrops?.endsAt ?? 0);
  if (!row || isOver || stateOf(role, wanted) !== DropState.claimable) return ClaimResult.refused;
  const isUsedUp = row.quota !== NO_QUOTA && countClaims(game, wanted) >= row.quota;
  if (isUsedUp || !giveOrSay(client, [[GOLD, row.gold]])) return ClaimResult.refused;
  role.hunts.claimed.push(wanted);
  return ClaimResult.done;
}

/** The event of first drops: for a few days, players get gold when certain equipment drops for them the first time. */
export function addFirstDrops(game: Game): void {
  game.realmData.firstDrops ??= { endsAt: unixTime() + EVENT_SECONDS };
  game.when('drop', ({ role }, item) => {
    if (role) recordDrop(role, item);
  });
  game.on(Commands.C2637, (client, payload) => tellPage(game, client, payload));
  game.answer(Commands.C2639, (client, role, payload) => claimReward(game, client, role, payload));
  game.gmCommand(
    'firstdrops_[SECONDS]',
    'ends the event of first drops, or lets it end after some seconds',
    (_master, seconds = 0) => {
      game.realmData.firstDrops = { endsAt: unixTime() + seconds };
    },
  );
}
