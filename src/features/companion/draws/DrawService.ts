import { ItemConst } from '../../../core/constants/ItemConst';
import { type DrawReward, HeroDrawEvent } from '../../../core/events/HeroDrawEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { parseList, rowsOf } from '../../../core/parseJson';
import { WindowManager } from '../../../core/windows/WindowManager';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import { isEnough } from '../../../model/item/cost';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { DrawKind, HeroDrawModel } from './HeroDrawModel';

const { WINDOW_HUAN_SHEN_ALERT, WINDOW_HUAN_SHEN_REWARD_ALERT } = GConst;

/** The light out of which results come, in the window of draws. */
export interface DrawLight {
  isRevealing: boolean;
  reveal(onEnd: () => void): void;
}

/** Draws companions, and shows one after the other what came of it. */
export class DrawService extends BaseService {
  /** Companions who haven't been shown yet. */
  readonly huanShenIdList: number[] = [];
  /** Whom the player had when it drew: the others are new. */
  readonly ownedBefore = new Set<number>();
  /** There while the window of draws shows. */
  light: DrawLight | null = null;
  private pending: readonly DrawReward[] = [];
  /** One draw at a time: what it brings is shown before the next. */
  private readonly drawing = this.question(Commands.C2651, 'oneAtATime');

  constructor() {
    super();
    this.regNetMsg(Commands.C2651, (_command, payload) =>
      this.onRewards(readRewards(payload.readUTFString())),
    );
    this.regNetMsg(Commands.C2654, (_command, payload) => this.onCompanion(payload.readInt32()));
    this.regNetMsg(Commands.C2661, (_command, payload) => {
      const item = payload.readUint32();
      if (item <= 0) return;
      this.noteOwned();
      this.onRewards([[item, 1]]);
    });
  }

  /** Asks when the next free draw is. */
  askForFreeDraws(): void {
    this.sendToServer(Commands.C2650, this.getBytes());
  }

  /** @returns false while the last draw waits for its answer. */
  private askForDraw(kind: DrawKind): boolean {
    const isSent = this.sendToServer(this.drawing, this.getBytes().writeUint32(kind));
    if (isSent) this.noteOwned();
    return isSent;
  }

  /** Draws, or offers to buy what that still takes. @returns whether the draw is on its way. */
  draw(kind: DrawKind): boolean {
    const model = HeroDrawModel.ins();
    if (model.isFree(kind) || isEnough(model.costOf(kind))) return this.askForDraw(kind);
    model.showBuyItemConfirm(kind);
    return false;
  }

  /** The draw whose things have been bought, once they are there. @returns whether it is on its way. */
  drawWaiting(): boolean {
    const kind = HeroDrawModel.ins().takeWaiting();
    return kind !== DrawKind.none && this.askForDraw(kind);
  }

  /** After the last companion: the things that came with them. */
  showHuanShenRewardItems(): void {
    const rewards = this.pending;
    this.pending = [];
    if (rewards.length > 0) ViewOpenManager.ins().openWindow(WINDOW_HUAN_SHEN_REWARD_ALERT, rewards);
  }

  private noteOwned(): void {
    this.ownedBefore.clear();
    for (const { id } of HeroModel.ins().heroAry) this.ownedBefore.add(id);
  }

  private onCompanion(id: number): void {
    HeroService.ins().reqHeroInfo();
    if (id === ItemConst.JU_JIA_ID) return;
    this.huanShenIdList.push(id);
    this.reveal();
  }

  private onRewards(rewards: readonly DrawReward[]): void {
    if (rewards.length === 0) return;
    this.pending = rewards;
    this.reveal();
  }

  /** Over the window of draws the result comes out of the light; elsewhere it shows at once. */
  private reveal(): void {
    const { light } = this;
    if (light?.isRevealing) return;
    const isBusy = [WINDOW_HUAN_SHEN_ALERT, WINDOW_HUAN_SHEN_REWARD_ALERT].some((id) =>
      WindowManager.ins().isShow(id),
    );
    if (isBusy || !light) this.showNext();
    else light.reveal(() => this.showNext());
  }

  private showNext(): void {
    const windows = WindowManager.ins();
    // Whoever is being presented is followed by the others, and the last by the things.
    if (windows.isShow(WINDOW_HUAN_SHEN_ALERT)) return;
    if (this.huanShenIdList.length > 0) {
      ViewOpenManager.ins().openWindow(WINDOW_HUAN_SHEN_ALERT, this.huanShenIdList.shift());
      return;
    }
    if (this.pending.length === 0) return;
    if (!windows.isShow(WINDOW_HUAN_SHEN_REWARD_ALERT)) {
      this.showHuanShenRewardItems();
      return;
    }
    const rewards = this.pending;
    this.pending = [];
    this.notify(HeroDrawEvent.UPDATE_DRAW_REWARD_SHOW, rewards);
  }
}

const readRewards = (text: string): DrawReward[] =>
  rowsOf(parseList(text)).map(([item, count = 1]) => [Number(item) || 0, Number(count) || 1]);
