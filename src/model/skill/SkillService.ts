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

const PLAN_LOCK_MS = 3000;
/** After a change of the formation the keys of its places are set one after the other. */
const CORRECTION_MS = 200;

/** What is said between client and server about skills: learned ones, the quick keys and the plans. */
export class SkillService extends BaseService {
  /** Lists of quick keys received; the first comes before the skills are known. */
  quickKeyLists = 0;
  isFirstCorrectSkill = false;

  private readonly keys = new QuickKeys((slot, id, kind) => this.sendQuick(slot, id, kind));
  /** The stored plans have come, if there are any; until then they must not be overwritten. */
  private hasPlans = false;
  private isSaveOwed = false;
  /** One was put into use a moment ago. */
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

  // Requests

  /** Asks for everything; without the plans after a change of the job. */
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

  /** Learns a skill, or raises it to the level of that id. */
  learn(skill: number): void {
    this.sendToServer(Commands.C1415, this.getBytes().writeUint32(skill));
  }

  /** Puts a skill or item on a slot, away from any other; mode 0 and above leaves the others alone. */
  setQuickKey(slot: number, id: number, kind: number = Held.nothing, mode = -1): void {
    this.keys.set(slot, id, kind, mode);
  }

  /** Puts a skill on a key for good: where there are plans, they decide what lies there. */
  placeSkill(slot: number, id: number): void {
    const model = SkillModel.ins();
    if (model.plans.hasSkillSetData) {
      model.plans.saveSkillSet(model.plans.currUseSkillPlan, slot, id);
      this.savePlans();
    }
    this.setQuickKey(slot, id, Held.skill);
  }

  sendQuick(slot: number, id: number, kind: number = Held.nothing): void {
    const bytes = this.getBytes().writeUint8(slot).writeUint32(id).writeUint8(kind).writeUint8(0);
    this.sendToServer(Commands.C1411, bytes);
  }

  /** Saves the plans. */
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

  // Plans

  /** Puts a plan into use. @returns false when it is in use already or the last change is too recent. */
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

  /** A place of the formation, from 1, has changed: its quick key and the plan in use follow, if it has one. */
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

  /** Plans, and with them the bar, follow what the player has learned. */
  private renewPlans(): void {
    SkillModel.ins().renewPlans();
    this.notify(SkillEvent.SKILL_PLAN_INIT);
  }

  private unlockPlans(): void {
    this.isPlanLocked = false;
  }

  // Replies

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
    const [id, kind] = [payload.readUint32(), payload.readUint8()];
    this.keys.change(slot, id, kind);
    const model = SkillModel.ins();
    const isNew = kind === Held.skill && model.learned.noShowSkill.includes(id);
    if (isNew && model.plans.join(slot.index, id)) this.savePlans();
    this.notify(operationEvents.UPDATE_QUICKKEY, slot);
  }

  /** Takes up the list of quick keys that came before there were any. */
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
    const row = records.getSkillNewById(id);
    if (row && records.isInitSkillId(id) && !records.isHeroSkill(id)) {
      const isNormal = row.yesorno === 0;
      if (isNormal) learned.hasQueSkillNum++;
      const isNew = isNormal && level === 1 && !learned.hasSkill(id);
      if (!isNew) learned.noShowSkill = learned.noShowSkill.filter((one) => one !== id);
      else if (learned.hasSkillData && !learned.noShowSkill.includes(id)) learned.noShowSkill.push(id);
    }
    learned.upSkill({ id, level });
    this.renewPlans();
    SkillModel.ins().updataSkillRed(id);
    this.notify(SkillEvent.SKILLITEM_DATACHANGE, id);
  }

  private onSkillGone(_command: number, payload: GameByteArray): void {
    const id = payload.readUint32();
    if (id <= 0) return;
    Logger.log('删除技能->id:', id);
    SkillModel.ins().learned.deleteSkillId(id);
    this.renewPlans();
  }

  private onLearnAnswer(_command: number, payload: GameByteArray): void {
    if (payload.readUint8() !== 0) notices.tip('学习技能失败!');
  }

  private onAwakened(_command: number, payload: GameByteArray): void {
    const [skill, awakened] = [payload.readUint32(), payload.readUint32()];
    if (skill > 0 && awakened > 0)
      featurePopups.open('SkillAwakening', (alert) => alert.setSkillA(skill, awakened));
  }

  private onPlans(_command: number, payload: GameByteArray): void {
    const text = payload.readUTFString();
    Logger.log(text);
    SkillModel.ins().plans.takePlans((text && parseObject(text)) || {});
    this.renewPlans();
    this.hasPlans = true;
    if (this.isSaveOwed) this.savePlans();
  }
}
