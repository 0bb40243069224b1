import { operationEvents } from '../../core/events/operationEvents';
import { notices } from '../../core/notices';
import { parseObject, rowsOf } from '../../core/parseJson';
import { Lang } from '../../core/texts/Lang';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { Held } from '../skill/LQuickKey';
import { SkillEvent } from '../skill/SkillEvent';
import { SkillModel } from '../skill/SkillModel';
import { SkillService } from '../skill/SkillService';
import { HeroEvent } from './HeroEvent';
import { HeroModel } from './HeroModel';
import { isMainSlot } from './heroTables';
import { PlanSwitch } from './PlanSwitch';

/**
 * Speaks with the server about companions. After a change the server tells by itself how they are now; only
 * their level is asked for once more after one was sent back.
 */
export class HeroService extends BaseService {
  /** The player asked for a rise that hasn't come yet. */
  private isSendHeroLv = false;
  /** Who is on the way into which slot. */
  private readonly placing = this.question<{ slot: number; id: number }>(Commands.C2645, 'anyNumber');
  private readonly feeding = this.question(Commands.C2647, 'anyNumber');

  constructor() {
    super();
    // What the next star takes is known by the answer.
    this.question(Commands.C2641, 'oneAtATime');
    this.regOnce(Commands.C2643, Commands.C2649, Commands.C2656);
    const planSwitch = new PlanSwitch((slot, id) => this.onReqShangZheng(slot, id));
    this.observe(SkillEvent.PLAN_CHOSEN, () => planSwitch.start());
    this.regNetMsg(Commands.C2646, this.onLevel);
    this.regNetMsg(Commands.C2640, this.onStars);
    this.regNetMsg(Commands.C2642, this.onCards);
    this.regNetMsg(Commands.C2644, this.onFormation);
    this.regNetMsg(Commands.C2645, this.onPlaced);
    this.regNetMsg(Commands.C2649, this.onSentBack);
    this.regNetMsg(Commands.C2643, this.onCardUp);
    this.regNetMsg(Commands.C2656, this.onUnlocked);
    // What they change comes with the next report.
    this.ignoreReplies(Commands.C2641, Commands.C2647, Commands.C2648, Commands.C2657);
  }

  reqHeroInfo(): void {
    this.onReqHeroLvInfo();
    this.onReqHeroStarInfo();
    this.onReqHeroZhenInfo();
    this.onTuJianInfo();
  }

  onReqHeroLvInfo(): void {
    this.sendToServer(Commands.C2646);
  }

  onReqHeroStarInfo(): void {
    this.sendToServer(Commands.C2640);
  }

  onReqHeroZhenInfo(): void {
    this.sendToServer(Commands.C2644);
  }

  onTuJianInfo(): void {
    this.sendToServer(Commands.C2642);
  }

  /** Spends materials on the level that all companions share; single ones as fast as the player clicks. */
  onUpLevel(heroId: number, itemId: number, count = 1): void {
    if (count > 1 && this.feeding.isWaiting()) return;
    this.isSendHeroLv = true;
    this.request(Commands.C2647, heroId, itemId, count);
  }

  onUpStar(id: number): void {
    this.request(Commands.C2641, id);
  }

  /** Puts a companion into a slot; 0 takes down who stands there. */
  onReqShangZheng(slot: number, heroId: number): void {
    HeroModel.ins().zhenEffHeroId = heroId;
    this.sendToServer(this.placing, this.getBytes().writeInt32(slot).writeInt32(heroId), {
      slot,
      id: heroId,
    });
  }

  /** Lets two slots exchange their companions. */
  onChanageHeroZhen(slot: number, other: number): void {
    this.request(Commands.C2662, slot, other);
  }

  /** Unlocks a slot with what that takes. */
  unlockSlot(slot: number): void {
    this.request(Commands.C2656, slot);
  }

  /** Sends a companion back for what was spent on it. */
  onHeroBack(id: number): void {
    this.request(Commands.C2649, id);
  }

  /** Activates or raises a card. */
  onTuJianUpStar(id: number): void {
    this.request(Commands.C2643, id);
  }

  setMode(mode: number): void {
    this.request(Commands.C2657, mode);
  }

  private request(command: Commands, ...values: number[]): void {
    const bytes = this.getBytes();
    for (const value of values) bytes.writeInt32(value);
    this.sendToServer(command, bytes);
  }

  // Reports

  private onLevel(_command: number, payload: GameByteArray): void {
    const [level, exp] = [payload.readInt32(), payload.readInt32()];
    const hasRisen = this.isSendHeroLv && HeroModel.ins().heroLv < level;
    if (hasRisen) this.isSendHeroLv = false;
    HeroModel.ins().upHeroAllLv(level, exp);
    this.noteHurt();
    this.notify(HeroEvent.ON_HERO_LEVEL_INFO, hasRisen);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  private onStars(_command: number, payload: GameByteArray): void {
    const data = parseObject(payload.readUTFString());
    if (!data) return;
    for (const [id, star, power] of rowsOf(data.star)) this.takeStar(id, star, power);
    this.noteHurt();
    this.notify(HeroEvent.ON_HERO_STAR_INFO);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  /** With its star a companion's skill changes: that of one who fights lies on a quick key. */
  private takeStar(id: number, star: number, power: number): void {
    const model = HeroModel.ins();
    const before = model.getHeroSInfo(id)?.skillId;
    model.upHeroStarInfo(id, star, power);
    const hero = model.getHeroSInfo(id);
    if (hero && hero.zhen > 0 && isMainSlot(hero.zhenType) && hero.skillId !== before)
      SkillService.ins().correctingSkill(hero.zhen);
  }

  private onCards(_command: number, payload: GameByteArray): void {
    const data = parseObject(payload.readUTFString());
    if (!data) return;
    for (const [id, star] of rowsOf(data.card)) HeroModel.ins().upHeroTuJianInfo(id, star);
    this.notify(HeroEvent.ON_HERO_TUJIAN_INFO);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  private onFormation(_command: number, payload: GameByteArray): void {
    const model = HeroModel.ins();
    const data = parseObject(payload.readUTFString());
    SkillModel.ins().learned.resetHeroSkill();
    if (!data) return;
    for (const [slot, id] of rowsOf(data.pos)) {
      model.upHeroZhenInfo(slot, id);
      SkillService.ins().correctingSkill(slot);
    }
    SkillService.ins().isFirstCorrectSkill = true;
    const mode = Number(data.state) || 0;
    if (model.heroState >= 0 && model.heroState !== mode) notices.tip(Lang.get(`huanshen_pattern${mode}`));
    model.heroState = mode;
    this.noteHurt();
    this.notify(HeroEvent.ON_HERO_ZHENG_INFO);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  private noteHurt(): void {
    const gain = HeroModel.ins().noteHurt();
    if (gain > 0) this.notify(HeroEvent.HURT_GAINED, gain);
  }

  // Answers

  private onPlaced(_command: number, payload: GameByteArray): void {
    const placed = this.placing.answeredSubject;
    if (payload.readByte() !== 0 || !placed) return;
    const model = HeroModel.ins();
    const { slot, id } = placed;
    const row = model.getZhenCfg(slot);
    const isMain = row !== undefined && isMainSlot(row.type);
    if (isMain) {
      const skill = id > 0 ? model.getSkillIdByHeroId(id) : 0;
      const key = model.heroSkillPos[slot - 1];
      if (skill > 0) SkillService.ins().setQuickKey(key, skill, Held.skill);
      else SkillService.ins().setQuickKey(key, 0, Held.nothing);
    }
    this.noteHurt();
    this.notify(HeroEvent.ON_HERO_ZHENG_BACK, isMain && id > 0 ? slot : -1);
  }

  private onSentBack(_command: number, payload: GameByteArray): void {
    if (payload.readByte() !== 0) return;
    this.notify(HeroEvent.ON_HERO_BACK_OVER);
    this.onReqHeroLvInfo();
  }

  private onCardUp(_command: number, payload: GameByteArray): void {
    if (payload.readByte() === 0) this.notify(HeroEvent.ON_HERO_TUJIAN_UP_OK);
  }

  private onUnlocked(_command: number, payload: GameByteArray): void {
    if (payload.readByte() === 0) notices.tip(Lang.get('huansheng_jiesuotips'));
  }
}
