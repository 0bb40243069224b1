import { BaseClass } from '../../../core/BaseClass';
import { EnumPlayerAction } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { TimerManager } from '../../../core/TimerManager';
import { MergeJobEvent } from '../../../model/role/MergeJobEvent';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { expectUnasked } from '../../../ui/whenCalm';
import { SceneEvent } from '../../../world/events';
import { JobMergeResultWin } from './JobMergeResultWin';

const { SCENE_JOB_HALL: HALL, SCENE_JOB_MIRRORS: MIRRORS } = GConst;
/** The cell of the hall where the last task for a second job continues. */
const NEXT = { x: 104, y: 150 };
/** Milliseconds before the player starts to walk to that cell. */
const WALK_MS = 500;

/** Leads the player through the last task for a second job, which takes place on two maps of its own. */
export class JobMergeDummyManager extends BaseClass {
  private result: JobMergeResultWin | null = null;

  /** Listens to the state of the last task. */
  init(): void {
    Observer.ins().register(MergeJobEvent.MergeJobTaskLastUpdate, this, this.updata);
  }

  /** `canSubmit` is 1 when the player has finished the task. */
  private updata(canSubmit: 0 | 1): void {
    const scene = GConst.curSceneId;
    if (canSubmit) {
      Observer.ins().offAllCaller(this);
      if (scene !== HALL && scene !== MIRRORS) return;
      this.result ??= new JobMergeResultWin();
      expectUnasked(this.result);
      this.result.open();
    } else if (scene === HALL) {
      Observer.ins().notify(SceneEvent.UPDATE_ATTACK, [0]);
      TimerManager.once(WALK_MS, this, this.walkOn);
    }
  }

  private walkOn(): void {
    if (GConst.curSceneId !== HALL) return;
    const actions = ActMyseflManager.ins();
    const { EXECUTE_ACTION_TRANSIT } = EnumPlayerAction;
    actions.automatically(() => actions.executeAction(EXECUTE_ACTION_TRANSIT, HALL, NEXT.x, NEXT.y));
  }
}
