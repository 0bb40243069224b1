import { TransferJobEvent } from '../../../core/events/TransferJobEvent';
import { GConst } from '../../../core/GConst';
import { RoleModel } from '../../../model/role/RoleModel';
import { SkillService } from '../../../model/skill/SkillService';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { NewSkillManager } from '../../../play/skill/NewSkillManager';

/** Here, unlike elsewhere, 1 says that it worked. */
const DONE = 1;

/** Asks for another job, and has the client follow when the player has it. */
export class TransferJobService extends BaseService {
  /** The jobs that were asked for. */
  private readonly asked = this.requestQueue<number>();

  constructor() {
    super();
    this.regOnce(Commands.C2581);
    this.regNetMsg(Commands.C2581, (_command, payload) => {
      const job = this.asked.answered();
      if (payload.readUint8() === DONE && job !== undefined) this.follow(job);
    });
  }

  changeJob(job: number): void {
    if (this.sendToServer(Commands.C2581, this.getBytes().writeInt32(job))) this.asked.add(job);
  }

  private follow(job: number): void {
    GConst.MYJOB = RoleModel.ins().info.job = job;
    this.notify(TransferJobEvent.TRANSFERJOB_SUCCESS, job);
    SkillService.ins().reqGlobalData(false);
    NewSkillManager.ins().onChangeJob(job);
  }
}
