import { operationEvents } from '../../../core/events/operationEvents';
import { parseList } from '../../../core/parseJson';
import { FashionEvent } from '../../../model/role/FashionEvent';
import { FashionModel } from '../../../model/role/FashionModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { M2666Server } from '../../../net/M2666Server';

const LISTS = { fashions: 31, titles: 32 } as const;

/** Gains fashions, puts them on, and hears what the player owns. */
export class FashionService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2250, Commands.C2252);
    for (const command of [Commands.C2250, Commands.C2252]) this.regNetMsg(command, this.onResult);
    this.regNetMsg(Commands.C2251, this.onOwned);
    this.regNetMsg(Commands.C1520, (_command, payload) => {
      const [id, type, isWorn] = [payload.readUint32(), payload.readUint32(), payload.readByte() === 1];
      FashionModel.ins().upFashion(id, type, isWorn, payload.readUint32());
      this.notify(FashionEvent.UPDAT_FASHION);
    });
    this.regNetMsg(Commands.C1522, (_command, payload) => {
      FashionModel.ins().removeFashion(payload.readUint32(), payload.readUint32());
      this.notify(FashionEvent.UPDAT_FASHION);
    });
    this.ignoreReplies(Commands.C1518, Commands.C1521);
    M2666Server.ins().onReply(LISTS.fashions, 1, (_text, fields) => {
      if (Array.isArray(fields?.fashions)) FashionModel.ins().setFashionConfig(fields.fashions);
    });
    M2666Server.ins().onReply(LISTS.titles, 1, (_text, fields) => this.onTitles(fields?.titles));
  }

  reqShowHeadTitle(title: number, flag = 1): void {
    this.sendToServer(Commands.C1518, this.getBytes().writeUint32(title).writeByte(flag));
  }

  /** Gains a fashion. */
  gain(id: number): void {
    this.sendToServer(Commands.C2250, this.getBytes().writeUint32(id));
  }

  /** Asks what the player owns. */
  askForFashions(): void {
    this.sendToServer(Commands.C2251);
  }

  /** Puts a fashion on, or takes off the one that is worn. */
  wear(id: number): void {
    this.sendToServer(Commands.C2252, this.getBytes().writeUint32(id));
  }

  private onResult(command: number, payload: GameByteArray): void {
    const result = payload.readUint32();
    if (result > 0) this.showCmdError(command, result);
  }

  private onOwned(_command: number, payload: GameByteArray): void {
    const list = parseList(payload.readUTFString());
    if (!list) return;
    const [cloth, weapon, title, dragon] = Array.from({ length: 4 }, () => payload.readUint32());
    const model = FashionModel.ins();
    model.setFashionConfig(list, weapon, cloth, title, dragon);
    model.checkRed();
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  /** The first list on a server has the worn title announced there. */
  private onTitles(titles: unknown): void {
    if (!Array.isArray(titles)) return;
    this.notify(operationEvents.UPDATE_MY_TITLE);
    const model = FashionModel.ins();
    if (model.titlereqIsinit)
      for (const { id, visible } of titles) if (visible === 1) this.reqShowHeadTitle(Number(id));
    model.titlereqIsinit = false;
  }
}
