import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { GOperation } from '../../../core/GOperation';
import { TimerManager } from '../../../core/TimerManager';
import { BaseView } from '../../../core/windows/BaseView';
import { HeroBinder, UI_TaskTransferTips } from '../../../gen/Hero';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { MapManager } from '../../../play/MapManager';
import { isTransferTips } from '../conditions';

const SECONDS = 5;
const ARRIVAL_MS = 500;

/** Counts down before the task takes the player somewhere. */
export class TaskTransferTips extends BaseView<UI_TaskTransferTips> {
  private time = SECONDS;
  /** The player is on another map by now: there is nowhere left to take it. */
  private isTransfer = false;

  constructor() {
    super(UI_TaskTransferTips);
    this.name = GConst.POPKEY;
    this.isClearRes = false;
    this.center(true);
    HeroBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_sureBtn.onClick(this, this.hide);
  }

  override onShown(): void {
    this.isTransfer = false;
    this.time = SECONDS;
    this.scope.on(GameEvent.CHANGE_MAP, this.onChangeMap);
    this.scope.loop(1000, this.tick);
    this.tick();
  }

  override onHide(): void {
    const row = TaskTraceModel.ins.getTaskVoById(TaskTraceModel.ins.taskId);
    if (this.isTransfer || !row) return;
    if (isTransferTips(row.taskState)) {
      MapManager.ins().returnHome();
      TimerManager.once(ARRIVAL_MS, this, this.follow, [row.links]);
    } else {
      TaskTraceModel.ins.feiLinkTxt = row.jump;
      GOperation.opLinkText(row.links, [], true);
    }
  }

  /** A map that takes longer to come is waited for. */
  private follow(link: string): void {
    const { loadOver, reqSceneInfoOver } = MapManager.ins();
    if (loadOver && reqSceneInfoOver) GOperation.opLinkText(link);
    else TimerManager.once(ARRIVAL_MS, this, this.follow, [link]);
  }

  private tick(turns = 1): void {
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
