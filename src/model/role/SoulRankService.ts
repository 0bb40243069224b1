import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { Hook } from '../../core/Hook';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { roleHooks } from './roleHooks';

/** Stands for all pages in the event that soul pages changed. */
const ALL_PAGES = -1;

/**
 * Three small protocols: the soul pages of the equipment, the official rank, and the switch of an item's
 * divine attributes. Made at its first request: nothing comes that wasn't asked for.
 */
export class SoulRankService extends BaseService {
  /** The official rank, before others hear of it. */
  readonly levelTold = new Hook<[level: number]>();

  private readonly replies: Record<number, (payload: GameByteArray) => void> = {
    [Commands.C2621]: (payload) => this.onPages(payload),
    [Commands.C2622]: (payload) => this.onPage(payload),
    [Commands.C2684]: (payload) => this.onUpgrade(payload),
    [Commands.C2685]: (payload) => this.onLevel(payload),
    [Commands.C2205]: () => {},
  };

  constructor() {
    super();
    this.regOnce(Commands.C2205);
    this.question(Commands.C2622, 'oneAtATime');
    this.question(Commands.C2684, 'oneAtATime');
    for (const command of Object.keys(this.replies)) this.regNetMsg(Number(command), this.parseData);
  }

  /** Asks which soul pages are active. */
  askForPages(): void {
    this.sendToServer(Commands.C2621);
  }

  /** Activates a soul page. */
  activatePage(page: number): void {
    this.sendToServer(Commands.C2622, this.getBytes().writeInt32(page));
  }

  /** Raises the official rank by one level. */
  raiseRank(): void {
    this.sendToServer(Commands.C2684);
  }

  askForRank(): void {
    this.sendToServer(Commands.C2685);
  }

  /** Switches the divine attributes of an item. */
  reqPreUseBingJia(id: number): void {
    this.sendToServer(Commands.C2205, this.getBytes().writeInt32(id));
  }

  parseData(command: number, payload: GameByteArray): void {
    this.replies[command]?.(payload);
  }

  private onPages(payload: GameByteArray): void {
    for (let left = payload.readInt32(); left > 0; left--) roleHooks.soulPage.run(payload.readInt32());
    this.notify(GameEvent.UP_SOUL_EQUIP, ALL_PAGES);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  private onPage(payload: GameByteArray): void {
    this.notify(GameEvent.UP_SOUL_EQUIP, payload.readInt32());
    this.askForPages();
  }

  private onUpgrade(payload: GameByteArray): void {
    if (payload.readUint8() === 0) this.notify(MyselfEvent.RANK_UPGRADE);
  }

  private onLevel(payload: GameByteArray): void {
    const level = payload.readInt32();
    if (level < 0) return;
    this.levelTold.run(level);
    this.notify(MyselfEvent.RANK_LEVEL, level);
  }
}
