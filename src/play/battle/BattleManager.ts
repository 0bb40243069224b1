import { BaseClass } from '../../core/BaseClass';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Hook } from '../../core/Hook';
import { AnimaType, type Direction, StateInputType } from '../../core/kinds';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { Stage } from '../../engine';
import type { SceneAvatar } from '../../figures/avatar/SceneAvatar';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import type { SceneHero } from '../../figures/avatar/SceneHero';
import type { ScenePlayer } from '../../figures/avatar/ScenePlayer';
import { StateInput } from '../../figures/avatar/StateInput';
import { ZelAstar } from '../../grid/ZelAstar';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent, SceneObjEvent } from '../../world/events';
import { ObjetManager } from '../../world/ObjetManager';
import { ActExecuter } from '../actions/ActExecuter';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { KeyboardManager } from '../input/KeyboardManager';
import { NewSkillManager } from '../skill/NewSkillManager';
import { BossBloodEvent } from './BossBloodEvent';
import { playerOf } from './casts';
import { FightTexts, IN_GAME } from './FightTexts';
import { findLook } from './hitLooks';
import { stopAllAction } from './motions';
import { SharedHits } from './SharedHits';

/** State of a monster that dies. */
const DYING = 1;
/** Texts with these state numbers wait until the figure's motion has reached the hit. */
const LATE_STATES = [0, 1];
const LATE_MS = 480;
/** State number and kind of the text for health that a buff restores. */
const HEALED = 50;

/** Kinds of recovery of the own player that show no text. */
const SILENT_RECOVERY = [1, 3];
/** State number of the text, by the kind of recovery. */
const RECOVERY_STATES: Record<number, number> = { 2: 10 };
/** State number of the text for all other kinds of recovery. */
const USUAL_RECOVERY = 12;
/** Kind of all texts for recovered health. */
const RECOVERY_TYPE = 1;

/** Shows the fights on the map as the server reports them. */
export class BattleManager extends BaseClass {
  /** The own player has killed a monster. */
  static readonly slain = new Hook<[monster: SceneFightAvatar]>();

  private readonly texts = new FightTexts();
  private readonly sharedHits = new SharedHits(this.texts);

  constructor() {
    super();
    Stage.root.listen('visibility', this, this.onVisibility);
    Observer.ins().register(operationEvents.GET_REVIVE, this, this.endSpecialSkill);
  }

  /** A new map begins to load: companions' hits on the old one end. */
  reset(): void {
    this.sharedHits.reset();
  }

  /** Drops all texts that haven't been shown yet. */
  closeTimer(): void {
    this.texts.closeTimer();
  }

  /** Shows a text over the target's head, after those that wait already. */
  showFly(
    target: SceneAvatar | null | undefined,
    attacker: SceneAvatar | null | undefined,
    text: string,
    state?: number,
    type?: number,
  ): void {
    this.texts.showFly(target, attacker, text, state, type);
  }

  /** Shows a hit on a player or monster. `flags` say what kind of hit it was; `hp` is the health after it. */
  beAttacked(id: number, hp: number, maxhp: number, damage: number, flags: number, attackerId: number): void {
    const target = this.findInGame(id);
    if (!target) return;
    target.updateHp(hp, maxhp);
    if (!target.isMe() && !target.isDead()) target.handState(StateInput.create(StateInputType.stuck));
    // A dead target shows no health bar, even if damage over time still hits it.
    if (!target.isDead()) target.showHpAndName();

    const attacker = BaseSceneManager.assets.getAvatarSkill(attackerId) ?? null;
    const look = findLook(flags, { target, attacker, damage });
    if (!look) return;
    if (look.isShared) {
      this.sharedHits.start(target, attacker as SceneHero, damage);
      return;
    }
    this.showFly(target, attacker, look.hidesNumber ? '' : `-${damage}`, look.state, look.type);
    if (!look.isDeathBlow) return;
    Observer.ins().notify(BossBloodEvent.UPDATE_BOSS_ZHANSHA, [id]);
    if (attacker?.isMe()) Observer.ins().notify(SceneEvent.PLAY_SHOCK_SCENE);
  }

  /** Shows how much health a buff has restored. */
  buffBeAttacked(id: number, value: number, flags: number): void {
    const avatar = this.findInGame(id);
    if (avatar && flags & 1) this.showFly(avatar, avatar, `+${value}`, HEALED, HEALED);
  }

  /** An attack has ended in a word instead of a number: missed, blocked or resisted. */
  getDamageType(id: number, state: number, attackerId: number): void {
    const target = BaseSceneManager.assets.getAvatarFight(id);
    if (!target) return;
    if (attackerId === GConst.MYID && target.type === AnimaType.Monster)
      Observer.ins().notify(operationEvents.SHOW_BOSS_PANEL, [target]);
    if (LATE_STATES.includes(state))
      TimerManager.once(LATE_MS, this, this.showState, [id, state, attackerId], false);
    else this.showState(id, state, attackerId);
  }

  /** The server has sent the health of a player or monster. */
  updateHpMp(
    id: number,
    hp: number,
    _mp: number,
    maxhp: number,
    _maxmp: number,
    inner: number,
    maxInner: number,
  ): void {
    const avatar = findCurrent(id);
    avatar?.updateHp(hp, maxhp);
    playerOf(avatar)?.updateNeigong(inner, maxInner);
  }

  /** Shows how much health the own player has recovered. `kind` is the server's number for the reason. */
  recoverHp(gain: number, kind: number): void {
    if (SILENT_RECOVERY.includes(kind)) return;
    const state = RECOVERY_STATES[kind] ?? USUAL_RECOVERY;
    this.showFly(BaseSceneManager.myPlayer, null, `+${gain}`, state, RECOVERY_TYPE);
  }

  /** Shows a text over a player's head. */
  recoverText(player: number, state: number, monster: number, text: string, type: number): void {
    const { assets } = BaseSceneManager;
    this.showFly(assets.getPlayer(player), assets.getMonster(monster), text, state, type);
  }

  /** Shows the death of a player or monster, and frees its cell. */
  onDead(id: number, x: number, y: number, killer: number, _extra: number): void {
    ZelAstar.setDynamicBlock(x, y, false);
    const avatar = findCurrent(id);
    if (!avatar) return;
    const player = playerOf(avatar);
    // A figure that is dead already must not stand up and fall again.
    if (!avatar.isDead()) stopAllAction(avatar, true);
    if (player) this.onPlayerDead(player);
    else this.onMonsterDead(avatar, killer);
    avatar.setBeLocked(false);
    Observer.ins().notify(player ? SceneObjEvent.DEAD_PLAYER : SceneObjEvent.DEAD_MONSTER, [id]);
  }

  /** Moves a player or monster that a skill has pushed to another cell. */
  forceMoveBySkill(id: number, direction: Direction, x: number, y: number, _skill: number): void {
    if (id === GConst.MYID) {
      ActExecuter.ins().forceMoveBySkill(x, y);
      return;
    }
    const avatar = BaseSceneManager.assets.getAvatarFight(id);
    if (!avatar) return;
    BaseSceneManager.assets.moveBlock(avatar, x, y);
    avatar.forceMoveTo(x, y);
    avatar.setDir(direction);
  }

  private onPlayerDead(player: ScenePlayer): void {
    if (player.isMe()) {
      ActMyseflManager.ins().startExecute(0);
      KeyboardManager.ins().doDead();
    }
    if (!player.isDead()) player.onDead();
    if (player.isMe()) this.endSpecialSkill();
  }

  private onMonsterDead(monster: SceneFightAvatar, killer: number): void {
    monster.updateHp(0, monster.info?.maxhp);
    if (!monster.isDead()) monster.updateState(DYING);
    if (killer === GConst.MYID) BattleManager.slain.run(monster);
  }

  /** Returns a player or monster with its newest data; nothing before the player has entered the game. */
  private findInGame(id: number): SceneFightAvatar | undefined {
    return GConst.sceneStep < IN_GAME ? undefined : findCurrent(id);
  }

  private showState(id: number, state: number, attackerId: number): void {
    const { assets } = BaseSceneManager;
    this.showFly(assets.getAvatarFight(id), assets.getAvatarSkill(attackerId), '', state);
  }

  /** The own player has died or was revived: ends a skill that held him. */
  private endSpecialSkill(): void {
    NewSkillManager.ins().currSpeciaSkill?.reset();
  }

  /** The page was hidden or shown: stores that, and tells all listeners. A hidden page drops the texts that wait. */
  private onVisibility(): void {
    GConst.isBackStage = Stage.hidden;
    if (Stage.hidden) this.closeTimer();
    Observer.ins().notify(SceneObjEvent.VISIBILITYCHANGE, [Stage.hidden]);
  }
}

/**
 * Returns a player or monster. Changes that wait for the next frame are applied first, because they are older than
 * the present message.
 */
function findCurrent(id: number): SceneFightAvatar | undefined {
  ObjetManager.ins().catchUp(id);
  return BaseSceneManager.assets.getAvatarFight(id);
}
