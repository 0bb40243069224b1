import { ConfigData } from '../../../core/ConfigData';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { ResUrl } from '../../../core/ResUrl';
import { TimerManager } from '../../../core/TimerManager';
import { Lang } from '../../../core/texts/Lang';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock, Tween } from '../../../engine';
import { UI_SkillQuickBtn } from '../../../gen/Main';
import { HeroModel } from '../../../model/companion/HeroModel';
import { BagModel } from '../../../model/item/BagModel';
import { ownItems } from '../../../model/item/ownItems';
import { RoleModel } from '../../../model/role/RoleModel';
import type { LQuickKey } from '../../../model/skill/LQuickKey';
import { Held } from '../../../model/skill/LQuickKey';
import type { LSkill } from '../../../model/skill/LSkill';
import { SkillEvent } from '../../../model/skill/SkillEvent';
import { SkillModel } from '../../../model/skill/SkillModel';
import { SkillService } from '../../../model/skill/SkillService';
import { NewSkillManager } from '../../../play/skill/NewSkillManager';
import type { DropInfo, UiObject } from '../../../toolkit';
import { Cooldown } from '../../../ui/cells/Cooldown';
import { TipManager } from '../../../ui/tips/TipManager';
import { BaseSceneManager } from '../../../world/BaseSceneManager';

/** `skillTypeDes` of skills that work by themselves. */
const PASSIVE_KIND = 3;
/** Icon of items that the tables don't know. */
const UNKNOWN_ITEM_ICON = 19347;
const PRESS_CHECK_MS = 200;
const LONG_PRESS_MS = 500;
/** Below this only the shade tells of a cooldown. */
const COUNTED_MS = 1000;

const tell = (key: string) => notices.tip(Lang.get(key));

/** Shows that a click on a slot has worked. */
export function bounce(icon: UiObject): void {
  Tween.kill(icon);
  icon.scale.set(0.9);
  Tween.to(icon, { scaleX: 1, scaleY: 1 }, 100);
}

/** What a slot shows, and the number of the quick key. */
type SlotContent = Pick<LQuickKey, 'index' | 'id' | 'data'>;

/** What is dragged here from the list of skills. */
export interface SkillDrag {
  tag: 'SkillDragItem';
  skillId: number;
}

/**
 * A button of the skill bar. It shows the skill or item of a quick key and its cooldown, uses it when clicked,
 * explains it when pressed for long, and takes skills that are dropped on it.
 */
export class SkillGrid extends UI_SkillQuickBtn {
  /** When an item can be used again, by item; shared by all slots. */
  static readonly cdData = new Map<number, number>();

  declare data: SlotContent | null;
  /** Skill or item that is shown; 0 for none. */
  currDataId = 0;
  /** Position in the bar. */
  sKey = 0;
  /** Says why a companion's slot is empty. */
  heroTips = '';
  /** The slot is for one skill that needs no quick key. */
  isZhuanSkill = false;
  /** The skill of the own player's other form, shown in place of the slot's own; −1 for none. */
  moId = -1;
  lSKill: LSkill | null = null;
  /** Energy that the skill of a companion takes. */
  heroSkillNeed = 0;
  /** Length of the cooldown that shows. */
  cdTime: number = GConst.CD_ITEM_CONST;

  private readonly itemCooldown = new Cooldown((left) =>
    this.showCooldown(left, left > 0 ? (left / 1000).toFixed(1) : ''),
  );
  private isCompanion = false;
  private formationIndex = -1;
  private showsTip = false;
  private pressedAt = 0;

  /** One potion lets all of its kind wait. @returns whether the item begins to. */
  static coolWith(used: number, itemId: number): boolean {
    const [row, other] = [ConfigData.ins().ItemCfg[itemId], ConfigData.ins().ItemCfg[used]];
    if (!row || !other || row.type !== other.type || row.subtype !== other.subtype) return false;
    if (SkillGrid.cooldownOf(itemId) > 0) return false;
    SkillGrid.cdData.set(itemId, Clock.now + BagModel.ins().getItemCd(itemId));
    return true;
  }

  /** Milliseconds until an item can be used again; none are left at 0 and less. */
  static cooldownOf(itemId: number): number {
    return (SkillGrid.cdData.get(itemId) ?? 0) - Clock.now;
  }

  /** Shows what a quick key or a place of the plan holds. */
  setData(key: SlotContent, tipOnClick = true, isCompanion = false, formationIndex = -1): void {
    this.data = key;
    this.clear();
    Object.assign(this, { isCompanion, formationIndex, showsTip: tipOnClick, isZhuanSkill: false });
    this.currDataId = key.id > 0 && !SkillModel.ins().learned.noShowSkill.includes(key.id) ? key.id : 0;
    if (this.currDataId === 0) this.showIcon('');
    else if (key.data === Held.item) this.showItem(key.id);
    else this.showSkill(key.id, true);
  }

  /** Shows a skill that has this slot for itself, learned or not. */
  setZhuanId(id: number): void {
    this.data = null;
    this.clear();
    Object.assign(this, { isCompanion: false, showsTip: false, isZhuanSkill: true, currDataId: id });
    this.showSkill(id);
    this.m_icons.grayed = !SkillModel.ins().learned.hasSkill(id);
  }

  /** Shows the skill of the own player's other form; the slot keeps its own. */
  setMoShengState(id = -1): void {
    this.moId = id;
    if (id > 0) this.showSkill(id);
  }

  override dispose(): void {
    Observer.ins().offAllCaller(this);
    TimerManager.clearAll(this);
    this.itemCooldown.stop();
    Tween.kill(this.m_icons);
    super.dispose();
  }

  protected override onConstruct(): void {
    this.data = null;
    this.onClick(this, this.onUseSkill);
    this.listen<DropInfo<SkillDrag>>('drop', this, this.onDrop);
    this.listen('down', this, this.onPress)
      .listen('up', this, this.onRelease)
      .listen('out', this, this.endPress);
    Observer.ins().register(SkillEvent.UPDATE_SHOW_SKILL_CD, this, this.upSkillCd);
    Observer.ins().register(GameEvent.ITEM_USED, this, this.onItemUsed);
  }

  private clear(): void {
    this.moId = -1;
    this.currDataId = this.heroSkillNeed = 0;
    this.lSKill = null;
    this.endPress();
    this.itemCooldown.stop();
    this.m_icons.grayed = false;
    this.m_hskill.visible = false;
  }

  private showIcon(url: string): void {
    this.m_icons.url = this.m_grayIcon.url = url;
  }

  /** Uncovers as much of the grey icon as is left of a cooldown, and counts it down. */
  private showCooldown(left: number, text: string): void {
    const part = left > 0 && this.cdTime > 0 ? Math.min(left / this.cdTime, 1) : 0;
    for (const shade of [this.m_grayIcon, this.m_cdMask]) {
      if (shade.visible && shade.fillAmount !== part) shade.fillAmount = part;
    }
    this.m_cdtxt.visible = text !== '';
    if (text) this.m_cdtxt.text = text;
  }

  // Skills

  private showSkill(id: number, takesEnergy = false): void {
    const skill = SkillModel.ins().records.getSkill(id);
    this.showIcon(skill ? ResUrl.getUiImageUrl(skill.cfgInfo.initSkill, 'skill') : '');
    if (!skill) return;
    this.lSKill = skill;
    this.heroSkillNeed = (takesEnergy && skill.cfgInfo.spellWushuang) || 0;
    this.upSkillCd();
  }

  private upSkillCd(): void {
    const { lSKill } = this;
    if (!lSKill) return;
    const isLearned = !this.isZhuanSkill || SkillModel.ins().learned.hasSkill(lSKill.id);
    if (this.isZhuanSkill && isLearned) this.m_icons.grayed = false;
    const shown = NewSkillManager.ins().hasCdTime(lSKill.id);
    const left = !isLearned ? 0 : shown < 0 ? lSKill.remainTime : shown;
    this.cdTime = lSKill.cdTimes;
    this.showCooldown(left, left >= COUNTED_MS ? `${Math.ceil(left / 1000)}` : '');
    this.m_hskill.visible = left > 0 && RoleModel.ins().info.unparalleled < this.heroSkillNeed;
  }

  // Items

  private showItem(id: number): void {
    const row = ConfigData.ins().ItemCfg[id];
    this.cdTime = BagModel.ins().getItemCd(id);
    this.showIcon(ResUrl.getItemIconUrl(row?.displayId ?? UNKNOWN_ITEM_ICON));
    this.m_icons.grayed = !ownItems.hasItem(id);
    this.startItemCd();
  }

  private get itemId(): number {
    return this.data?.data === Held.item ? this.currDataId : 0;
  }

  private onItemUsed(used: number): void {
    if (SkillGrid.coolWith(used, this.itemId)) this.startItemCd();
  }

  private startItemCd(): void {
    this.itemCooldown.start(SkillGrid.cooldownOf(this.itemId), this.cdTime);
  }

  // Clicks

  private onUseSkill(): void {
    if (BaseSceneManager.myPlayer.isDead()) return;
    if (this.itemCooldown.isRunning) tell('skilltips');
    else if (this.isZhuanSkill) this.useOwnSkill();
    else if (this.itemId) this.useItem();
    else if (this.currDataId || this.moId > 0) this.useHeldSkill();
    else if (this.isCompanion) this.explainCompanion();
    else if (this.m_c2.selectedIndex === 1) this.explainLock();
    else if (!SkillModel.ins().learned.canPlan) tell('skill_Tips11');
    else WindowManager.ins().openWindow(GConst.WINDOW_MODULE_SKILL, { tab: 2 });
  }

  private useOwnSkill(): void {
    const id = this.currDataId;
    if (!id) return;
    if (!SkillModel.ins().learned.hasSkill(id)) {
      WindowManager.ins().openWindow(GConst.WINDOW_MODULE_SKILL, { skillId: id });
    } else if (this.lSKill?.cfgInfo.subType === 0) tell('skill_errTips1');
    else this.cast(id);
  }

  private useHeldSkill(): void {
    // An empty slot, too, casts the skill of the other form while it shows it.
    const id = this.currDataId || this.moId;
    const skill = SkillModel.ins().records.getSkill(id);
    if (skill?.cfgInfo.skillTypeDes === PASSIVE_KIND) tell('skill_errTips1');
    else {
      const isOther = this.currDataId > 0 && SkillModel.ins().records.isHeroSkill(id);
      if (isOther && BaseSceneManager.myPlayer.isMorphology()) notices.tip('变身后只能释放魔神之怒');
      this.cast(id);
    }
    if (this.showsTip) TipManager.ins().showSkillTip(id);
  }

  private cast(id: number): void {
    Observer.ins().notify(SkillEvent.CLICK_SKILL);
    NewSkillManager.ins().useSkill(id, 1);
    bounce(this.m_icons);
  }

  private useItem(): void {
    const { itemId } = this;
    if (ownItems.hasItem(itemId)) {
      ownItems.useItem(itemId);
      bounce(this.m_icons);
    }
    if (this.showsTip) TipManager.ins().showObtainAlert(itemId, false);
  }

  private explainCompanion(): void {
    if (this.heroTips) notices.tip(this.heroTips);
    else if (HeroModel.ins().getZhengId(this.formationIndex) > 0) tell('hero_tips9');
    else ViewOpenManager.ins().openWindow(GConst.WINDOW_HUANGSHENG, { tab: 3 });
  }

  private explainLock(): void {
    const { sKey } = this;
    const { lockStrAry } = SkillModel.ins();
    if (sKey > 0 && SkillModel.ins().isOpenGrid(sKey - 1)) tell('skill_Tips8');
    else notices.tip(lockStrAry[sKey] ?? '');
  }

  // Presses and drops

  private onPress(): void {
    if (!this.lSKill) return;
    this.pressedAt = Clock.now;
    TimerManager.loop(PRESS_CHECK_MS, this, this.checkPress);
  }

  private checkPress(): void {
    if (!this.lSKill || Clock.now - this.pressedAt < LONG_PRESS_MS) return;
    this.endPress();
    TipManager.ins().showSkillTip(this.lSKill.id);
  }

  private onRelease(): void {
    if (this.pressedAt > 0) this.checkPress();
    this.endPress();
  }

  private endPress(): void {
    this.pressedAt = 0;
    TimerManager.clear(this, this.checkPress);
  }

  private onDrop({ payload }: DropInfo<SkillDrag>): void {
    if (payload?.tag !== 'SkillDragItem' || !this.data) return;
    SkillService.ins().placeSkill(this.data.index, payload.skillId);
  }
}
