import { Commands } from '../../../src/net/Commands';
import {
  castEntries,
  castingCost,
  entriesOf,
  fates,
  fusionCost,
  jadeOf,
  type Melted,
  SOUL,
  SPIRIT_BOX,
  soulBonus,
} from '../../content/features/fusion';
import { attributes } from '../../content/tables/attributes';
import { equipment, TIMELESS } from '../../content/tables/equipment';
import { GOLD, INGOTS } from '../../content/tables/money';
import { ruleTables } from '../../content/tables/rules';
import { freeCells, freeSlot, give, itemById, pay, rowOf, take, tellSlot } from '../base/bag';
import type { Client } from '../base/Client';
import { type BagItem, Container, type Role } from '../base/records';
import { say } from '../base/say';
import type { Feature } from '../world/Game';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** Pages of equipment that have melted into their souls. */
    souls: number[];
  }
}

const INSURANCE = 5000;
const [DONE, REFUSED] = [1, 0];
const ATTRIBUTES = attributes.map(([column]) => column);

const slotOf = ({ configId }: BagItem) => Number(rowOf(configId)?.inventorytype ?? 0);
const isFate = ({ configId }: BagItem) => fates.some(({ item }) => item === configId);
const isMaterial = (item: BagItem) => entriesOf(item.configId) > 0 || isFate(item);
/** Whether something has melted into a piece. */
export const isFused = (item: BagItem): boolean => Boolean(item.merged) && !isMaterial(item);

/** Whether something has melted into one of these pieces, and would be gone with it: the owner hears how to save it. */
export function refuseFused(client: Client, pieces: Iterable<BagItem>): boolean {
  if (![...pieces].some(isFused)) return false;
  say(client, '装备中融有灵玉或命运，请先在神炉中拆分');
  return true;
}

/** The list of attributes, also of a fate item. */
function meltedOf({ merged }: BagItem): Melted[] {
  if (!merged) return [];
  const data = JSON.parse(merged);
  return Array.isArray(data) ? data : data.attr;
}

/** Melts a material into a piece of its slot; nothing happens to either when that can't be. */
function fuse(client: Client, role: Role, pieceId: number, materialId: number): boolean {
  const [piece, material] = [itemById(role, pieceId), itemById(role, materialId)];
  if (!piece || !material || piece.merged || rowOf(piece.configId)?.type !== 1) return false;
  const isFair = isMaterial(material) && material.container === Container.Pack;
  const gold = isFate(material) ? 0 : fusionCost(slotOf(piece));
  if (isFate(material) && rowOf(piece.configId)?.subtype !== TIMELESS) return false;
  if (!isFair || slotOf(piece) !== slotOf(material) || !pay(client, [[GOLD, gold]])) return false;
  // What was cast anew still waits for a choice.
  Object.assign(piece, { merged: material.merged, recast: material.recast });
  piece.fate = isFate(material) ? material.configId : 0;
  take(client, material, 1);
  tellSlot(client, piece.container, piece.slot);
  client.tellWholeRole();
  return true;
}

/** Takes out what was melted into a piece; it comes back as the thing that it was. */
function split(client: Client, role: Role, id: number): boolean {
  const piece = itemById(role, id);
  if (!piece || !isFused(piece) || freeCells(role) === 0) return false;
  if (!pay(client, [[GOLD, fusionCost(slotOf(piece))]])) return false;
  const { merged, recast, fate } = piece;
  const slot = freeSlot(role, Container.Pack);
  const kind = meltedOf(piece).length === entriesOf(jadeOf(0, 1)) ? 0 : 1;
  Object.assign(piece, { merged: undefined, recast: undefined, fate: undefined });
  tellSlot(client, piece.container, piece.slot);
  give(client, fate || jadeOf(kind, slotOf(piece)), 1);
  const material = role.items.find((item) => item.container === Container.Pack && item.slot === slot);
  if (material) Object.assign(material, { merged, recast });
  tellSlot(client, Container.Pack, slot);
  client.tellWholeRole();
  return true;
}

/** Casts what isn't locked anew; the player then says what stays. */
function cast(client: Client, role: Role, id: number, locked: readonly number[]): void {
  const piece = itemById(role, id);
  if (!piece?.merged || piece.recast || piece.fate || isFate(piece)) return;
  const old = meltedOf(piece);
  const { need, gold, locks } = castingCost(old.length);
  const ingots = locked.length > 0 ? locks[locked.length - 1] : 0;
  const isFair = locked.length < old.length && new Set(locked).size === locked.length;
  if (!isFair || ingots === undefined || !pay(client, [need, [GOLD, gold], [INGOTS, ingots]])) return;
  const kept = locked.map((i) => old[i]?.[0]);
  const fresh = castEntries(old.length + kept.length).filter(([attribute]) => !kept.includes(attribute));
  piece.recast = JSON.stringify(old.map((entry, i) => (locked.includes(i) ? entry : fresh.shift())));
  tellSlot(client, piece.container, piece.slot);
}

/** Melts all that is worn of a page into its soul, when it is a full set. */
function melt(client: Client, role: Role, soul: number): boolean {
  const worn = role.items.filter(
    ({ container, configId }) => container === Container.Worn && rowOf(configId)?.subtype === soul,
  );
  const stage = stageOf(soul);
  const isFull = worn.filter(({ configId }) => rowOf(configId)?.advance === stage).length >= 10;
  if (role.souls.includes(soul) || !isFull) return false;
  if (refuseFused(client, worn) || !giveOrSay(client, [[SPIRIT_BOX, 1]])) return false;
  role.souls.push(soul);
  // The player sees what melts before it is gone.
  client.send(Commands.C2622, (bytes) => bytes.writeInt32(0));
  for (const piece of worn) take(client, piece, piece.num);
  client.tellWholeRole();
  return true;
}

/** The stage of the pieces that a soul asks for. */
function stageOf(soul: number): number {
  const { Index, Data } = ruleTables.EquipPage;
  const page = Object.values(Data).find((row) => row[Index.subType] === soul);
  return Number(page?.[Index.advanceE]);
}

const isInsurable = ({ configId, bind, isInsured }: BagItem) => {
  const row = rowOf(configId);
  return row?.type === 1 && Number(row.spquiredlevel) > 0 && !bind && !isInsured;
};

/** What melts into worn pieces: jades, fates and jewels; and the souls into which whole pages melt. */
export const fusion: Feature = {
  fields: () => ({ souls: [] }),
  finishItem(item) {
    const count = entriesOf(item.configId);
    const fate = fates.find((one) => one.item === item.configId);
    if (count > 0) item.merged = JSON.stringify(castEntries(count));
    if (fate) item.merged = JSON.stringify({ attr: fate.attr, show: 1, entry: fate.item });
  },
  bonus(role, column) {
    const attribute = ATTRIBUTES.indexOf(column) + 1;
    const worn = role.items.filter(({ container }) => container === Container.Worn);
    const melted = worn.flatMap(meltedOf).filter(([one]) => one === attribute);
    const powers = worn.map(({ fate }) => fates.find(({ item }) => item === fate)?.power);
    return (
      melted.reduce((sum, [, , value]) => sum + value, 0) +
      powers.reduce((sum, power) => sum + (power?.[0] === column ? power[1] : 0), 0) +
      (role.souls.includes(SOUL) ? soulBonus(column) : 0)
    );
  },

  start(game) {
    const whole = (command: Commands, run: (client: Client, role: Role, ...numbers: number[]) => boolean) =>
      game.on(command, (client, payload) => {
        const { role } = client;
        const numbers = Array.from({ length: Math.floor(payload.bytesAvailable / 4) }, () =>
          payload.readInt32(),
        );
        const isDone = role ? run(client, role, ...numbers) : false;
        client.send(command, (bytes) => bytes.writeInt32(isDone ? DONE : REFUSED));
      });
    whole(Commands.C2197, (client, role, piece, material) => {
      const isDone = fuse(client, role, piece, material);
      if (isDone) game.world.events.emit('deed', client, 'fuse');
      return isDone;
    });
    whole(Commands.C2198, split);
    whole(Commands.C2573, (client, role, id, _count, ...locked) => {
      cast(client, role, id, locked);
      return true;
    });
    whole(Commands.C2574, (client, role, id, choice) => {
      const piece = itemById(role, id);
      if (!piece?.recast) return false;
      if (choice === 1) piece.merged = piece.recast;
      piece.recast = undefined;
      tellSlot(client, piece.container, piece.slot);
      client.tellWholeRole();
      return true;
    });
    // The wearer lets the power of a fate be seen, or hides it.
    game.answer(Commands.C2205, (client, role, payload) => {
      const piece = itemById(role, payload.readInt32());
      if (!piece?.fate || !piece.merged) return 1;
      const fate = JSON.parse(piece.merged);
      piece.merged = JSON.stringify({ ...fate, show: fate.show ? 0 : 1 });
      tellSlot(client, piece.container, piece.slot);
      return 0;
    });

    game.on(Commands.C1717, (client, payload) => {
      const piece = client.role && itemById(client.role, payload.readInt32());
      const isFair = client.role && piece && isInsurable(piece) && pay(client, [[INGOTS, INSURANCE]]);
      if (piece && isFair) {
        piece.isInsured = true;
        tellSlot(client, piece.container, piece.slot);
      }
      client.send(Commands.C1717, (bytes) => bytes.writeByte(isFair ? 0 : 1));
    });

    game.on(Commands.C2621, (client) => {
      const souls = client.role?.souls ?? [];
      client.send(Commands.C2621, (bytes) => {
        bytes.writeInt32(souls.length);
        for (const soul of souls) bytes.writeInt32(soul);
      });
    });
    game.on(Commands.C2622, (client, payload) => {
      const isDone = client.role ? melt(client, client.role, payload.readInt32()) : false;
      if (!isDone) client.send(Commands.C2622, (bytes) => bytes.writeInt32(1));
    });
    // No piece has holes yet.
    game.on(Commands.C2213, (client) => client.sendJson(Commands.C2213, []));

    game.gmCommand('soul_set', 'brings all that melts into the soul', (master) => {
      const stage = stageOf(SOUL);
      const set = new Map(
        equipment
          .filter(
            ({ subtype, advance, allowableclass: job }) => subtype === SOUL && advance === stage && !job,
          )
          .map(({ inventorytype, entry }) => [inventorytype, entry]),
      );
      for (const entry of set.values()) give(master.client, entry, 1);
    });
  },
};
