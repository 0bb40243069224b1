import { ItemConst } from '../../../core/constants/ItemConst';
import { type DrawReward, HeroDrawEvent } from '../../../core/events/HeroDrawEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { parseList, rowsOf } from '../../../core/parseJson';
import { WindowManager } from '../../../core/windows/WindowManager';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import { isEnough } from '../../../model/item/cost';
import { ItemEvent } from '../../../model/item/events';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { DrawKind, HeroDrawModel } from './HeroDrawModel';

const { WINDOW_HUAN_SHEN_ALERT, WINDOW_HUAN_SHEN_REWARD_ALERT } = GConst;

/** The light effect of the draw window. It plays before the result of a draw is shown. */
export interface DrawLight {
  /** Whether the effect is playing. */
  isRevealing: boolean;
  /** Plays the effect, then calls `onEnd`. */
  reveal(onEnd: () => void): void;
}

/** Sends the requests to draw companions. Shows the new companions one by one, and then the list of all drawn items. */
export class DrawService extends BaseService {
  /** Ids of the new companions that the player hasn't seen yet. */
  readonly huanShenIdList: number[] = [];
  /** Ids of the companions that the player had before the last draw. */
  readonly ownedBefore = new Set<number>();
  /** The light of the draw window; null while that window is closed. */
  light: DrawLight | null = null;
  /** The drawn items that no window has shown yet. */
  private pending: readonly DrawReward[] = [];
  /** Requests to draw. Only one at a time, so that its result is shown before the next draw. */
  private readonly drawing = this.question(Commands.C2651, 'oneAtATime');

  constructor() {
    super();
    this.regNetMsg(Commands.C2651, this.onDrawnItems);
    this.regNetMsg(Commands.C2654, this.onCompanion);
    this.regNetMsg(Commands.C2661, this.onSingleItem);
    this.observe(ItemEvent.GET_ITEM_CHANGE, (_name, [item, isFilled]) => {
      if (isFilled) HeroDrawModel.ins().noteArrival(item.configId);
    });
  }

  /** Asks for the time of the next free draw. */
  askForFreeDraws(): void {
    this.sendToServer(Commands.C2650, this.getBytes());
  }

  /** Draws if the player can pay; otherwise offers to buy the missing items. Returns whether a draw was sent. */
  draw(kind: DrawKind): boolean {
    const model = HeroDrawModel.ins();
    if (model.isFree(kind) || isEnough(model.costOf(kind))) return this.askForDraw(kind);
    model.showBuyItemConfirm(kind);
    return false;
  }

  /** Sends the draw that waits for bought items, if they have arrived. Returns whether a draw was sent. */
  drawWaiting(): boolean {
    const kind = HeroDrawModel.ins().takeWaiting();
    return kind !== DrawKind.none && this.askForDraw(kind);
  }

  /** Opens the list of the drawn items if it hasn't been shown yet. */
  showHuanShenRewardItems(): void {
    const rewards = this.takePending();
    if (rewards.length > 0) ViewOpenManager.ins().openWindow(WINDOW_HUAN_SHEN_REWARD_ALERT, rewards);
  }

  /** Returns false if the last draw hasn't been answered yet: then nothing is sent. */
  private askForDraw(kind: DrawKind): boolean {
    const isSent = this.sendToServer(this.drawing, this.getBytes().writeUint32(kind));
    if (isSent) this.noteOwned();
    return isSent;
  }

  /** Remembers which companions the player has, to know later which ones are new. */
  private noteOwned(): void {
    this.ownedBefore.clear();
    for (const { id } of HeroModel.ins().heroAry) this.ownedBefore.add(id);
  }

  private takePending(): readonly DrawReward[] {
    const rewards = this.pending;
    this.pending = [];
    return rewards;
  }

  private onDrawnItems(_command: number, payload: GameByteArray): void {
    this.addRewards(readRewards(payload.readUTFString()));
  }

  /** Shows a single item that the player has got without a draw. */
  private onSingleItem(_command: number, payload: GameByteArray): void {
    const item = payload.readUint32();
    if (item <= 0) return;
    this.noteOwned();
    this.addRewards([[item, 1]]);
  }

  private onCompanion(_command: number, payload: GameByteArray): void {
    const id = payload.readInt32();
    HeroService.ins().reqHeroInfo();
    // Don't present this companion: the player gets it from the guide, not from a draw.
    if (id === ItemConst.JU_JIA_ID) return;
    this.huanShenIdList.push(id);
    this.reveal();
  }

  private addRewards(rewards: readonly DrawReward[]): void {
    if (rewards.length === 0) return;
    this.pending = rewards;
    this.reveal();
  }

  /** Shows the results. If the draw window is open, its light plays first. */
  private reveal(): void {
    const { light } = this;
    if (light?.isRevealing) return;
    const windows = WindowManager.ins();
    const isShowingResult =
      windows.isShow(WINDOW_HUAN_SHEN_ALERT) || windows.isShow(WINDOW_HUAN_SHEN_REWARD_ALERT);
    if (isShowingResult || !light) this.showNext();
    else light.reveal(() => this.showNext());
  }

  /** Shows the next new companion. After the last one, shows the drawn items. */
  private showNext(): void {
    const windows = WindowManager.ins();
    // This window shows the other companions and opens the list of items by itself.
    if (windows.isShow(WINDOW_HUAN_SHEN_ALERT)) return;
    if (this.huanShenIdList.length > 0) {
      ViewOpenManager.ins().openWindow(WINDOW_HUAN_SHEN_ALERT, this.huanShenIdList.shift());
      return;
    }
    if (this.pending.length === 0) return;
    if (windows.isShow(WINDOW_HUAN_SHEN_REWARD_ALERT))
      this.notify(HeroDrawEvent.UPDATE_DRAW_REWARD_SHOW, this.takePending());
    else this.showHuanShenRewardItems();
  }
}

const readRewards = (text: string): DrawReward[] =>
  rowsOf(parseList(text)).map(([item, count = 1]) => [Number(item) || 0, Number(count) || 1]);
