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
 * Sends the player's requests about companions. After a change, the server sends the new data by itself. There is one
 * exception: the client must ask for the new level after the player has exchanged a companion for its materials.
 */
export class HeroService extends BaseService {
  /** Whether the player has used materials, and the companions haven't leveled up since. */
  private isSendHeroLv = false;
  /** Requests to put a companion into a slot. */
  private readonly placing = this.question<{ slot: number; id: number }>(Commands.C2645, 'anyNumber');
  /** Requests to use materials that give companions experience. */
  private readonly feeding = this.question(Commands.C2647, 'anyNumber');

  constructor() {
    super();
    // Only one of these requests at a time: the price of the next star is known only after the answer.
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
    // The server's next data show the results of these requests, so their answers are ignored.
    this.ignoreReplies(Commands.C2641, Commands.C2647, Commands.C2648, Commands.C2657);
  }

  reqHeroInfo(): void {
    /** Asks for everything about the player's companions. */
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

  /**
   * Uses materials to raise the level of all companions. A request to use several is ignored while an earlier request
   * isn't answered. Requests to use one are sent as fast as the player clicks.
   */
  onUpLevel(heroId: number, itemId: number, count = 1): void {
    if (count > 1 && this.feeding.isWaiting()) return;
    this.isSendHeroLv = true;
    this.request(Commands.C2647, heroId, itemId, count);
  }

  onUpStar(id: number): void {
    /** Raises the star of a companion. */
    this.request(Commands.C2641, id);
  }

  /** Puts a companion into a slot of the formation; 0 empties the slot. */
  onReqShangZheng(slot: number, heroId: number): void {
    HeroModel.ins().zhenEffHeroId = heroId;
    this.sendToServer(this.placing, this.getBytes().writeInt32(slot).writeInt32(heroId), {
      slot,
      id: heroId,
    });
  }

  /** Exchanges the companions of two slots. */
  onChanageHeroZhen(slot: number, other: number): void {
    this.request(Commands.C2662, slot, other);
  }

  /** Unlocks a slot. This costs an item. */
  unlockSlot(slot: number): void {
    this.request(Commands.C2656, slot);
  }

  /** Exchanges a companion for the materials that the player has spent on it. */
  onHeroBack(id: number): void {
    this.request(Commands.C2649, id);
  }

  /** Activates a card, or raises its star. */
  onTuJianUpStar(id: number): void {
    this.request(Commands.C2643, id);
  }

  /** Sets the mode in which the companions behave. */
  setMode(mode: number): void {
    this.request(Commands.C2657, mode);
  }

  private request(command: Commands, ...values: number[]): void {
    const bytes = this.getBytes();
    for (const value of values) bytes.writeInt32(value);
    this.sendToServer(command, bytes);
  }

  // Data from the server

  private onLevel(_command: number, payload: GameByteArray): void {
    const level = payload.readInt32();
    const exp = payload.readInt32();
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
    for (const [id, star, power] of rowsOf(data.star)) this.updateStar(id, star, power);
    this.noteHurt();
    this.notify(HeroEvent.ON_HERO_STAR_INFO);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  /**
   * Sets the star of a companion. If that changes the skill of a fighting companion, its quick key gets the new skill.
   */
  private updateStar(id: number, star: number, power: number): void {
    const model = HeroModel.ins();
    const skillBefore = model.getHeroSInfo(id)?.skillId;
    model.upHeroStarInfo(id, star, power);
    const hero = model.getHeroSInfo(id);
    if (!hero || hero.skillId === skillBefore) return;
    const isFighting = hero.zhen > 0 && isMainSlot(hero.zhenType);
    if (isFighting) SkillService.ins().correctingSkill(hero.zhen);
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
    this.updateMode(Number(data.state) || 0);
    this.noteHurt();
    this.notify(HeroEvent.ON_HERO_ZHENG_INFO);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  /** Sets the mode of the companions. Tells the player about a change, but not about the first mode after the login. */
  private updateMode(mode: number): void {
    const model = HeroModel.ins();
    if (model.heroState >= 0 && model.heroState !== mode) notices.tip(Lang.get(`huanshen_pattern${mode}`));
    model.heroState = mode;
  }

  /** Tells the player when the damage that companions add to his attacks has grown. */
  private noteHurt(): void {
    const gain = HeroModel.ins().noteHurt();
    if (gain > 0) this.notify(HeroEvent.HURT_GAINED, gain);
  }

  // Answers to requests. The first byte is 0 if the request was granted.

  private onPlaced(_command: number, payload: GameByteArray): void {
    const request = this.placing.answeredSubject;
    if (payload.readByte() !== 0 || !request) return;
    const { slot, id } = request;
    const row = HeroModel.ins().getZhenCfg(slot);
    const isFightingSlot = row !== undefined && isMainSlot(row.type);
    if (isFightingSlot) this.updateQuickKey(slot, id);
    this.noteHurt();
    this.notify(HeroEvent.ON_HERO_ZHENG_BACK, isFightingSlot && id > 0 ? slot : -1);
  }

  /** Puts the skill of the companion in a slot on the quick key that belongs to the slot. */
  private updateQuickKey(slot: number, heroId: number): void {
    const model = HeroModel.ins();
    const skill = heroId > 0 ? model.getSkillIdByHeroId(heroId) : 0;
    const key = model.heroSkillPos[slot - 1];
    if (skill > 0) SkillService.ins().setQuickKey(key, skill, Held.skill);
    else SkillService.ins().setQuickKey(key, 0, Held.nothing);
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
