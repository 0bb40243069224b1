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

/** Value of `skillTypeDes` for passive skills, which can't be cast. */
const PASSIVE_KIND = 3;
/** Icon for an item that isn't in the tables. */
const UNKNOWN_ITEM_ICON = 19347;
/** Milliseconds between two checks whether a press is long enough. */
const PRESS_CHECK_MS = 200;
/** A press of this many milliseconds shows the tip of the skill. */
const LONG_PRESS_MS = 500;
/** The remaining seconds are written while at least this many milliseconds are left. */
const COUNTED_MS = 1000;

const showNotice = (key: string) => notices.tip(Lang.get(key));

/** Shrinks an icon for a moment, so that the player sees that his click has worked. */
export function bounce(icon: UiObject): void {
  Tween.kill(icon);
  icon.scale.set(0.9);
  Tween.to(icon, { scaleX: 1, scaleY: 1 }, 100);
}

/** The content of a slot: the number of its quick key, the id of the skill or item, and which of the two it is. */
type SlotContent = Pick<LQuickKey, 'index' | 'id' | 'data'>;

/** A skill that is dragged from the skill window to the bar. */
export interface SkillDrag {
  tag: 'SkillDragItem';
  skillId: number;
}

/**
 * A slot of the skill bar. It shows a skill or an item with its cooldown. A click uses it, a long press shows the tip
 * of the skill, and the player can drop skills of the skill window on it.
 */
export class SkillGrid extends UI_SkillQuickBtn {
  /** The time at which each item can be used again, by the item's id. All slots share it. */
  static readonly cdData = new Map<number, number>();

  declare data: SlotContent | null;
  /** Id of the shown skill or item; 0 for none. */
  currDataId = 0;
  /** Index of the slot in the bar. */
  sKey = 0;
  /** Notice for a click on an empty companion slot. */
  heroTips = '';
  /**
   * Whether the slot always shows the same skill, which has no quick key: the skill of reincarnation or of the second
   * job.
   */
  isZhuanSkill = false;
  /** The skill of the transformed player, which replaces the slot's own; −1 while he isn't transformed. */
  moId = -1;
  lSKill: LSkill | null = null;
  /** Energy that a companion's skill needs. */
  heroSkillNeed = 0;
  /** Whole length of the shown cooldown, in milliseconds. */
  cdTime: number = GConst.CD_ITEM_CONST;

  private readonly itemCooldown = new Cooldown((left) =>
    this.showCooldown(left, left > 0 ? (left / 1000).toFixed(1) : ''),
  );
  private isCompanion = false;
  /** Place in the formation that a companion slot belongs to; −1 for other slots. */
  private formationIndex = -1;
  /** Whether a click also shows the tip of the skill or item. */
  private showsTip = false;
  /** Time at which the present press began; 0 for none. */
  private pressedAt = 0;

  /**
   * Starts the cooldown of an item after `usedItem` was used. Items of the same kind cool down together. Returns false
   * if the item is of another kind or is cooling down already.
   */
  static coolWith(usedItem: number, itemId: number): boolean {
    const row = ConfigData.ins().ItemCfg[itemId];
    const usedRow = ConfigData.ins().ItemCfg[usedItem];
    if (!row || !usedRow || row.type !== usedRow.type || row.subtype !== usedRow.subtype) return false;
    if (SkillGrid.cooldownOf(itemId) > 0) return false;
    SkillGrid.cdData.set(itemId, Clock.now + BagModel.ins().getItemCd(itemId));
    return true;
  }

  /** Milliseconds until an item can be used again; 0 or less if it can be used now. */
  static cooldownOf(itemId: number): number {
    return (SkillGrid.cdData.get(itemId) ?? 0) - Clock.now;
  }

  /** Shows the content of a quick key. */
  setData(key: SlotContent, tipOnClick = true, isCompanion = false, formationIndex = -1): void {
    this.data = key;
    this.clear();
    this.isCompanion = isCompanion;
    this.formationIndex = formationIndex;
    this.showsTip = tipOnClick;
    this.isZhuanSkill = false;
    this.currDataId = key.id > 0 && !SkillModel.ins().learned.noShowSkill.includes(key.id) ? key.id : 0;
    if (this.currDataId === 0) this.showIcon('');
    else if (key.data === Held.item) this.showItem(key.id);
    else this.showSkill(key.id, true);
  }

  /** Makes this the slot of one certain skill. The icon is grey until the player has learned the skill. */
  setZhuanId(id: number): void {
    this.data = null;
    this.clear();
    this.isCompanion = false;
    this.showsTip = false;
    this.isZhuanSkill = true;
    this.currDataId = id;
    this.showSkill(id);
    this.m_icons.grayed = !SkillModel.ins().learned.hasSkill(id);
  }

  /** Shows the skill of the transformed player; −1 for none. The slot remembers its own skill. */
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
    this.listen('drop', this, this.onDrop);
    this.listen('down', this, this.onPress)
      .listen('up', this, this.onRelease)
      .listen('out', this, this.endPress);
    Observer.ins().register(SkillEvent.UPDATE_SHOW_SKILL_CD, this, this.upSkillCd);
    Observer.ins().register(GameEvent.ITEM_USED, this, this.onItemUsed);
  }

  private clear(): void {
    this.moId = -1;
    this.currDataId = 0;
    this.heroSkillNeed = 0;
    this.lSKill = null;
    this.endPress();
    this.itemCooldown.stop();
    this.m_icons.grayed = false;
    this.m_hskill.visible = false;
  }

  private showIcon(url: string): void {
    this.m_icons.url = url;
    this.m_grayIcon.url = url;
  }

  /** Covers as much of the icon as is left of the cooldown, and writes `text` on it. */
  private showCooldown(left: number, text: string): void {
    const part = left > 0 && this.cdTime > 0 ? Math.min(left / this.cdTime, 1) : 0;
    for (const shade of [this.m_grayIcon, this.m_cdMask]) {
      if (shade.visible && shade.fillAmount !== part) shade.fillAmount = part;
    }
    this.m_cdtxt.visible = text !== '';
    if (text) this.m_cdtxt.text = text;
  }

  /** `takesEnergy` is true for skills that a companion casts when the player has enough energy. */
  private showSkill(id: number, takesEnergy = false): void {
    const skill = SkillModel.ins().records.getSkill(id);
    this.showIcon(skill ? ResUrl.getUiImageUrl(skill.cfgInfo.initSkill, 'skill') : '');
    if (!skill) return;
    this.lSKill = skill;
    this.heroSkillNeed = takesEnergy ? skill.cfgInfo.spellWushuang || 0 : 0;
    this.upSkillCd();
  }

  /** Shows the present state of the skill's cooldown. */
  private upSkillCd(): void {
    const { lSKill } = this;
    if (!lSKill) return;
    const isLearned = !this.isZhuanSkill || SkillModel.ins().learned.hasSkill(lSKill.id);
    if (this.isZhuanSkill && isLearned) this.m_icons.grayed = false;
    const left = isLearned ? cooldownLeft(lSKill) : 0;
    this.cdTime = lSKill.cdTimes;
    this.showCooldown(left, left >= COUNTED_MS ? `${Math.ceil(left / 1000)}` : '');
    this.m_hskill.visible = left > 0 && RoleModel.ins().info.unparalleled < this.heroSkillNeed;
  }

  private showItem(id: number): void {
    const row = ConfigData.ins().ItemCfg[id];
    this.cdTime = BagModel.ins().getItemCd(id);
    this.showIcon(ResUrl.getItemIconUrl(row?.displayId ?? UNKNOWN_ITEM_ICON));
    this.m_icons.grayed = !ownItems.hasItem(id);
    this.startItemCd();
  }

  /** Id of the shown item; 0 if the slot shows a skill or nothing. */
  private get itemId(): number {
    return this.data?.data === Held.item ? this.currDataId : 0;
  }

  private onItemUsed(used: number): void {
    if (SkillGrid.coolWith(used, this.itemId)) this.startItemCd();
  }

  private startItemCd(): void {
    this.itemCooldown.start(SkillGrid.cooldownOf(this.itemId), this.cdTime);
  }

  private onUseSkill(): void {
    if (BaseSceneManager.myPlayer.isDead()) return;
    if (this.itemCooldown.isRunning) showNotice('skilltips');
    else if (this.isZhuanSkill) this.useOwnSkill();
    else if (this.itemId) this.useItem();
    else if (this.currDataId || this.moId > 0) this.useHeldSkill();
    else if (this.isCompanion) this.explainCompanion();
    else if (this.m_c2.selectedIndex === 1) this.explainLock();
    else if (!SkillModel.ins().learned.canPlan) showNotice('skill_Tips11');
    else WindowManager.ins().openWindow(GConst.WINDOW_MODULE_SKILL, { tab: 2 });
  }

  /** Casts the skill that this slot always shows. Until it is learned, opens the window where the player learns it. */
  private useOwnSkill(): void {
    const id = this.currDataId;
    if (!id) return;
    if (!SkillModel.ins().learned.hasSkill(id)) {
      WindowManager.ins().openWindow(GConst.WINDOW_MODULE_SKILL, { skillId: id });
    } else if (this.lSKill?.cfgInfo.subType === 0) showNotice('skill_errTips1');
    else this.cast(id);
  }

  private useHeldSkill(): void {
    // While the player is transformed, even an empty slot has a skill.
    const id = this.currDataId || this.moId;
    const skill = SkillModel.ins().records.getSkill(id);
    if (skill?.cfgInfo.skillTypeDes === PASSIVE_KIND) showNotice('skill_errTips1');
    else {
      const isCompanions = this.currDataId > 0 && SkillModel.ins().records.isHeroSkill(id);
      if (isCompanions && BaseSceneManager.myPlayer.isMorphology()) notices.tip('变身后只能释放魔神之怒');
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

  /** Tells the player why a companion slot is empty, or opens the window where he can fill it. */
  private explainCompanion(): void {
    if (this.heroTips) notices.tip(this.heroTips);
    else if (HeroModel.ins().getZhengId(this.formationIndex) > 0) showNotice('hero_tips9');
    else ViewOpenManager.ins().openWindow(GConst.WINDOW_HUANGSHENG, { tab: 3 });
  }

  /** Tells the player how to open a locked slot: the slot before comes first. */
  private explainLock(): void {
    const { sKey } = this;
    const isAfterLocked = sKey > 0 && SkillModel.ins().isOpenGrid(sKey - 1);
    if (isAfterLocked) showNotice('skill_Tips8');
    else notices.tip(SkillModel.ins().lockStrAry[sKey] ?? '');
  }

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

  private onDrop({ payload }: DropInfo): void {
    const drag = payload as SkillDrag | undefined;
    if (drag?.tag === 'SkillDragItem' && this.data)
      SkillService.ins().placeSkill(this.data.index, drag.skillId);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_SkillQuickBtn.URL]: SkillGrid;
  }
}

/** Milliseconds of a skill's cooldown that are left. `hasCdTime` returns −1 when it counts none for the skill. */
function cooldownLeft(skill: LSkill): number {
  const counted = NewSkillManager.ins().hasCdTime(skill.id);
  return counted < 0 ? skill.remainTime : counted;
}
