import { ConfigData } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { TaskEvent, type TaskTrace } from '../../core/events/TaskEvent';
import { GConst } from '../../core/GConst';
import { Hook } from '../../core/Hook';
import { notices } from '../../core/notices';
import { eventName, Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { parseJson, parseList, parseObject } from '../../core/parseJson';
import { ResUrl } from '../../core/ResUrl';
import { SoundUtil } from '../../core/SoundUtil';
import { featurePopups } from '../../core/windows/featurePopups';
import { WindowManager } from '../../core/windows/WindowManager';
import { UI_RewardTaskView } from '../../gen/Main';
import { canTransMap } from '../../model/map/entryRules';
import { journey } from '../../model/map/journey';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { whenCalm } from '../../ui/whenCalm';
import { openNpcWindow } from './npcWindows';

/** Window ids that the server names but the client doesn't open. */
const IGNORED = new Set([60, 143, 247, 248, 249]);
const WELCOME = 99;

/** Guides that say nothing of an arrow, and those that do. */
const PLAIN_GUIDES = [42, 43, 44, 51];
const ARROW_GUIDES = [11, 48, 49, 50, 56, 57];

enum Talk {
  Dialogue = 0,
  Window = 1,
}

/** What a healing came to, by its result; any other is too dear. */
const HEALINGS: Record<number, string> = { 0: 'npc_doctor_tips3', 1: 'npc_doctor_tips' };
const TOO_DEAR = 'npc_doctor_tips2';

type Field = string | number;

const isTrace = (value: unknown): value is TaskTrace =>
  typeof (value as TaskTrace | null)?.task_type === 'number' &&
  typeof (value as TaskTrace).task_state === 'number';

/** What the server says of tasks and talks, and what the player answers. */
export class TaskService extends BaseService {
  /** Which task the server calls the current one. */
  readonly currentTask = new Hook<[payload: GameByteArray]>();

  constructor() {
    super();
    this.regOnce(Commands.C1982, Commands.C1407, Commands.C1408);
    this.question([Commands.C2002, Commands.C2800], 'oncePerSubject', Commands.C2001);
    const replies: [Commands, (payload: GameByteArray) => void][] = [
      [Commands.C1981, this.onTalk],
      [Commands.C1982, this.onChoice],
      [Commands.C1984, (payload) => this.currentTask.run(payload)],
      [Commands.C1988, this.onGuide],
      [Commands.C1989, this.onOpenWindow],
      [Commands.C1991, () => {}],
      [Commands.C2001, this.onTracked],
      [Commands.C2002, this.showRewardTaskAlert],
      [Commands.C2020, this.onSpecialPanel],
      [Commands.C1407, this.onHealed],
      [Commands.C1408, this.onFreeHealings],
      [Commands.C2800, this.onSubmittable],
    ];
    for (const [command, handler] of replies)
      this.regNetMsg(command, (_command, payload) => handler.call(this, payload));
    Observer.ins().register(operationEvents.SEND_M2402, this, this.choose);
    Observer.ins().register(operationEvents.SEND_M2409, this, this.askForWindow);
  }

  /** Chooses one of the things that somebody offers in a talk; links give the numbers as texts. */
  choose(npc: Field, option: Field): void {
    this.sendToServer(Commands.C1982, this.getBytes().writeUint32(Number(npc)).writeUint32(Number(option)));
  }

  /** Asks for a window; the server answers with the one to open. */
  askForWindow(a: Field, b: Field): void {
    this.sendToServer(Commands.C1989, this.getBytes().writeInt16(Number(a)).writeInt16(Number(b)));
  }

  /** Has the server take the player to a task's target; false when the map may not be entered. */
  travelToTarget(scene: Field, x: Field, y: Field, kind: Field, npc: Field = 0, extra: Field = 0): boolean {
    if (!canTransMap(Number(scene), true)) return false;
    const payload = this.getBytes().writeInt16(Number(scene)).writeInt16(Number(x)).writeInt16(Number(y));
    payload.writeByte(Number(kind)).writeUint32(Number(npc)).writeUint32(Number(extra));
    journey.leave(() => this.sendToServer(Commands.C1991, payload), Number(scene));
    return true;
  }

  /** Asks for the tracked tasks. */
  askForTasks(): void {
    this.sendToServer(Commands.C2001);
  }

  /** Takes the offered reward; false when that was asked for already. */
  takeReward(): boolean {
    return this.sendToServer(Commands.C2002);
  }

  /** Hands a task in. */
  handIn(state: number): void {
    if (this.sendToServer(Commands.C2800, this.getBytes().writeInt32(state)))
      SoundUtil.playSound(ResUrl.getSoundByName('mission_over'));
  }

  /** Has the player healed. */
  heal(): void {
    this.sendToServer(Commands.C1407);
  }

  /** Asks how many healings are free. */
  askForFreeHealings(): void {
    this.sendToServer(Commands.C1408);
  }

  showRewardTaskAlert(): void {
    whenCalm({
      owner: this,
      view: UI_RewardTaskView,
      show: () => featurePopups.open('RewardTaskAlert', (alert) => alert.upData()),
    });
  }

  private onTalk(payload: GameByteArray): void {
    const talk = parseObject(payload.readUTFString());
    if (!talk) return;
    const npc = Number(talk.npcId);
    if (talk.type !== Talk.Dialogue && talk.type !== Talk.Window) return;
    TaskTraceModel.ins().theNpcId = npc;
    const isMedic = npc === GConst.MEDIC_NPCID;
    if (talk.type === Talk.Window && isMedic) this.askForFreeHealings();
    if (talk.type === Talk.Dialogue || isMedic)
      WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_NPC_TALK, talk);
    else openNpcWindow(npc);
  }

  private onChoice(payload: GameByteArray): void {
    if (payload.readByte() === 1) WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_NPC_TALK);
  }

  private onGuide(payload: GameByteArray): void {
    const [guide, arrow] = [payload.readUint16(), payload.readUint8()];
    GConst.arrowIndex = 0;
    if (PLAIN_GUIDES.includes(guide)) return;
    if (ARROW_GUIDES.includes(guide)) GConst.arrowIndex = arrow;
    GConst.setGuideOpen(guide, true);
  }

  private onOpenWindow(payload: GameByteArray): void {
    if (payload.readUint8() !== 0) return;
    const id = payload.readUint16();
    if (id === WELCOME) {
      // Before the tables are there, the first map opens it.
      GConst.isFirstGame = !GConst.configLoadingOk;
      if (GConst.configLoadingOk) ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_WELCOME);
    } else if (!IGNORED.has(id)) {
      ViewOpenManager.ins().openWindow(id, [payload.readUint8(), payload.readUint8(), payload.readUint8()]);
    }
  }

  private onTracked(payload: GameByteArray): void {
    const records = parseList(payload.readUTFString());
    if (records) this.notify(TaskEvent.TASK_TRACK_2001, ...records.filter(isTrace));
  }

  private onSpecialPanel(payload: GameByteArray): void {
    const kind = payload.readByte();
    const value = parseJson(payload.readUTFString());
    if (value !== undefined) this.notify(eventName<[value: unknown]>(`special_panel_${kind}`), value);
  }

  private onSubmittable(payload: GameByteArray): void {
    payload.readInt32();
    const states: number[] = [];
    while (payload.bytesAvailable >= 4) states.push(payload.readInt32());
    TaskTraceModel.ins().canSubmitTask(states);
    this.notify(TaskEvent.TASK_CAN_SUBMIT);
  }

  private onHealed(payload: GameByteArray): void {
    const result = payload.readByte();
    if (result === 0) TaskTraceModel.ins().zhiLiaoNum--;
    notices.tip(ConfigData.ins().Lang[HEALINGS[result] ?? TOO_DEAR]?.des ?? '');
    this.notify(TaskEvent.UPDATE_ZHILIAO_DATA);
  }

  private onFreeHealings(payload: GameByteArray): void {
    TaskTraceModel.ins().zhiLiaoNum = payload.readUint32();
    this.notify(TaskEvent.UPDATE_ZHILIAO_DATA);
  }
}
