import { TransferJobEvent } from '../../../core/events/TransferJobEvent';
import { GConst } from '../../../core/GConst';
import { RoleModel } from '../../../model/role/RoleModel';
import { roleHooks } from '../../../model/role/roleHooks';
import { SkillService } from '../../../model/skill/SkillService';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { NewSkillManager } from '../../../play/skill/NewSkillManager';

/** The answer for success: here it is 1, although it is 0 in most answers. */
const DONE = 1;

/** Asks for another job, and updates the client when the player has got it. */
export class TransferJobService extends BaseService {
  private readonly changing = this.question<number>(Commands.C2581, 'oneAtATime');

  constructor() {
    super();
    this.regNetMsg(Commands.C2581, (_command, payload) => {
      const job = this.changing.answeredSubject;
      if (payload.readUint8() === DONE && job !== undefined) this.follow(job);
    });
  }

  changeJob(job: number): void {
    this.sendToServer(this.changing, this.getBytes().writeInt32(job), job);
  }

  /** Updates the client after the player has got a new job, and with it other skills. */
  private follow(job: number): void {
    GConst.MYJOB = RoleModel.ins().info.job = job;
    roleHooks.jobChanged.run();
    this.notify(TransferJobEvent.TRANSFERJOB_SUCCESS, job);
    SkillService.ins().reqGlobalData(false);
    NewSkillManager.ins().onChangeJob(job);
  }
}
