import { Hook } from '../../../core/Hook';
import { notices } from '../../../core/notices';
import { featurePopups } from '../../../core/windows/featurePopups';
import { itemOf } from '../../../model/item/SItem';
import { MergeJobEvent } from '../../../model/role/MergeJobEvent';
import { RoleModel } from '../../../model/role/RoleModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';

/** Sends the requests for a second job: first the player does its tasks, then he gets the job. */
export class JobMergeService extends BaseService {
  /** The second job whose tasks the player has started; 0 for none. */
  selectJob = 0;
  /** Runs when the player has got his second job. */
  readonly merged = new Hook();

  constructor() {
    super();
    this.regOnce(Commands.C2731, Commands.C2811);
    this.regNetMsg(Commands.C2731, (_command, payload) => this.onMerged(payload.readUint8()));
    this.regNetMsg(Commands.C2811, (_command, payload) => this.onTasksStarted(payload.readInt32()));
    this.regNetMsg(Commands.C2812, this.onReward);
  }

  /** Asks for the second job after its tasks are finished. */
  merge(job: number): void {
    this.sendToServer(Commands.C2731, this.getBytes().writeInt32(job));
  }

  /** Starts the tasks for a second job. */
  begin(job: number): void {
    this.sendToServer(Commands.C2811, this.getBytes().writeInt32(job));
  }

  private onTasksStarted(job: number): void {
    this.selectJob = job;
    this.notify(MergeJobEvent.MergeJobTaskUpdate);
  }

  private onReward(_command: number, payload: GameByteArray): void {
    const item = payload.readInt32();
    const count = payload.readInt32();
    featurePopups.open('RewardBoxView', (alert) => alert.upData([itemOf(item, count)]));
  }

  /** `job` is 0 if the server has refused the request. */
  private onMerged(job: number): void {
    if (job === 0) {
      notices.tip('职业融合失败');
      return;
    }
    RoleModel.ins().info.job_blend = job;
    this.notify(MergeJobEvent.MergeJobUpdate);
    this.merged.run();
  }
}
