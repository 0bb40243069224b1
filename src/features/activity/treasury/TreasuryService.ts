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
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { ClientMovieManager } from '../../../world/ClientMovieManager';
import { SceneEvent } from '../../../world/events';
import { ObjetManager } from '../../../world/ObjetManager';

/** Why the way in or down is closed, by the code of the answer. */
const REFUSALS = {
  [Commands.C2750]: ['', '配置错误', '已在地图', '道具不足', '场景限制进入失败', '次数不足'],
  [Commands.C2752]: ['', '找不到地图', '不在宝藏地图', '层数达到上限', '道具不足'],
};

/** Leads into the treasury, from layer to layer and out again. */
export class TreasuryService extends BaseService {
  private readonly model = TreasuryModel.ins();
  /** The guard of the layer where the player is. */
  private guard = 0;
  /** While a visit lasts. */
  private readonly visit = new Scope(this);

  constructor() {
    super();
    for (const [command, texts] of Object.entries(REFUSALS))
      this.regNetMsg(Number(command), (_command, payload) => {
        const text = texts[payload.readUint8()];
        if (text) notices.tip(text);
      });
    this.regOnce(Commands.C2751);
    // Each step is paid for.
    this.question([Commands.C2750, Commands.C2752], 'oneAtATime');
    // The layer that follows says it all.
    this.ignoreReplies(Commands.C2751);
    this.regNetMsg(Commands.C2753, (_command, payload) => {
      this.model.usedTimes = payload.readInt32();
      this.notify(TreasuryEvent.TreasuryUsedTimesUpdated);
    });
    this.regNetMsg(Commands.C2754, (_command, payload) =>
      this.onLayer(payload.readInt32(), payload.readInt32()),
    );
    this.regNetMsg(Commands.C2755, (_command, payload) => {
      this.model.layerRewards = payload.readList(payload.readInt32(), () =>
        readFields(payload, LAYER_REWARD),
      );
      this.notify(TreasuryEvent.TreasuryRewardUpdated);
    });
  }

  enter(): void {
    journey.leave(() => this.sendToServer(Commands.C2750));
  }

  /** Asks to be let out: the visit ends with the answer, which tells layer 0. */
  leave(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2751));
  }

  goDown(): void {
    this.sendToServer(Commands.C2752);
  }

  /** What shows of a visit stays from layer to layer, and goes with it. */
  showCopy(): void {
    const isShown = CopyTypeModel.ins().copyType === CopyType.Treasury;
    const isVisit = this.model.curLayer > 0;
    if (isVisit && !isShown) this.notify(GameEvent.COMMAND_OPEN_COPY, { type: CopyType.Treasury });
    else if (!isVisit && isShown) this.notify(GameEvent.COMMAND_CLOSE_COPY, { type: CopyType.Treasury });
  }

  private onLayer(layer: number, endTime: number): void {
    const { model } = this;
    const before = model.curLayer;
    if (layer === 0 || endTime === 0) this.endVisit();
    else Object.assign(model, { curLayer: layer, endTime });
    if (before === 0 && model.curLayer > 0) this.watchGuard();
    else if (before > 0) {
      ObjetManager.ins().removeFireWall();
      this.notify(TreasuryEvent.TreasuryLayerUpdated);
    }
    this.seeGuard();
    this.showCopy();
  }

  private endVisit(): void {
    this.visit.release();
    this.guard = 0;
    this.model.resetData();
  }

  private watchGuard(): void {
    const { model, visit } = this;
    visit.release();
    visit.on(SceneEvent.GET_OBJ_APPEAR, (record) => {
      if (isGuard(record) && model.isInTreasuryMap()) this.guard = record.id;
    });
    visit.on(SceneEvent.GET_OBJ_DEADED, (...[id]) => {
      if (id !== this.guard || !model.isInTreasuryMap()) return;
      model.curPassedLayer = model.curLayer;
      this.guard = 0;
      this.notify(TreasuryEvent.TreasuryLayerUpdated);
      ClientMovieManager.ins().mgrNpc(BaseSceneManager.cells);
    });
  }

  /** The guard may have come into sight before the server told the layer. */
  private seeGuard(): void {
    if (!this.model.isInTreasuryMap()) return;
    const alive = BaseSceneManager.assets
      .getObjsByType(AnimaType.Monster)
      .flatMap(({ info }) => (isGuard(info) && info.hp > 0 ? info.id : []));
    this.guard = alive.at(-1) ?? this.guard;
  }
}

/** Beasts that players have called guard nothing. */
const isGuard = (record: unknown): record is SceneMonsterPro =>
  record instanceof SceneMonsterPro && record.ownerId === 0;
