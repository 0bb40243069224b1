/*
 * Turns the server's messages about fights into calls on the battle, skill and scene managers.
 * `answerFights` hands `BattleService` one table from command to handler, and a handler gets its
 * message as a byte array. Each read moves on through that array, so the order and width of the
 * reads are the message layout and must stay as they are. Where a handler also notifies observers,
 * it does so after its calls to managers and models.
 */
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { parseObject } from '../../core/parseJson';
import { RoleModel } from '../../model/role/RoleModel';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { SkillModel } from '../../model/skill/SkillModel';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent } from '../../world/events';
import { ObjetManager } from '../../world/ObjetManager';
import { NewSkillManager } from '../skill/NewSkillManager';
import { BattleManager } from './BattleManager';
import { BattleService, type Replies } from './BattleService';
import { BossBloodEvent } from './BossBloodEvent';
import { beSkillAttack, getUseDefaultAttackSkill, onAttackAction, playerOf } from './casts';
import { DashSkill } from './DashSkill';
import { IN_GAME } from './FightTexts';
import { SpecialFlySkill } from './SpecialFlySkill';
import { StealthSkill } from './StealthSkill';
import { attckWarning } from './skillStages';

const { C1600, C1601, C1602, C1603, C1604, C1605, C1606, C1607, C1608, C1609 } = Commands;
const { C1611, C1612, C1613, C1621, C1623, C1624, C1625, C1636 } = Commands;

/** Registers the handlers for the server's messages about fights. */
export function answerFights(): void {
  // `REPLIES` is a constant declared further down, so a call while this module is still loading
  // would throw.
  BattleService.ins().handle(REPLIES);
}

const REPLIES: Replies = {
  [C1600]: onAttack,
  [C1601]: onSkillAnswer,
  [C1602]: onHit,
  [C1603]: onBossOwner,
  [C1604]: onStateText,
  [C1605]: onCast,
  [C1606]: onDash,
  [C1607]: onDash,
  // The bytes go on unread, so `onResponse` has to start at the first field of the message.
  [C1608]: (bytes) => SpecialFlySkill.ins().onResponse(bytes),
  // Arguments are evaluated left to right, which keeps the reads in message order. The second
  // number is signed, unlike the first.
  [C1609]: (bytes) => NewSkillManager.ins().startCD(bytes.readUint32(), bytes.readInt32()),
  [C1611]: (bytes) => ObjetManager.ins().setSkillState(bytes.readUint32(), bytes.readUint32()),
  [C1612]: onHealth,
  [C1613]: onDeath,
  [C1621]: onWarning,
  [C1623]: onForcedMove,
  [C1624]: onBuffValue,
  [C1625]: (bytes) => StealthSkill.ins().onResponse(bytes),
  [C1636]: onDash,
};

function onAttack(bytes: GameByteArray): void {
  const attacker = BaseSceneManager.assets.getAvatarSkill(bytes.readUint32());
  const skillId = bytes.readUint32();
  const direction = bytes.readUint8();
  const x = bytes.readUint16();
  const y = bytes.readUint16();
  const usesDefault = bytes.readUint16() === 1;
  const job = playerOf(attacker)?.info?.job ?? 0;
  // Id 0 with the flag at 1 is replaced by the default attack for the job, and job 0 is used if no
  // player is found for the attacker. Id 0 without the flag stays 0, and any other id is used
  // whatever the flag says.
  const usedId = skillId === 0 && usesDefault ? getUseDefaultAttackSkill(job) : skillId;
  onAttackAction(attacker, SkillModel.ins().records.getSkill(usedId), direction, x, y);
}

/** Handles the server's answer to a cast of the own player. The last fields may be missing. */
function onSkillAnswer(bytes: GameByteArray): void {
  const code = bytes.readUint8();
  // Each optional field is checked on its own, since the message may end before any of them. With
  // the code alone, both `skill` and `value` become 0.
  const skill = bytes.bytesAvailable > 0 ? bytes.readUint32() : 0;
  const value = bytes.bytesAvailable > 0 ? bytes.readUint8() : 0;
  // A missing field leaves the stored value as it was instead of setting it to 0. The notice below
  // goes out either way.
  if (bytes.bytesAvailable > 0) RoleModel.ins().info.unparalleled = bytes.readInt32();
  NewSkillManager.ins().checkAllowed(code, skill, value);
  Observer.ins().notify(SkillEvent.UP_HERO_SKILL_UNPARALLELED);
}

function onHit(bytes: GameByteArray): void {
  const target = bytes.readUint32();
  const hp = bytes.readUint32();
  const maxhp = bytes.readUint32();
  const damage = bytes.readUint32();
  const flags = bytes.readUint32();
  const attacker = bytes.readUint32();
  BattleManager.ins().beAttacked(target, hp, maxhp, damage, flags, attacker);
}

function onBossOwner(bytes: GameByteArray): void {
  const boss = bytes.readUint32();
  const owner = bytes.readUTFString();
  ObjetManager.ins().setBelong(boss, owner);
  Observer.ins().notify(BossBloodEvent.UPDATE_BOSS_OWNER, [boss, owner]);
}

function onStateText(bytes: GameByteArray): void {
  BattleManager.ins().getDamageType(bytes.readUint32(), bytes.readUint8(), bytes.readUint32());
}

function onCast(bytes: GameByteArray): void {
  const caster = bytes.readUint32();
  const skill = bytes.readUint32();
  const x = bytes.readUint16();
  const y = bytes.readUint16();
  const target = bytes.readUint32();
  const tx = bytes.readUint16();
  const ty = bytes.readUint16();
  const isDouble = bytes.readUint16() === 1;
  beSkillAttack(caster, skill, x, y, target, tx, ty, isDouble);
}

/**
 * Serves three commands, so it passes the command on for `DashSkill` to tell them apart.
 */
function onDash(bytes: GameByteArray, command: number): void {
  DashSkill.ins().onResponse(bytes, command);
}

function onHealth(bytes: GameByteArray): void {
  // Before this step the whole message is dropped, so `role` keeps its earlier values too.
  if (GConst.sceneStep < IN_GAME) return;
  const id = bytes.readUint32();
  const hp = bytes.readUint32();
  const mp = bytes.readUint32();
  const maxhp = bytes.readUint32();
  const maxmp = bytes.readUint32();
  const inner = bytes.readUint32();
  const maxInner = bytes.readUint32();
  const kind = bytes.readUint32();
  const role = RoleModel.ins().info;
  // Must be taken before `role.hp` is overwritten below. With 800 stored and 950 arriving, the
  // gain is 150 and `recoverHp` runs; with 700 arriving it is -100 and the call is skipped. For
  // another figure's id the difference has no meaning, hence the check of the id.
  const gain = hp - role.hp;
  BattleManager.ins().updateHpMp(id, hp, mp, maxhp, maxmp, inner, maxInner);
  if (id === GConst.MYID && gain > 0) BattleManager.ins().recoverHp(gain, kind);
  // Store the new values, because the next gain is measured from them.
  if (id === GConst.MYID) {
    role.hp = hp;
    role.mp = mp;
    role.maxhp = maxhp;
    role.maxmp = maxmp;
  }
  // The list puts both maxima before `mp`, unlike the arguments of `updateHpMp`, so listeners must
  // unpack it in this order.
  Observer.ins().notify(BossBloodEvent.UPDATE_MONSTER_HP, [id, hp, maxhp, maxmp, mp]);
}

function onDeath(bytes: GameByteArray): void {
  const id = bytes.readUint32();
  const x = bytes.readUint16();
  const y = bytes.readUint16();
  const extra = bytes.readUint16();
  const killer = bytes.readUint32();
  // The message carries `extra` before the killer, but this call and the notice below take the
  // killer first.
  BattleManager.ins().onDead(id, x, y, killer, extra);
  Observer.ins().notify(SceneEvent.GET_OBJ_DEADED, [id, x, y, killer, extra]);
}

function onWarning(bytes: GameByteArray): void {
  const warning = parseObject(bytes.readUTFString());
  // `attckWarning` checks the fields itself and draws nothing for an unknown skill or an unusable
  // list of cells.
  if (warning) attckWarning(warning);
}

function onForcedMove(bytes: GameByteArray): void {
  const id = bytes.readUint32();
  const direction = bytes.readUint8();
  const x = bytes.readUint16();
  const y = bytes.readUint16();
  const skill = bytes.readUint32();
  BattleManager.ins().forceMoveBySkill(id, direction, x, y, skill);
}

function onBuffValue(bytes: GameByteArray): void {
  BattleManager.ins().buffBeAttacked(bytes.readUint32(), bytes.readUint32(), bytes.readUint32());
}
