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

/** Value of `GConst.sceneStep` when the player has entered the game. Before that nothing can be shown. */
export const IN_GAME = 3;
/** While more texts than this wait, new ones are dropped. */
const MOST_WAITING = 20;
/** Milliseconds between two groups of texts. */
const TICK_MS = 50;
/** Number of texts in a group. */
const PER_TICK = 10;
/** A text appears this many pixels below the top of the head. */

const BELOW_HEAD = 30;

/** The top of the highest head, in pixels from the figure's feet. Texts over taller figures would be off the screen. */
const HIGHEST = -200;

/** Look of a plain number. */
const PLAIN = 2;
/** Look of the number of a combo. */
const COMBO = 3;
/** A critical hit: its state number, and the look of its number. */
const CRITICAL = { state: 9, type: 8 };
/** A blocked hit: its state number, and the one for a hit without damage, which shows only a word. */
const BLOCKED = { state: 21, empty: 24 };

/** Whether a text is about the own player or his followers. */
enum AboutMe {
  no = 0,
  wasHit = 1,
  hasHit = 2,
}

/** Returns the look of a number. Hits on the own player's followers look plain, unless the hit is a special one. */
function chooseLook(type: number, state: number, isOwnFollower: boolean): number {
  if (state === CRITICAL.state) return CRITICAL.type;
  const hasWord = state >= 0;
  return isOwnFollower && !hasWord && type !== COMBO ? PLAIN : type;
}

/** Whether a figure is the own player or belongs to him. */
export function isAboutMe(avatar: SceneAvatar | null | undefined): boolean {
  return !!avatar && (avatar.isMe() || (avatar.info instanceof SceneCreaturePro && avatar.info.isMine));
}

/**
 * Shows the texts of fights over the heads. If many come at the same time, they appear a few at a time, or are
 * dropped.
 */
export class FightTexts {
  private readonly waiting: Parameters<ConSceneTextManager['show']>[] = [];
  private isRunning = false;

  /**
   * Adds a text that will appear over the target's head. `state` is the number of a picture with a word, −1 for none.
   * `type` is the look of the number.
   */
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
    const isOwnTarget = isAboutMe(target);
    const isOwnAttack = isAboutMe(attacker);
    if (!SettingModel.ins().data.showOhterHarm && !isOwnTarget && !isOwnAttack) return;

    const isOwnFollower = isOwnTarget && target.type !== AnimaType.Player;
    const isBlocked = state === BLOCKED.state && (text === '' || text === '1');
    const shownState = isBlocked ? BLOCKED.empty : state;
    let aboutMe = AboutMe.no;
    if (isOwnTarget) aboutMe = AboutMe.wasHit;
    else if (isOwnAttack) aboutMe = AboutMe.hasHit;
    this.waiting.push([
      Math.trunc(target.x),
      Math.trunc(target.y + Math.max(target.getTopY(), HIGHEST) + BELOW_HEAD),
      isBlocked ? '' : text,
      shownState < 0 ? null : `damage_state_${shownState}`,
      chooseLook(type, state, isOwnFollower),
      attacker ? ZelMapUtil.getDirByXY(attacker.x, attacker.y, target.x, target.y) : Direction.top,
      attacker?.id ?? 0,
      target.id,
      aboutMe,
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
