import { operationEvents } from '../../../core/events/operationEvents';
import { parseList } from '../../../core/parseJson';
import { FashionEvent } from '../../../model/role/FashionEvent';
import { FashionModel } from '../../../model/role/FashionModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { M2666Server } from '../../../net/M2666Server';

/** Types of the sub-commands that bring the player's fashions and titles. */
const LISTS = { fashions: 31, titles: 32 } as const;

/** Sends the requests for fashions, and stores which of them the player has and wears. */
export class FashionService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2250, Commands.C2252);
    this.regNetMsg(Commands.C2250, this.onResult);
    this.regNetMsg(Commands.C2252, this.onResult);
    this.regNetMsg(Commands.C2251, this.onOwned);
    this.regNetMsg(Commands.C1520, this.onChanged);
    this.regNetMsg(Commands.C1522, this.onRemoved);
    this.ignoreReplies(Commands.C1518, Commands.C1521);
    M2666Server.ins().onReply(LISTS.fashions, 1, (_text, fields) => {
      if (Array.isArray(fields?.fashions)) FashionModel.ins().setFashionConfig(fields.fashions);
    });
    M2666Server.ins().onReply(LISTS.titles, 1, (_text, fields) => this.onTitles(fields?.titles));
  }

  /** Asks the server to show a title above the player's head. The client always sends the flag 1. */
  reqShowHeadTitle(title: number, flag = 1): void {
    this.sendToServer(Commands.C1518, this.getBytes().writeUint32(title).writeByte(flag));
  }

  /** Activates a fashion. This costs items. */
  activate(id: number): void {
    this.sendToServer(Commands.C2250, this.getBytes().writeUint32(id));
  }

  /** Asks which fashions the player has and wears. */
  askForFashions(): void {
    this.sendToServer(Commands.C2251);
  }

  /** Puts a fashion on, or takes it off if the player wears it. */
  wear(id: number): void {
    this.sendToServer(Commands.C2252, this.getBytes().writeUint32(id));
  }

  /** A result above 0 is the number of an error. */
  private onResult(command: number, payload: GameByteArray): void {
    const result = payload.readUint32();
    if (result > 0) this.showCmdError(command, result);
  }

  private onOwned(_command: number, payload: GameByteArray): void {
    const list = parseList(payload.readUTFString());
    if (!list) return;
    // The worn fashion of each kind; 0 for none.
    const cloth = payload.readUint32();
    const weapon = payload.readUint32();
    const title = payload.readUint32();
    const dragon = payload.readUint32();
    const model = FashionModel.ins();
    model.setFashionConfig(list, weapon, cloth, title, dragon);
    model.checkRed();
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  private onChanged(_command: number, payload: GameByteArray): void {
    const id = payload.readUint32();
    const type = payload.readUint32();
    const isWorn = payload.readByte() === 1;
    FashionModel.ins().upFashion(id, type, isWorn, payload.readUint32());
    this.notify(FashionEvent.UPDAT_FASHION);
  }

  private onRemoved(_command: number, payload: GameByteArray): void {
    FashionModel.ins().removeFashion(payload.readUint32(), payload.readUint32());
    this.notify(FashionEvent.UPDAT_FASHION);
  }

  /** Handles the list of the player's titles. After the login, the worn ones must be shown above his head. */
  private onTitles(titles: unknown): void {
    if (!Array.isArray(titles)) return;
    this.notify(operationEvents.UPDATE_MY_TITLE);
    const model = FashionModel.ins();
    if (model.titlereqIsinit) {
      for (const { id, visible } of titles) {
        if (visible === 1) this.reqShowHeadTitle(Number(id));
      }
    }
    model.titlereqIsinit = false;
  }
}
