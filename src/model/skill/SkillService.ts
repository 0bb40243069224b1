import { operationEvents } from '../../core/events/operationEvents';
import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { parseList, parseObject } from '../../core/parseJson';
import { TimerManager } from '../../core/TimerManager';
import { Lang } from '../../core/texts/Lang';
import { featurePopups } from '../../core/windows/featurePopups';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { HeroModel } from '../companion/HeroModel';
import { HERO_KEYS } from './heroKeys';
import { Held } from './LQuickKey';
import { QuickKeys } from './QuickKeys';
import { QuickSlots, type SavedQuick } from './QuickSlots';
import { SkillEvent } from './SkillEvent';
import { SkillModel } from './SkillModel';

/** Milliseconds between two changes of the skill plan. */
const PLAN_LOCK_MS = 3000;
/**
 * Milliseconds between two changes of the companions' quick keys. After a change of the formation, they are set one
 * after the other.
 */
const CORRECTION_MS = 200;

/** Sends the player's requests about skills, quick keys and skill plans, and receives the server's data about them. */
export class SkillService extends BaseService {
  /** How often the server has sent the quick keys. The first list arrives before the learned skills. */
  quickKeyLists = 0;
  /** Whether the companions' quick keys have been set after the login. */
  isFirstCorrectSkill = false;

  private readonly keys = new QuickKeys((slot, id, kind) => this.sendQuick(slot, id, kind));
  /** Whether the stored skill plans have arrived. Before that, saving would overwrite them. */
  private hasPlans = false;
  /** Whether the skill plans must be saved as soon as the stored ones have arrived. */
  private isSaveOwed = false;
  /** Whether the player has changed the plan a moment ago and must wait. */
  private isPlanLocked = false;

  constructor() {
    super();
    this.regOnce(Commands.C1415);
    this.regNetMsg(Commands.C1410, this.onSkillList);
    this.regNetMsg(Commands.C1411, this.onQuickKey);
    this.regNetMsg(Commands.C1412, this.onQuickKeys);
    this.regNetMsg(Commands.C1413, this.onSkillUp);
    this.regNetMsg(Commands.C1414, this.onSkillGone);
    this.regNetMsg(Commands.C1415, this.onLearnAnswer);
    this.regNetMsg(Commands.C1420, this.onPlans);
    this.ignoreReplies(Commands.C1660);
    this.regNetMsg(Commands.C2805, this.onAwakened);
  }

  // Requests to the server

  /** Asks for all data about skills. After a change of the job, the plans aren't needed. */
  reqGlobalData(withPlans = true): void {
    const model = SkillModel.ins();
    model.learned.resetSkillList();
    if (withPlans) {
      model.init();
      this.askForPlans();
    }
    this.reqQuickKeyLists();
  }

  reqQuickKeyLists(): void {
    this.sendToServer(Commands.C1412);
  }

  /** Learns a skill. `skill` is the id of the new level. */
  learn(skill: number): void {
    this.sendToServer(Commands.C1415, this.getBytes().writeUint32(skill));
  }

  /** Puts a skill or item on a quick key. `QuickKeys.set` explains the arguments. */
  setQuickKey(slot: number, id: number, kind: number = Held.nothing, mode = -1): void {
    this.keys.set(slot, id, kind, mode);
  }

  /** Puts a skill on a quick key, and into the same slot of the present skill plan if there are plans. */
  placeSkill(slot: number, id: number): void {
    const model = SkillModel.ins();
    if (model.plans.hasSkillSetData) {
      model.plans.saveSkillSet(model.plans.currUseSkillPlan, slot, id);
      this.savePlans();
    }
    this.setQuickKey(slot, id, Held.skill);
  }

  /** Asks the server to put something on a quick key. */
  sendQuick(slot: number, id: number, kind: number = Held.nothing): void {
    const bytes = this.getBytes().writeUint8(slot).writeUint32(id).writeUint8(kind).writeUint8(0);
    this.sendToServer(Commands.C1411, bytes);
  }

  /** Saves the skill plans. Does nothing as long as the player has too few skills for plans. */
  savePlans(): void {
    const model = SkillModel.ins();
    if (!model.learned.canPlan) return;
    this.isSaveOwed = !this.hasPlans;
    if (this.isSaveOwed) return;
    const {
      currUseSkillPlan: plan,
      heroSkillSetDic: hSkill,
      skillSetDic: skill,
      scenePlanDic: scene,
    } = model.plans;
    const text = JSON.stringify({ plan, hSkill, skill, scene });
    this.sendToServer(Commands.C1419, this.getBytes().writeUTFString(text));
    model.plans.hasSkillSetData = true;
  }

  askForPlans(): void {
    this.sendToServer(Commands.C1420);
  }

  // Changes of the skill plans

  /**
   * Changes to another skill plan. Returns false if the player uses this plan already, or if his last change was less
   * than three seconds ago.
   */
  onChangePlan(plan: number, warns = true): boolean {
    const model = SkillModel.ins();
    if (plan <= 0 || plan === model.plans.currUseSkillPlan) return false;
    if (this.isPlanLocked) {
      if (warns) notices.tip(Lang.get('skill_tishi3'));
      return false;
    }
    this.isPlanLocked = true;
    TimerManager.once(PLAN_LOCK_MS, this, this.unlockPlans);
    model.plans.currUseSkillPlan = plan;
    this.notify(SkillEvent.PLAN_CHOSEN);
    this.savePlans();
    this.notify(SkillEvent.UP_QUICK_SKILL_PANEL);
    return true;
  }

  /**
   * Updates the skill of a companion after the formation has changed. `place` is his slot in the formation, from 1. His
   * skill is put on the slot's quick key and into the present skill plan. Companions after the third slot have no
   * skill.
   */
  correctingSkill(place: number): void {
    if (place > HERO_KEYS.length) return;
    const model = SkillModel.ins();
    const skill = HeroModel.ins().getZhengInfo(place)?.skillId ?? 0;
    if (skill <= 0) {
      model.plans.saveHeroSkillSet(model.plans.currUseSkillPlan, place - 1, 0);
      return;
    }
    const slot = HERO_KEYS[place - 1];
    if (QuickSlots.ins().getQuickKeyByIndex(slot)?.id !== skill) {
      TimerManager.once(CORRECTION_MS * place, this, this.setQuickKey, [slot, skill, Held.skill], false);
    }
    model.plans.getHeroSkillSetByType(model.plans.currUseSkillPlan)[place - 1] = skill;
  }

  /** Updates the skill plans, and with them the skill bar, after the player's skills have changed. */
  private renewPlans(): void {
    SkillModel.ins().renewPlans();
    this.notify(SkillEvent.SKILL_PLAN_INIT);
  }

  private unlockPlans(): void {
    this.isPlanLocked = false;
  }

  // Handlers for the server's data

  private onSkillList(_command: number, payload: GameByteArray): void {
    const data = parseObject(payload.readUTFString());
    if (!data) return;
    SkillModel.ins().learned.setSkillServerData(data);
    this.keys.checkQuickSkill();
    this.renewPlans();
    SkillModel.ins().checkSkillRedStarted();
    this.notify(SkillEvent.SKILL_DATA_SERVER);
  }

  private onQuickKey(_command: number, payload: GameByteArray): void {
    const slot = QuickSlots.ins().getQuickKeyByIndex(payload.readUint8());
    if (!slot) return;
    const id = payload.readUint32();
    const kind = payload.readUint8();
    this.keys.change(slot, id, kind);
    const { learned, plans } = SkillModel.ins();
    const isNewSkill = kind === Held.skill && learned.noShowSkill.includes(id);
    const hasPlanChanged = isNewSkill && plans.join(slot.index, id);
    if (hasPlanChanged) this.savePlans();
    this.notify(operationEvents.UPDATE_QUICKKEY, slot);
  }

  /** The quick keys have been added: fills them with the data that arrived before. */
  initQuickData(): void {
    const slots = QuickSlots.ins();
    if (slots.quickData.length > 0) this.keys.changeAll(slots.quickData);
    slots.quickData = [];
  }

  private onQuickKeys(_command: number, payload: GameByteArray): void {
    const entries = parseList(payload.readUTFString()) as SavedQuick[] | null;
    if (!entries) return;
    if (!QuickSlots.ins().isInitCfg) {
      QuickSlots.ins().quickData = entries;
      return;
    }
    this.quickKeyLists++;
    this.keys.changeAll(entries);
    if (this.quickKeyLists > 1) this.notify(operationEvents.QUICK_SKILL_KEY);
  }

  private onSkillUp(_command: number, payload: GameByteArray): void {
    const id = payload.readUint32();
    const level = payload.readUint8();
    const { learned, records } = SkillModel.ins();
    learned.maxLevel = Math.max(learned.maxLevel, level);
    if (records.isInitSkillId(id) && !records.isHeroSkill(id)) this.onFirstLevel(id, level);
    learned.upSkill({ id, level });
    this.renewPlans();
    SkillModel.ins().updataSkillRed(id);
    this.notify(SkillEvent.SKILLITEM_DATACHANGE, id);
  }

  /**
   * The player has learned the first level of a skill. The skill bar hides a new skill until its icon has flown there.
   */
  private onFirstLevel(id: number, level: number): void {
    const { learned, records } = SkillModel.ins();
    const isNormalForm = records.getSkillNewById(id)?.yesorno === 0;
    if (isNormalForm) learned.hasQueSkillNum++;
    const isNew = isNormalForm && level === 1 && !learned.hasSkill(id);
    if (!isNew) learned.noShowSkill = learned.noShowSkill.filter((hiddenId) => hiddenId !== id);
    else if (learned.hasSkillData && !learned.noShowSkill.includes(id)) learned.noShowSkill.push(id);
  }

  private onSkillGone(_command: number, payload: GameByteArray): void {
    const id = payload.readUint32();
    if (id <= 0) return;
    Logger.log('删除技能->id:', id);
    SkillModel.ins().learned.deleteSkillId(id);
    this.renewPlans();
  }

  /** The server has answered a request to learn a skill. 0 means that it was granted. */
  private onLearnAnswer(_command: number, payload: GameByteArray): void {
    if (payload.readUint8() !== 0) notices.tip('学习技能失败!');
  }

  /** A skill has been awakened: shows both forms in a window. */
  private onAwakened(_command: number, payload: GameByteArray): void {
    const skill = payload.readUint32();
    const awakened = payload.readUint32();
    if (skill > 0 && awakened > 0)
      featurePopups.open('SkillAwakening', (alert) => alert.setSkillA(skill, awakened));
  }

  private onPlans(_command: number, payload: GameByteArray): void {
    const text = payload.readUTFString();
    Logger.log(text);
    const stored = text ? parseObject(text) : null;
    SkillModel.ins().plans.takePlans(stored ?? {});
    this.renewPlans();
    this.hasPlans = true;
    if (this.isSaveOwed) this.savePlans();
  }
}
