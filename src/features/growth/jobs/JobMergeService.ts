import { Hook } from '../../../core/Hook';
import { notices } from '../../../core/notices';
import { featurePopups } from '../../../core/windows/featurePopups';
import { itemOf } from '../../../model/item/SItem';
import { MergeJobEvent } from '../../../model/role/MergeJobEvent';
import { RoleModel } from '../../../model/role/RoleModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';

/** Lets the player take a second job: first its tasks, then the job itself. */
export class JobMergeService extends BaseService {
  /** The second job whose tasks the player has begun; 0 for none. */
  selectJob = 0;
  /** The player has just got his second job. */
  readonly merged = new Hook();

  constructor() {
    super();
    this.regOnce(Commands.C2731, Commands.C2811);
    this.regNetMsg(Commands.C2731, (_command, payload) => this.onMerged(payload.readUint8()));
    this.regNetMsg(Commands.C2811, (_command, payload) => {
      this.selectJob = payload.readInt32();
      this.notify(MergeJobEvent.MergeJobTaskUpdate);
    });
    this.regNetMsg(Commands.C2812, (_command, payload) => {
      const [item, count] = [payload.readInt32(), payload.readInt32()];
      featurePopups.open('RewardBoxView', (alert) => alert.upData([itemOf(item, count)]));
    });
  }

  merge(job: number): void {
    this.sendToServer(Commands.C2731, this.getBytes().writeInt32(job));
  }

  /** Begins the tasks for a second job. */
  begin(job: number): void {
    this.sendToServer(Commands.C2811, this.getBytes().writeInt32(job));
  }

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
