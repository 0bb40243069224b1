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
import * as rules from './attackRules';
import { BossBloodEvent } from './BossBloodEvent';
import { beSkillAttack, getUseDefaultAttackSkill, onAttackAction, playerOf } from './casts';
import { FightTexts, IN_GAME } from './FightTexts';
import { findLook } from './hitLooks';
import { stopAllAction } from './motions';
import { SharedHits } from './SharedHits';
import { showSkillStepAt, showWarning } from './skillStages';

const DYING = 1;
/** The words of these states wait for the motion that they tell of. */
const LATE_STATES = [0, 1];
const LATE_MS = 480;
const HEALED = 50;

/** How the own player's recovery shows, by its kind; these two don't show. */
const SILENT_RECOVERY = [1, 3];
const RECOVERY_STATES: Record<number, number> = { 2: 10 };
const USUAL_RECOVERY = 12;
const RECOVERY_TYPE = 1;

/** Plays the fights as the server tells them, and knows whom the own player may attack. */
export class BattleManager extends BaseClass {
  /** The own player has killed a monster. */
  static readonly slain = new Hook<[monster: SceneFightAvatar]>();
  readonly canAttakPlayerByPKModel = rules.canAttakPlayerByPKModel;
  readonly canAttakMonsterByPKModel = rules.canAttakMonsterByPKModel;
  readonly canAttackTargetByModel = rules.canAttackTargetByModel;
  readonly checkSafeArea = rules.checkSafeArea;
  readonly attackTarget = rules.attackTarget;

  readonly onAttackAction = onAttackAction;
  readonly beSkillAttack = beSkillAttack;
  readonly getUseDefaultAttackSkill = getUseDefaultAttackSkill;
  readonly showSkillStepAt = showSkillStepAt;
  readonly stopAllAction = stopAllAction;
  readonly attckWarning = showWarning;

  private readonly texts = new FightTexts();
  private readonly sharedHits = new SharedHits(this.texts);

  constructor() {
    super();
    Stage.root.listen('visibility', this, this.onVisibility);
    Observer.ins().register(operationEvents.GET_REVIVE, this, this.endSpecialSkill);
  }

  /** A new map: blows of the old one strike no more. */
  reset(): void {
    this.sharedHits.reset();
  }

  closeTimer(): void {
    this.texts.closeTimer();
  }

  /** Queues a text over the target's head. */
  showFly(
    target: SceneAvatar | null | undefined,
    attacker: SceneAvatar | null | undefined,
    text: string,
    state?: number,
    type?: number,
  ): void {
    this.texts.showFly(target, attacker, text, state, type);
  }

  beAttacked(id: number, hp: number, maxhp: number, damage: number, flags: number, attackerId: number): void {
    const target = this.findInGame(id);
    if (!target) return;
    target.updateHp(hp, maxhp);
    if (!target.isMe() && !target.isDead()) target.handState(StateInput.create(StateInputType.stuck));
    // The fallen have none, whatever still burns them.
    if (!target.isDead()) target.showHpAndName();

    const attacker = BaseSceneManager.assets.getAvatarSkill(attackerId) ?? null;
    const look = findLook(flags, { target, attacker, damage });
    if (!look) return;
    if (look.isShared) {
      this.sharedHits.start(target, attacker as SceneHero, damage);
      return;
    }
    this.showFly(target, attacker, look.isWordless ? '' : `-${damage}`, look.state, look.type);
    if (!look.slays) return;
    Observer.ins().notify(BossBloodEvent.UPDATE_BOSS_ZHANSHA, [id]);
    if (attacker?.isMe()) Observer.ins().notify(SceneEvent.PLAY_SHOCK_SCENE);
  }

  /** A buff has given back health. */
  buffBeAttacked(id: number, value: number, flags: number): void {
    const avatar = this.findInGame(id);
    if (avatar && flags & 1) this.showFly(avatar, avatar, `+${value}`, HEALED, HEALED);
  }

  /** A blow that ends in a word: missed, blocked, resisted. */
  getDamageType(id: number, state: number, attackerId: number): void {
    const target = BaseSceneManager.assets.getAvatarFight(id);
    if (!target) return;
    if (attackerId === GConst.MYID && target.type === AnimaType.Monster)
      Observer.ins().notify(operationEvents.SHOW_BOSS_PANEL, [target]);
    if (LATE_STATES.includes(state))
      TimerManager.once(LATE_MS, this, this.showState, [id, state, attackerId], false);
    else this.showState(id, state, attackerId);
  }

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

  /** The own player's health has risen. */
  recoverHp(gain: number, kind: number): void {
    if (SILENT_RECOVERY.includes(kind)) return;
    const state = RECOVERY_STATES[kind] ?? USUAL_RECOVERY;
    this.showFly(BaseSceneManager.myPlayer, null, `+${gain}`, state, RECOVERY_TYPE);
  }

  recoverText(player: number, state: number, monster: number, text: string, type: number): void {
    const { assets } = BaseSceneManager;
    this.showFly(assets.getPlayer(player), assets.getMonster(monster), text, state, type);
  }

  onDead(id: number, x: number, y: number, killer: number, _extra: number): void {
    ZelAstar.setDynamicBlock(x, y, false);
    const avatar = findCurrent(id);
    if (!avatar) return;
    const player = playerOf(avatar);
    // One that lies there already doesn't rise to fall again.
    if (!avatar.isDead()) stopAllAction(avatar, true);
    if (player) this.killPlayer(player);
    else this.killMonster(avatar, killer);
    avatar.setBeLocked(false);
    Observer.ins().notify(player ? SceneObjEvent.DEAD_PLAYER : SceneObjEvent.DEAD_MONSTER, [id]);
  }

  /** A skill has pushed somebody to another cell. */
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

  private killPlayer(player: ScenePlayer): void {
    if (player.isMe()) {
      ActMyseflManager.ins().startExecute(0);
      KeyboardManager.ins().doDead();
    }
    if (!player.isDead()) player.onDead();
    if (player.isMe()) this.endSpecialSkill();
  }

  private killMonster(monster: SceneFightAvatar, killer: number): void {
    monster.updateHp(0, monster.info?.maxhp);
    if (!monster.isDead()) monster.updateState(DYING);
    if (killer === GConst.MYID) BattleManager.slain.run(monster);
  }

  private findInGame(id: number): SceneFightAvatar | undefined {
    return GConst.sceneStep < IN_GAME ? undefined : findCurrent(id);
  }

  private showState(id: number, state: number, attackerId: number): void {
    const { assets } = BaseSceneManager;
    this.showFly(assets.getAvatarFight(id), assets.getAvatarSkill(attackerId), '', state);
  }

  /** Death and revival end what held the own player still. */
  private endSpecialSkill(): void {
    NewSkillManager.ins().currSpeciaSkill?.reset();
  }

  private onVisibility(): void {
    GConst.isBackStage = Stage.hidden;
    if (Stage.hidden) this.closeTimer();
    Observer.ins().notify(SceneObjEvent.VISIBILITYCHANGE, [Stage.hidden]);
  }
}

/** Somebody as last told: changes that still wait would undo what is told now. */
function findCurrent(id: number): SceneFightAvatar | undefined {
  ObjetManager.ins().catchUp(id);
  return BaseSceneManager.assets.getAvatarFight(id);
}
