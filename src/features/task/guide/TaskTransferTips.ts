import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { textLinks } from '../../../core/textLinks';
import { BaseView } from '../../../core/windows/BaseView';
import { HeroBinder, UI_TaskTransferTips } from '../../../gen/Hero';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { flyHome, followOn } from '../../../world/travel';
import { isTransferTips } from '../conditions';

const SECONDS = 5;

/** A window that says that the main task will move the player to another place. He is moved when the window closes. */
export class TaskTransferTips extends BaseView<UI_TaskTransferTips> {
  /** Remaining time in seconds. */
  private time = SECONDS;
  /** Whether the player has already gone to another map himself. The task doesn't move him then. */
  private isTransfer = false;

  constructor() {
    super(UI_TaskTransferTips);
    this.name = GConst.POPKEY;
    this.isClearRes = false;
    this.center(true);
    HeroBinder.bindAll();
  }

  /** Returns false, because the player can go on playing during the countdown. */
  override get hasDarkBackground(): boolean {
    return false;
  }

  override InitUI(): void {
    this.view.m_sureBtn.onClick(this, this.hide);
  }

  override onShown(): void {
    this.isTransfer = false;
    this.time = SECONDS;
    this.scope.on(GameEvent.CHANGE_MAP, this.onChangeMap);
    this.scope.loop(1000, this.countDown);
    this.countDown();
  }

  override onHide(): void {
    const row = TaskTraceModel.ins().getTaskVoById(TaskTraceModel.ins().taskId);
    if (this.isTransfer || !row) return;
    if (isTransferTips(row.taskState)) followOn(GConst.SCENE_MAIN_CITY, flyHome, row.links);
    else textLinks.follow(row.links, [], row.jump);
  }

  private countDown(turns = 1): void {
    if (this.time < 0) {
      this.hide();
      return;
    }
    this.view.m_timeTxt.text = `${this.time}`;
    this.time -= turns;
  }

  private onChangeMap(): void {
    this.isTransfer = true;
    this.hide();
  }
}
