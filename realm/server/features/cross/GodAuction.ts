import { BID } from '../../../../src/features/activity/cross/records';
import { Commands } from '../../../../src/net/Commands';
import { writeFields } from '../../../../src/net/fields';
import { AUCTION_SECONDS, Auction, PIECES_SOLD, pieces, SPOILS_SHARE } from '../../../content/features/cross';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import { say } from '../../base/say';
import type { Game } from '../../world/Game';
import { post } from '../letters';

/** The highest bid for one piece. */
interface Bid {
  /** Which piece of the auction it is, counted from 0. */
  index: number;
  /** Id of the bidder; 0 when the piece was sold to nobody. */
  id: number;
  /** The price in ingots. */
  value: number;
  name: string;
}

/** A bid must raise the last one by this share of the starting price. */
const LEAST_RAISE = 0.05;
/** Computer players who bid in turn. */
const BIDDERS = [
  { id: 900_201, name: 's2·沧浪客' },
  { id: 900_202, name: 's3·北冥' },
];
/** Computer players don't bid more than this many times the starting price. */
const BIDDERS_LIMIT = 1.6;
/** Computer players bid every few seconds. */
const BID_EVERY_SECONDS = 5;
/** Computer players don't bid in the last seconds, so that players can win. */
const LAST_BID_SECONDS = 12;

/** Draws the pieces that the demon god will leave. Returns their ids in the table `CrossAuction`. */
export function drawLoot(): readonly number[] {
  const left = pieces.map((_piece, i) => i + 1);
  return Array.from(
    { length: PIECES_SOLD },
    () => left.splice(Math.floor(Math.random() * left.length), 1)[0],
  );
}

/** The auction of the demon god's loot. The pieces are sold one after the other to the players who are there. */
export class GodAuction {
  /** The second from which players can bid. */
  private readonly opensAt = unixTime() + Auction.opensIn;
  /** Which piece is being sold, counted from 0. */
  private index = 0;
  /** The second at which the bidding for this piece ends. */
  private endsAt = this.opensAt + Auction.piece;
  /** The end of the pause after a sold piece; 0 while players can bid. */
  private pausesUntil = 0;
  /** The highest bid for each piece, by its index. */
  private readonly bids = new Map<number, Bid>();
  /** The sum of all prices that were paid. */
  private proceeds = 0;

  constructor(
    private readonly game: Game,
    private readonly guests: () => Iterable<Client>,
    /** Ids of the players who divide a part of the proceeds. */
    private readonly sharerIds: readonly number[] = [],
    /** The pieces: their ids in the table `CrossAuction`. */
    private readonly loot = drawLoot(),
  ) {
    for (const client of guests()) this.sendAll(client);
  }

  get isOver(): boolean {
    return this.index >= this.loot.length;
  }

  /** Sends all pieces and bids to a player. */
  sendAll(client: Client): void {
    client.send(Commands.C2517, (bytes) => {
      bytes
        .writeInt32(this.opensAt + AUCTION_SECONDS)
        .writeInt32(this.index)
        .writeInt32(this.loot.length);
      for (const piece of this.loot) bytes.writeInt32(piece);
    });
    this.sendBids(client);
  }

  /** Accepts a player's bid, or tells him why it isn't possible. */
  bid(client: Client, price: number): void {
    client.send(Commands.C2514);
    const { role } = client;
    if (!role) return;
    const refusal = this.findRefusal(role, price);
    if (refusal) say(client, refusal);
    else this.accept({ index: this.index, id: role.id, value: price, name: role.name });
  }

  private findRefusal(role: Role, price: number): string | undefined {
    const isOpen = !this.isOver && this.pausesUntil === 0 && unixTime() >= this.opensAt;
    if (!isOpen) return '现在不能出价';
    if (this.bids.get(this.index)?.id === role.id) return '您的出价已是最高';
    if (price < this.leastBid) return '已有人出价更高，请重新出价';
    return price > role.ingot ? '元宝不足' : undefined;
  }

  /** Runs every second: sells the piece, goes on to the next one, or lets a computer player bid. */
  update(): void {
    const now = unixTime();
    if (this.isOver || now < this.opensAt) return;
    if (this.pausesUntil > 0) {
      if (now >= this.pausesUntil) this.beginNextPiece();
    } else if (now >= this.endsAt) {
      this.sellPiece();
    } else if (this.endsAt - now > LAST_BID_SECONDS && now % BID_EVERY_SECONDS === 0) {
      this.bidForComputerPlayer();
    }
  }

  private bidForComputerPlayer(): void {
    if (this.leastBid > this.startingPrice * BIDDERS_LIMIT) return;
    const leaderId = this.bids.get(this.index)?.id;
    const bidder = BIDDERS.find(({ id }) => id !== leaderId) ?? BIDDERS[0];
    this.accept({ index: this.index, value: this.leastBid, ...bidder });
  }

  private get startingPrice(): number {
    return pieces[this.loot[this.index] - 1].price;
  }

  private get leastBid(): number {
    const highest = this.bids.get(this.index)?.value ?? this.startingPrice;
    return highest + Math.ceil(this.startingPrice * LEAST_RAISE);
  }

  private accept(bid: Bid): void {
    this.bids.set(this.index, bid);
    this.sendBidsToAll();
  }

  /** Ends the bidding for a piece. The winner pays now, also when he has left; if he can't, the piece isn't sold. */
  private sellPiece(): void {
    const bid = this.bids.get(this.index);
    const winner = bid && this.game.roles.find(bid.id);
    if (winner && winner.ingot >= bid.value) this.deliver(winner, bid.value);
    else if (winner) this.bids.set(this.index, { index: this.index, id: 0, value: 0, name: '' });
    this.proceeds += this.bids.get(this.index)?.value ?? 0;
    this.pausesUntil = unixTime() + Auction.pause;
    this.sendBidsToAll();
  }

  /** Takes the price from the winner, and sends him the piece in a letter. */
  private deliver(winner: Role, price: number): void {
    winner.ingot -= price;
    this.game.clientOf(winner.id)?.tellRole(['ingot']);
    const [item, count] = pieces[this.loot[this.index] - 1].item;
    const body = '你在妖神拍卖中拔得头筹，宝物随信奉上。';
    post(this.game, winner, { from: '拍卖使', title: '拍卖所得', body, items: [[item, count]] });
  }

  private beginNextPiece(): void {
    this.index++;
    if (this.isOver) this.shareProceeds();
    this.pausesUntil = 0;
    this.endsAt = unixTime() + Auction.piece;
    this.sendBidsToAll();
  }

  private shareProceeds(): void {
    const shared = (this.proceeds * SPOILS_SHARE) / 100;
    const ingots = Math.floor(shared / Math.max(this.sharerIds.length, 1));
    if (ingots === 0) return;
    for (const id of this.sharerIds) {
      const role = this.game.roles.find(id);
      const body = '妖神的宝物已经拍完，这是您的一份所得。';
      if (role) post(this.game, role, { from: '拍卖使', title: '拍卖分红', body, ingots });
    }
  }

  private sendBidsToAll(): void {
    for (const client of this.guests()) this.sendBids(client);
  }

  private sendBids(client: Client): void {
    client.send(Commands.C2518, (bytes) => {
      bytes.writeInt32(this.index).writeInt32(this.bids.size);
      for (const bid of this.bids.values()) writeFields(bytes, BID, bid);
      bytes.writeInt32(this.pausesUntil).writeInt32(this.endsAt);
    });
  }
}
