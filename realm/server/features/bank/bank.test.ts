/*
 * Tests the bank from the side of a player: selling items, bidding, buying at once, and sharing
 * the loot of a siege. Requests go through `ask`, which returns 0 or an error code, while `say`
 * gives chat commands that make the computer players act or the auctions end. Results are read
 * from the role, whose ingots, sales and letters the bank changes directly.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { readListing, STradeType } from '../../../../src/features/trade/bank/TradeRecord';
import { Commands } from '../../../../src/net/Commands';
import { GameByteArray } from '../../../../src/net/GameByteArray';
import { makePlayer } from '../../../../tests/player';
import { spoils } from '../../../content/features/siege';
import { newGuild } from '../guilds/Guild';
import { letters } from '../letters';
import { trading } from './trading';

const GEM = 12_003;
const HELMET = 22_103;
/** A price that computer players pay for four gems. */
const FAIR_PRICE = 40;
/** A price that is too high for computer players. */
const HIGH_PRICE = 900;

function bank(things: [number, number][], ingots = 0) {
  const player = makePlayer([letters, trading], things, 0);
  const { game, role } = player;
  role.ingot = ingots;
  // The bank looks up bidders by id to pay them back and to send them their lots. Every other id
  // gives `undefined`, which the bank treats as a computer player.
  vi.spyOn(game.roles, 'find').mockImplementation((id) => (id === role.id ? role : undefined));
  return player;
}

it('sells items for their exact price, and gives an unsold item back with its extra attributes', () => {
  const { role, ask, say, left } = bank([
    [GEM, 10],
    [HELMET, 1],
  ]);
  role.items[1].merged = '[[1,2,3]]';
  // `item` is the place in the bag, counted from 1: place 2 is `role.items[1]`, the helmet.
  const sell = (item: number, count: number, price: number) => ask(Commands.C2113, item, count, price);
  // Refused are more gems than the player has, a count of zero, a price of 1 for five gems, and an
  // empty place. None of them may change the bag.
  expect([sell(1, 11, HIGH_PRICE), sell(1, 0, HIGH_PRICE), sell(1, 5, 1), sell(99, 1, 9)]).toEqual([
    1, 1, 4, 1,
  ]);
  expect(left()).toEqual([
    [GEM, 10],
    [HELMET, 1],
  ]);
  expect([sell(1, 4, FAIR_PRICE), sell(2, 1, 5), left()]).toEqual([0, 0, [[GEM, 6]]]);
  // Sales are in the order in which they were put up, so the second one is the helmet.
  ask(Commands.C2115, role.sales[1].id);
  expect([role.items[1].configId, role.items[1].merged, role.sales.length]).toEqual([HELMET, '[[1,2,3]]', 1]);
  // Computer players only buy items that have been for sale for some time.
  say('trade');
  expect(role.sales.length).toBe(1);
  // Makes the listing look old enough for the computer players. The seller then gets 95 percent of
  // the price: 38 of 40 ingots.
  role.sales[0].putaway_time = 0;
  say('trade');
  expect([role.sales, role.trades, role.letters.at(-1)]).toMatchObject([
    [],
    [{ kind: 'sold', price: FAIR_PRICE }],
    { ingots: FAIR_PRICE * 0.95 },
  ]);
});

it('accepts only the next bid, pays back an outbid player, and sends the item to the winner', () => {
  const { game, client, role, ask, say } = bank([], 5000);
  const auctions = () => {
    // A login makes the server send all listings as its last message, which is decoded here as the
    // client would do it.
    game.world.events.emit('login', client);
    const [, write] = vi.mocked(client.send).mock.lastCall ?? [];
    const bytes = new GameByteArray();
    write?.(bytes);
    bytes.pos = 0;
    return bytes
      .readList(bytes.readInt32(), () => readListing(bytes))
      .filter(({ type, maxPrice }) => type === STradeType.WORLD && maxPrice > 0);
  };
  const [{ id, price, maxPrice }, { id: other, price: start }] = auctions();
  const bid = (listing: number, sum: number) => [ask(Commands.C2114, listing, 1, sum), role.ingot];
  // One ingot above the opening price is refused, the exact price is accepted, and the highest
  // bidder can't bid again. Refusals cost nothing.
  expect([bid(id, price + 1), bid(id, price), bid(id, price)]).toEqual([
    [4, 5000],
    [0, 5000 - price],
    [4, 5000 - price],
  ]);
  say('outbid');
  expect([role.ingot, auctions()[0].bidders.length]).toEqual([5000, 2]);
  expect([bid(id, maxPrice), auctions().some((one) => one.id === id)]).toEqual([[0, 5000 - maxPrice], false]);
  expect(role.letters.at(-1)).toMatchObject({ title: '竞拍成功', ingots: 0 });
  // The computer players have bid on this lot, too, so its opening price is no longer the next
  // bid.
  expect(bid(other, start)[0]).toBe(4);
});

it('sells a lot at once to a player whose bid is higher than the price for that', () => {
  const { game, role, ask } = bank([], 5000);
  const lot = game.realmData.auctions?.find(({ maxPrice }) => maxPrice > 0);
  if (!lot) throw new Error('no auction');
  const { id, maxPrice } = lot;
  // With a highest price of 100, the bid stands at 99. An offer of 101 then buys the lot, but
  // costs only 100. `bidder` is left alone, so nobody is paid back.
  lot.bidding = maxPrice - 1;
  expect([ask(Commands.C2114, id, 1, maxPrice + 1), role.ingot]).toEqual([0, 5000 - maxPrice]);
  expect(game.realmData.auctions).not.toContain(lot);
});

it('keeps the item of a player for sale until somebody buys it', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { role, ask } = bank([[GEM, 4]]);
  ask(Commands.C2113, 1, 4, HIGH_PRICE);
  // The time of the sale is up, but instead of ending, it must get a new end. `time` is in
  // seconds, `Date.now()` in milliseconds.
  role.sales[0].time = 0;
  vi.advanceTimersByTime(2000);
  expect(role.sales.map(({ time }) => time * 1000 > Date.now())).toEqual([true]);
});

it('shares the proceeds of the loot of a siege among the guild that holds the city', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { game, role, say } = bank([]);
  // The proceeds go to those in `roles.all` whose guild has the id of the listing, here 7.
  vi.spyOn(game.roles, 'all', 'get').mockReturnValue([role]);
  role.guild = newGuild(7, '我会', '', '我');
  role.letters = [];
  game.world.events.emit('auction', spoils.guild, 'city', 7);
  // Lots without a bid bring no proceeds, so the computer players must bid before the auctions
  // end. As they also win, the player gets no letters but those with his share, one for each lot.
  say('outbid');
  say('hammer');
  vi.advanceTimersByTime(1500);
  expect(role.letters.map(({ title, ingots }) => [title, ingots > 0])).toEqual(
    spoils.guild.map(() => ['攻城分红', true]),
  );
});
