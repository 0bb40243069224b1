import { BID } from '../../../../src/features/activity/cross/records';
import { Commands } from '../../../../src/net/Commands';
import { writeFields } from '../../../../src/net/fields';
import { AUCTION_SECONDS, Auction, PIECES_SOLD, pieces, SPOILS_SHARE } from '../../../content/features/cross';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { Game } from '../../world/Game';
import { post } from '../letters';

interface Bid {
  index: number;
  id: number;
  value: number;
  name: string;
}

const STEP = 0.05;
/** They bid in turn, up to so many times what a piece began at, and leave the last word to players. */
const BIDDERS = [
  { id: 900_201, name: 's2·沧浪客' },
  { id: 900_202, name: 's3·北冥' },
];
const MOST = 1.6;
const LAST_BID_BEFORE = 12;

/** Draws the pieces that the demon god will leave: their ids in the table `CrossAuction`. */
export function drawSpoils(): readonly number[] {
  const left = pieces.map((_piece, i) => i + 1);
  return Array.from(
    { length: PIECES_SOLD },
    () => left.splice(Math.floor(Math.random() * left.length), 1)[0],
  );
}

/** Sells what the demon god has left, one piece after the other, to whoever is there. */
export class GodAuction {
  private readonly begins = unixTime() + Auction.opensIn;
  private index = 0;
  private ends = this.begins + Auction.piece;
  /** The end of the pause after a sold piece. */
  private pausesUntil = 0;
  private readonly bids = new Map<number, Bid>();
  private proceeds = 0;

  constructor(
    private readonly game: Game,
    private readonly guests: () => Iterable<Client>,
    /** Those who have done enough against him divide a part of the price. */
    private readonly sharers: readonly number[] = [],
    private readonly lots = drawSpoils(),
  ) {
    for (const client of guests()) this.tellAll(client);
  }

  get isOver(): boolean {
    return this.index >= this.lots.length;
  }

  /** To somebody who comes, and to everybody when it opens. */
  tellAll(client: Client): void {
    client.send(Commands.C2517, (bytes) => {
      bytes
        .writeInt32(this.begins + AUCTION_SECONDS)
        .writeInt32(this.index)
        .writeInt32(this.lots.length);
      for (const lot of this.lots) bytes.writeInt32(lot);
    });
    this.tellBids(client);
  }

  bid(client: Client, price: number): void {
    const { role } = client;
    client.send(Commands.C2514);
    const isOpen = !this.isOver && !this.pausesUntil && unixTime() >= this.begins;
    const leads = this.bids.get(this.index)?.id === role?.id;
    if (!role || !isOpen || leads || price < this.least || price > role.ingot) return;
    this.take({ index: this.index, id: role.id, value: price, name: role.name });
  }

  /** Runs each second. */
  check(): void {
    const now = unixTime();
    if (this.isOver || now < this.begins) return;
    if (this.pausesUntil) {
      if (now >= this.pausesUntil) this.next();
    } else if (now >= this.ends) {
      this.sell();
    } else if (this.ends - now > LAST_BID_BEFORE && now % 5 === 0) {
      const { id } = this.bids.get(this.index) ?? {};
      const bidder = BIDDERS.find((one) => one.id !== id) ?? BIDDERS[0];
      if (this.least <= this.price * MOST) this.take({ index: this.index, value: this.least, ...bidder });
    }
  }

  private get price(): number {
    return pieces[this.lots[this.index] - 1].price;
  }

  private get least(): number {
    return (this.bids.get(this.index)?.value ?? this.price) + Math.ceil(this.price * STEP);
  }

  private take(bid: Bid): void {
    this.bids.set(this.index, bid);
    for (const client of this.guests()) this.tellBids(client);
  }

  /** The winner pays now, even if he has left; whoever can't any more gets nothing, and the piece stays unsold. */
  private sell(): void {
    const bid = this.bids.get(this.index);
    const winner = bid && this.game.roles.find(bid.id);
    if (winner && winner.ingot >= bid.value) {
      winner.ingot -= bid.value;
      this.game.clientOf(winner.id)?.tellRole(['ingot']);
      const [item, count] = pieces[this.lots[this.index] - 1].item;
      const body = '你在妖神拍卖中拔得头筹，宝物随信奉上。';
      post(this.game, winner, { from: '拍卖使', title: '拍卖所得', body, items: [[item, count]] });
    } else if (winner) {
      // Who has seen him lead hears that it went to nobody.
      this.bids.set(this.index, { index: this.index, id: 0, value: 0, name: '' });
    }
    this.proceeds += this.bids.get(this.index)?.value ?? 0;
    this.pausesUntil = unixTime() + Auction.pause;
    for (const guest of this.guests()) this.tellBids(guest);
  }

  private next(): void {
    this.index++;
    if (this.isOver) this.share();
    this.pausesUntil = 0;
    this.ends = unixTime() + Auction.piece;
    for (const client of this.guests()) this.tellBids(client);
  }

  private share(): void {
    const ingots = Math.floor((this.proceeds * SPOILS_SHARE) / 100 / Math.max(this.sharers.length, 1));
    for (const id of ingots > 0 ? this.sharers : []) {
      const role = this.game.roles.find(id);
      const body = '妖神的宝物已经拍完，这是您的一份所得。';
      if (role) post(this.game, role, { from: '拍卖使', title: '拍卖分红', body, ingots });
    }
  }

  private tellBids(client: Client): void {
    client.send(Commands.C2518, (bytes) => {
      bytes.writeInt32(this.index).writeInt32(this.bids.size);
      for (const bid of this.bids.values()) writeFields(bytes, BID, bid);
      bytes.writeInt32(this.pausesUntil).writeInt32(this.ends);
    });
  }
}
