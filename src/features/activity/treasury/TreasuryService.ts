import { CopyType } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { AnimaType } from '../../../core/kinds';
import { notices } from '../../../core/notices';
import { Scope } from '../../../core/Scope';
import { SceneMonsterPro } from '../../../figures/records';
import { CopyTypeModel } from '../../../model/map/CopyTypeModel';
import { journey } from '../../../model/map/journey';
import { LAYER_REWARD, TreasuryEvent, TreasuryModel } from '../../../model/map/TreasuryModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { readFields } from '../../../net/fields';
import type { GameByteArray } from '../../../net/GameByteArray';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { ClientMovieManager } from '../../../world/ClientMovieManager';
import { SceneEvent } from '../../../world/events';
import { ObjetManager } from '../../../world/ObjetManager';

/** The reasons why the player can't enter the treasury, by the code of the answer. Code 0 means success. */
const ENTRY_REFUSALS = ['', '配置错误', '已在地图', '道具不足', '场景限制进入失败', '次数不足'];
/** The reasons why the player can't go to the next layer, by the code of the answer. */
const DESCENT_REFUSALS = ['', '找不到地图', '不在宝藏地图', '层数达到上限', '道具不足'];

/**
 * Takes the player into the treasury (a dungeon of several layers), to deeper layers, and out again. Notices when he
 * has killed the guard of a layer.
 */
export class TreasuryService extends BaseService {
  private readonly model = TreasuryModel.ins();
  /** Id of the monster that guards the present layer; 0 for none. */
  private guard = 0;
  /** Listens to monsters while the player is in the treasury. */
  private readonly visitScope = new Scope(this);

  constructor() {
    super();
    this.regOnce(Commands.C2751);
    // The player pays for each of these requests, so a second click mustn't send it again.
    this.question([Commands.C2750, Commands.C2752], 'oneAtATime');
    // The answer to a request to leave isn't needed, because the server also sends layer 0.
    this.ignoreReplies(Commands.C2751);
    this.regNetMsg(Commands.C2750, (_command, payload) => showRefusal(ENTRY_REFUSALS, payload.readUint8()));
    this.regNetMsg(Commands.C2752, (_command, payload) => showRefusal(DESCENT_REFUSALS, payload.readUint8()));
    this.regNetMsg(Commands.C2753, (_command, payload) => this.onUsedTimes(payload.readInt32()));
    this.regNetMsg(Commands.C2754, (_command, payload) =>
      this.onLayer(payload.readInt32(), payload.readInt32()),
    );
    this.regNetMsg(Commands.C2755, (_command, payload) => this.onRewards(payload));
  }

  enter(): void {
    journey.leave(() => this.sendToServer(Commands.C2750));
  }

  /** Asks the server to let the player out. The visit ends when the server sends layer 0. */
  leave(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2751));
  }

  /** Takes the player to the next layer. */
  goDown(): void {
    this.sendToServer(Commands.C2752);
  }

  /** Opens the panel beside the map if the player is in the treasury, and closes it if he has left. */
  showCopy(): void {
    const isShown = CopyTypeModel.ins().copyType === CopyType.Treasury;
    const isVisiting = this.model.curLayer > 0;
    if (isVisiting && !isShown) this.notify(GameEvent.COMMAND_OPEN_COPY, { type: CopyType.Treasury });
    else if (!isVisiting && isShown) this.notify(GameEvent.COMMAND_CLOSE_COPY, { type: CopyType.Treasury });
  }

  private onUsedTimes(times: number): void {
    this.model.usedTimes = times;
    this.notify(TreasuryEvent.TreasuryUsedTimesUpdated);
  }

  private onRewards(payload: GameByteArray): void {
    this.model.layerRewards = payload.readList(payload.readInt32(), () => readFields(payload, LAYER_REWARD));
    this.notify(TreasuryEvent.TreasuryRewardUpdated);
  }

  /** The player has come to a layer. Layer 0 means that he has left the treasury. */
  private onLayer(layer: number, endTime: number): void {
    const { model } = this;
    const layerBefore = model.curLayer;
    if (layer === 0 || endTime === 0) {
      this.endVisit();
    } else {
      model.curLayer = layer;
      model.endTime = endTime;
    }
    if (layerBefore > 0) {
      ObjetManager.ins().removeFireWall();
      this.notify(TreasuryEvent.TreasuryLayerUpdated);
    } else if (model.curLayer > 0) {
      this.beginVisit();
    }
    this.updateGuard();
    this.showCopy();
  }

  private endVisit(): void {
    this.visitScope.release();
    this.guard = 0;
    this.model.resetData();
  }

  private beginVisit(): void {
    this.visitScope.release();
    this.visitScope.on(SceneEvent.GET_OBJ_APPEAR, this.onAppear);
    this.visitScope.on(SceneEvent.GET_OBJ_DEADED, (id) => this.onDeath(id));
  }

  private onAppear(record: unknown): void {
    if (isGuard(record) && this.model.isInTreasuryMap()) this.guard = record.id;
  }

  private onDeath(id: number): void {
    const { model } = this;
    if (id !== this.guard || !model.isInTreasuryMap()) return;
    model.curPassedLayer = model.curLayer;
    this.guard = 0;
    this.notify(TreasuryEvent.TreasuryLayerUpdated);
    // The NPC that leads to the next layer appears now.
    ClientMovieManager.ins().mgrNpc(BaseSceneManager.cells);
  }

  /** Remembers the guard who is on the map already. He may have appeared before the server sent the layer. */
  private updateGuard(): void {
    if (!this.model.isInTreasuryMap()) return;
    const guards = BaseSceneManager.assets
      .getObjsByType(AnimaType.Monster)
      .flatMap(({ info }) => (isGuard(info) && info.hp > 0 ? info.id : []));
    this.guard = guards.at(-1) ?? this.guard;
  }
}

function showRefusal(texts: readonly string[], code: number): void {
  if (texts[code]) notices.tip(texts[code]);
}

/** Whether an object of the map is a guard. All monsters in the treasury are, except for the players' summoned beasts. */
const isGuard = (record: unknown): record is SceneMonsterPro =>
  record instanceof SceneMonsterPro && record.ownerId === 0;
