import { GConst } from '../../core/GConst';
import { AnimaType, Direction } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import type { Monster } from '../../figures/avatar/Monster';
import type { SceneAvatar } from '../../figures/avatar/SceneAvatar';
import { SceneCreaturePro } from '../../figures/records';
import { ConSceneTextManager } from '../../figures/texts/ConSceneTextManager';
import { FlyText } from '../../figures/texts/FlyText';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { SettingModel } from '../../model/settings/SettingModel';

/** Before this step of the client there is no scene to show anything on. */
export const IN_GAME = 3;
const MOST_WAITING = 20;
const TICK_MS = 50;
const PER_TICK = 10;
/** Texts rise from just below the head; the tallest heads would put them off the screen. */
const HIGHEST = -200;
const BELOW_HEAD = 30;

const PLAIN = 2;
const COMBO = 3;
const CRITICAL = { state: 9, type: 8 };
/** A block that stopped everything has a word and no number. */
const BLOCKED = { state: 21, empty: 24 };

/** The own player, and whatever it has summoned. */
export function isAboutMe(avatar: SceneAvatar | null | undefined): boolean {
  return !!avatar && (avatar.isMe() || (avatar.info instanceof SceneCreaturePro && avatar.info.isMine));
}

/** The texts of a fight, from the blow to the screen: a crowd's come a few at a time, or not at all. */
export class FightTexts {
  private readonly waiting: Parameters<ConSceneTextManager['show']>[] = [];
  private isRunning = false;

  /** Queues a text over the target's head. */
  showFly(
    target: SceneAvatar | null | undefined,
    attacker: SceneAvatar | null | undefined,
    text: string,
    state = -1,
    type = PLAIN,
  ): void {
    if (GConst.sceneStep < IN_GAME || GConst.isBackStage || !target?.info) return;
    if (this.waiting.length > MOST_WAITING || FlyText.isMax()) return;
    if (target.type === AnimaType.Monster) (target as Monster).setHurted();
    const isMine = isAboutMe(target);
    const isByMine = isAboutMe(attacker);
    if (!SettingModel.ins().data.showOhterHarm && !isMine && !isByMine) return;

    const isOwnBeast = isMine && target.type !== AnimaType.Player;
    let shownType = isOwnBeast && state < 0 && type !== COMBO ? PLAIN : type;
    if (state === CRITICAL.state) shownType = CRITICAL.type;
    const isBlocked = state === BLOCKED.state && (text === '' || text === '1');
    const shownState = isBlocked ? BLOCKED.empty : state;
    this.waiting.push([
      Math.trunc(target.x),
      Math.trunc(target.y + Math.max(target.getTopY(), HIGHEST) + BELOW_HEAD),
      isBlocked ? '' : text,
      shownState < 0 ? null : `damage_state_${shownState}`,
      shownType,
      attacker ? ZelMapUtil.getDirByXY(attacker.x, attacker.y, target.x, target.y) : Direction.top,
      attacker?.id ?? 0,
      target.id,
      isMine ? 1 : isByMine ? 2 : 0,
    ]);
    if (this.isRunning) return;
    this.isRunning = true;
    TimerManager.loop(TICK_MS, this, this.showNext);
  }

  closeTimer(): void {
    this.waiting.length = 0;
    this.isRunning = false;
    TimerManager.clear(this, this.showNext);
  }

  private showNext(): void {
    for (const text of this.waiting.splice(0, PER_TICK)) ConSceneTextManager.ins().show(...text);
    if (this.waiting.length === 0) this.closeTimer();
  }
}
