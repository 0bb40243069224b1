import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { Hook } from '../../core/Hook';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { roleHooks } from './roleHooks';

/** The argument of the event `UP_SOUL_EQUIP` if any page may have changed. */
const ALL_PAGES = -1;

/**
 * Sends requests about three small subjects: the pages of equipment that were fused into souls, the official rank, and
 * the switch for the power of a fate item. The server sends nothing about them by itself, so this service isn't made
 * before the first request.
 */
export class SoulRankService extends BaseService {
  /**
   * Runs with the player's official rank (a level that he pays for), before the event `RANK_LEVEL` tells the windows.
   */
  readonly levelReceived = new Hook<[level: number]>();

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

  /** Asks which pages of equipment were fused into souls. */
  askForPages(): void {
    this.sendToServer(Commands.C2621);
  }

  /** Fuses a page of equipment into its soul. */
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

  /** Switches the power of a fate item on or off. `id` is the piece of equipment into which it is fused. */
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
    this.levelReceived.run(level);
    this.notify(MyselfEvent.RANK_LEVEL, level);
  }
}
