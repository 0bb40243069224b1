import { ConfigData } from '../../../core/ConfigData';
import { featurePopups } from '../../../core/windows/featurePopups';
import { BagModel } from '../../../model/item/BagModel';
import { ItemService } from '../../../model/item/ItemService';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { readFields } from '../../../net/fields';
import type { GameByteArray } from '../../../net/GameByteArray';
import { BOUGHT, OWN_WON, STATE, WON } from './records';
import { TreasureEvent } from './TreasureEvent';
import { TreasureModel } from './TreasureModel';
import { showRefusal } from './treasureTexts';

/** Sends the requests of the treasure hunt: draws, purchases for points, and rewards. */
export class TreasureService extends BaseService {
  constructor() {
    super();
    // Command 2823 refuses any of these requests. A purchase or claim that succeeds has no answer of its own: instead, the
    // server sends the player's new state with command 2817.
    this.question(Commands.C2818, 'oneAtATime', Commands.C2818, Commands.C2823);
    this.question([Commands.C2819, Commands.C2820], 'oncePerSubject', Commands.C2817, Commands.C2823);
    this.regNetMsg(Commands.C2815, (_command, payload) => this.onPrizes(payload));
    this.regNetMsg(Commands.C2817, (_command, payload) => this.onState(payload));
    this.regNetMsg(Commands.C2818, (_command, payload) => this.onDrawn(payload));
    this.regNetMsg(Commands.C2821, (_command, payload) => this.onLog(payload));
    this.regNetMsg(Commands.C2823, (_command, payload) => showRefusal(`tips_2823_${payload.readByte()}`));
  }

  reqGlobalData(): void {
    this.askForLog();
    this.askForRecord();
    ItemService.ins().reqContainerList(BagModel.ID_TREASURE);
  }

  /** Moves all items from the treasure bag into the player's own bag. */
  takeAllOut(): void {
    this.sendToServer(Commands.C2816);
  }

  /** Asks for the player's points, draws and rewards. */
  askForRecord(): void {
    this.sendToServer(Commands.C2817);
  }

  /** Draws items from the lottery. `row` is the row of the clicked button in the table `Treasure`. */
  draw(row: number): void {
    this.sendToServer(Commands.C2818, this.getBytes().writeInt32(row));
  }

  /** Buys an item in the points shop. `row` is its row in the table `TreasureChange`. */
  exchange(row: number, times: number): void {
    this.sendToServer(Commands.C2819, this.getBytes().writeInt32(row).writeInt32(times));
  }

  /** Claims a reward for today's draws. */
  claimDayReward(id: number): void {
    this.sendToServer(Commands.C2820, this.getBytes().writeInt32(id));
  }

  /** Asks for the log of won items. */
  askForLog(): void {
    this.sendToServer(Commands.C2821);
  }

  private onDrawn(payload: GameByteArray): void {
    const won = payload.readList(payload.readInt32(), () => itemOf(payload.readInt32(), payload.readInt32()));
    if (won.length > 0) featurePopups.open('RewardTweenAlert', (alert) => alert.upData(won));
    this.notify(TreasureEvent.UPDATA_TREASURE);
  }

  private onState(payload: GameByteArray): void {
    const model = TreasureModel.ins();
    Object.assign(model, readFields(payload, STATE));
    model.rewards = payload.readList(payload.readInt32(), () => payload.readInt32());
    const bought = payload.readList(payload.readInt32(), () => readFields(payload, BOUGHT));
    model.buyRewards = new Map(bought.map(({ id, times }) => [id, times]));
    const isRed = model.redReward();
    if (isRed !== model.isRed) {
      model.isRed = isRed;
      this.notify(TreasureEvent.UPDATA_RED_TREASURE);
    }
    this.notify(TreasureEvent.UPDATA_TREASURE);
  }

  /** Stores how many draws the whole server has made, and counts how often each grand prize was won. */
  private onPrizes(payload: GameByteArray): void {
    const model = TreasureModel.ins();
    model.TreasureAllCount = payload.readInt32();
    const countByItem = new Map<number, number>();
    for (const row of payload.readList(payload.readInt32(), () => payload.readInt32())) {
      const item = ConfigData.ins().TreasureShow[row]?.reward;
      if (item !== undefined) countByItem.set(item, (countByItem.get(item) ?? 0) + 1);
    }
    model.itemCount = countByItem;
    this.notify(TreasureEvent.UPDATA_TREASURE_REWARD);
  }

  private onLog(payload: GameByteArray): void {
    const model = TreasureModel.ins();
    const { name } = RoleModel.ins().info;
    model.allRecords = payload.readList(payload.readInt32(), () => readFields(payload, WON));
    model.myRecords = payload.readList(payload.readInt32(), () => ({
      ...readFields(payload, OWN_WON),
      name,
    }));
    this.notify(TreasureEvent.UPDATA_TREASURE_LOG);
  }
}
