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
import { WindowManager } from '../../core/windows/WindowManager';
import { canTransMap } from '../../model/map/entryRules';
import { journey } from '../../model/map/journey';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { openNpcWindow } from './npcWindows';

/** The server asks the client to open these windows, but the client ignores it. */
const IGNORED_WINDOWS = new Set([60, 143, 247, 248, 249]);
/** The number that the server uses for the welcome window. */
const WELCOME = 99;

/** When the server starts one of these guides, it isn't stored as the current guide. */
const IGNORED_GUIDES = [42, 43, 44, 51];
/** For these guides, the server also sends which arrow is shown. */
const ARROW_GUIDES = [11, 48, 49, 50, 56, 57];

/** What the client shows when the player talks to an NPC. */
enum Talk {
  Dialogue = 0,
  Window = 1,
}

/** Keys of the texts after a visit to the healer, by the result code. */
const HEAL_TEXTS: Record<number, string> = { 0: 'npc_doctor_tips3', 1: 'npc_doctor_tips' };
/** Key of the text for all other result codes. It says that the player doesn't have enough money. */
const TOO_EXPENSIVE = 'npc_doctor_tips2';

/** A number in a request. It may be a string if it comes from a link. */
type NumberField = string | number;

const isTrace = (value: unknown): value is TaskTrace =>
  typeof (value as TaskTrace | null)?.task_type === 'number' &&
  typeof (value as TaskTrace).task_state === 'number';

/** Sends requests about tasks and NPCs, and handles the server's answers. */
export class TaskService extends BaseService {
  /** Runs when the server has sent the current main task. The listener must read it from the payload. */
  readonly currentTask = new Hook<[payload: GameByteArray]>();
  /** Runs when the server offers a reward that the player can accept without doing anything. */
  readonly rewardOffered = new Hook();
  /** The player's tasks, as the server has sent them last; null if it hasn't sent them yet. */
  tasks: readonly TaskTrace[] | null = null;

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
      [Commands.C2002, () => this.rewardOffered.run()],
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

  /** Tells the server which option the player has chosen in the talk with an NPC. */
  choose(npc: NumberField, option: NumberField): void {
    this.sendToServer(Commands.C1982, this.getBytes().writeUint32(Number(npc)).writeUint32(Number(option)));
  }

  /** Asks the server which window a link opens. `a` and `b` are the numbers in the link. */
  askForWindow(a: NumberField, b: NumberField): void {
    this.sendToServer(Commands.C1989, this.getBytes().writeInt16(Number(a)).writeInt16(Number(b)));
  }

  /**
   * Asks the server to move the player to the target of a task. If he isn't allowed to enter the map, shows a notice
   * and returns false.
   */
  travelToTarget(
    scene: NumberField,
    x: NumberField,
    y: NumberField,
    kind: NumberField,
    npc: NumberField = 0,
    extra: NumberField = 0,
  ): boolean {
    if (!canTransMap(Number(scene), true)) return false;
    const payload = this.getBytes().writeInt16(Number(scene)).writeInt16(Number(x)).writeInt16(Number(y));
    payload.writeByte(Number(kind)).writeUint32(Number(npc)).writeUint32(Number(extra));
    journey.leave(() => this.sendToServer(Commands.C1991, payload), Number(scene));
    return true;
  }

  /** Asks for the player's tasks, which the main window lists. */
  askForTasks(): void {
    this.sendToServer(Commands.C2001);
  }

  /**
   * Accepts the reward that the server has offered. Returns false if this request was already sent and isn't answered
   * yet.
   */
  takeReward(): boolean {
    return this.sendToServer(Commands.C2002);
  }

  /** Hands in a finished task, for which the player gets the reward. `state` identifies the task. */
  handIn(state: number): void {
    if (this.sendToServer(Commands.C2800, this.getBytes().writeInt32(state)))
      SoundUtil.playSound(ResUrl.getSoundByName('mission_over'));
  }

  /** Asks the healer in the city to heal the player. */
  heal(): void {
    this.sendToServer(Commands.C1407);
  }

  /** Asks how often the player can still be healed for free today. */
  askForFreeHealings(): void {
    this.sendToServer(Commands.C1408);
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

  /** The server's answer after the player has chosen an option of an NPC. With 1, the talk ends. */
  private onChoice(payload: GameByteArray): void {
    if (payload.readByte() === 1) WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_NPC_TALK);
  }

  private onGuide(payload: GameByteArray): void {
    const guide = payload.readUint16();
    const arrow = payload.readUint8();
    GConst.arrowIndex = 0;
    if (IGNORED_GUIDES.includes(guide)) return;
    if (ARROW_GUIDES.includes(guide)) GConst.arrowIndex = arrow;
    GConst.setGuideOpen(guide, true);
  }

  private onOpenWindow(payload: GameByteArray): void {
    if (payload.readUint8() !== 0) return;
    const id = payload.readUint16();
    if (id === WELCOME) this.welcome();
    else if (!IGNORED_WINDOWS.has(id))
      ViewOpenManager.ins().openWindow(id, [payload.readUint8(), payload.readUint8(), payload.readUint8()]);
  }

  /** Opens the welcome window. If the game's tables aren't loaded yet, it opens later, on the first map. */
  private welcome(): void {
    GConst.isFirstGame = !GConst.configLoadingOk;
    if (GConst.configLoadingOk) ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_WELCOME);
  }

  private onTracked(payload: GameByteArray): void {
    const records = parseList(payload.readUTFString());
    if (!records) return;
    this.tasks = records.filter(isTrace);
    this.notify(TaskEvent.TASK_TRACK_2001, ...this.tasks);
  }

  private onSpecialPanel(payload: GameByteArray): void {
    const kind = payload.readByte();
    const value = parseJson(payload.readUTFString());
    if (value !== undefined) this.notify(eventName<[value: unknown]>(`special_panel_${kind}`), value);
  }

  /** Reads the list of the tasks that are finished and can be handed in. */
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
    notices.tip(ConfigData.ins().Lang[HEAL_TEXTS[result] ?? TOO_EXPENSIVE]?.des ?? '');
    this.notify(TaskEvent.UPDATE_ZHILIAO_DATA);
  }

  private onFreeHealings(payload: GameByteArray): void {
    TaskTraceModel.ins().zhiLiaoNum = payload.readUint32();
    this.notify(TaskEvent.UPDATE_ZHILIAO_DATA);
  }
}
