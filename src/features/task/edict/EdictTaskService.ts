import { EdictTaskEvent } from '../../../core/events/EdictTaskEvent';
import { numberOf, parseObject, rowsOf } from '../../../core/parseJson';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { EdictTaskData } from './EdictTaskData';
import { EdictTaskModel } from './EdictTaskModel';

/** Sends requests about edicts (daily tasks to kill a boss), and stores the server's answers. */
export class EdictTaskService extends BaseService {
  constructor() {
    super();
    this.question([Commands.C2761, Commands.C2762, Commands.C2763], 'oneAtATime', Commands.C2764);
    this.regNetMsg(Commands.C2764, this.onTasks);
    this.regNetMsg(Commands.C2765, this.onKill);
  }

  /** Uses up an item to get other edicts to choose from. */
  changeOffers(): void {
    this.sendToServer(Commands.C2761);
  }

  claim(index: number): void {
    this.sendToServer(Commands.C2762, this.getBytes().writeInt32(index));
  }

  /** Accepts an edict. If the player has accepted another one before, that one is cancelled. */
  take(index: number): void {
    this.sendToServer(Commands.C2763, this.getBytes().writeInt32(index));
  }

  private onTasks(_command: number, payload: GameByteArray): void {
    const record = parseObject(payload.readUTFString());
    if (!record) return;
    const tasks = rowsOf(record.token).map(([monstreId, star, num, state], i) =>
      Object.assign(new EdictTaskData(), { monstreId, star, num, state, index: i + 1 }),
    );
    const model = EdictTaskModel.ins();
    model.taskData = new Map(tasks.map((task) => [task.index, task]));
    model.taskIndex = numberOf(record.pickup_task);
    model.killCount = numberOf(record.kill_num);
    model.rewardCount = numberOf(record.reward_count);
    this.notify(EdictTaskEvent.Edict_Task_UpData);
  }

  private onKill(_command: number, payload: GameByteArray): void {
    const index = payload.readInt32();
    const count = payload.readInt32();
    if (index === EdictTaskModel.ins().taskIndex) EdictTaskModel.ins().killCount = count;
    this.notify(EdictTaskEvent.Edict_Task_UpData);
  }
}
