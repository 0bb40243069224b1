import { Commands } from '../../../src/net/Commands';
import { GameByteArray } from '../../../src/net/GameByteArray';
import { privileges as cards } from '../../content/features/privileges';
import { GOLD } from '../../content/tables/money';
import { recycling as recyclable } from '../../content/tables/rules';
import { give, isBetter, itemById, take } from '../base/bag';
import type { Client } from '../base/Client';
import { type BagItem, Container, type Role } from '../base/records';
import type { Feature } from '../world/Game';
import { refuseFused } from './fusion';
import { holdsCard } from './privileges';

const EVERY_MS = 2000;

const worth = new Map(recyclable.map(({ entry, gold }) => [entry, gold]));

/** Recycled pieces turn into coins. */
function recycle(client: Client, item: BagItem): void {
  const gold = worth.get(item.configId);
  if (!gold) return;
  const { num } = item;
  take(client, item, num);
  give(client, GOLD, gold * num);
}

/** What a player has ticked, as his client saved it; nothing while it isn't to happen by itself. */
function tickedBy({ settings }: Role): { items: ReadonlySet<number>; isPremium: boolean } | null {
  const saved = settings[Commands.C1216];
  if (!saved) return null;
  const bytes = new GameByteArray();
  bytes.writeArrayBuffer(Buffer.from(saved, 'base64'));
  bytes.pos = 0;
  bytes.readList(bytes.readInt32(), () => bytes.readUint8());
  const items = bytes.readList(bytes.readInt32(), () => [bytes.readInt32(), bytes.readUint8()]);
  const [isAuto, isPremium] = [bytes.readUint8() === 1, bytes.readUint8() === 1];
  return isAuto ? { items: new Set(items.map(([item]) => item)), isPremium } : null;
}

/** Pieces that players recycle, or that a card of privilege recycles for them. */
export const recycling: Feature = {
  start(game) {
    game.on(Commands.C1715, (client, payload) => {
      const count = payload.readInt32();
      const marked = new Set<BagItem>();
      for (let i = 0; i < count && payload.bytesAvailable >= 8; i++) {
        const item = client.role && itemById(client.role, payload.readUint32());
        payload.readUint32();
        if (item?.container === Container.Pack) marked.add(item);
      }
      const isRefused = refuseFused(client, marked);
      for (const item of isRefused ? [] : marked) recycle(client, item);
      client.send(Commands.C1715, (bytes) => bytes.writeByte(isRefused ? 1 : 0));
    });
    game.every(EVERY_MS, () => {
      for (const role of game.players()) {
        const client = game.clientOf(role.id);
        const mayHave = cards.some(({ id, recycles }) => recycles && holdsCard(role, id));
        const ticked = mayHave ? tickedBy(role) : null;
        if (!client || !ticked) continue;
        const due = role.items.filter(
          (item) =>
            item.container === Container.Pack &&
            ticked.items.has(item.configId) &&
            (ticked.isPremium || !item.entries?.length) &&
            // Nor what the player has put something into.
            !(item.merged || item.isInsured || isBetter(role, item.configId)),
        );
        for (const item of due) recycle(client, item);
      }
    });
  },
};
