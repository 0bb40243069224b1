import { BaseView } from '../../core/BaseView';
import { GameEvent } from '../../core/events/GameEvent';
import { GOperation } from '../../core/GOperation';
import { UI_SkillAllView } from '../../gen/Skill';
import { BagEvent } from '../../model/item/events';
import { RedPointManager } from '../../model/red/RedPointManager';
import { RedGroupEnum } from '../../model/red/redIds';
import { MyDetailService } from '../../model/role/MyDetailService';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { SkillModel } from '../../model/skill/SkillModel';
import { bindSkillWindows } from './SkillBinderEx';
import type { SkillLearnPanel } from './SkillLearnPanel';
import type { SkillSetPanel } from './SkillSetPanel';

const Tab = { learn: 0, set: 1 } as const;

/** The window in which the player learns skills and arranges them. */
export class SkillAllView extends BaseView<UI_SkillAllView> {
  declare data: { tab?: number; skillId?: number } | null;
  private showIdx: number = Tab.learn;
  private skillId = 0;
  /** The panel that is filled now. */
  private open: number | null = null;

  constructor() {
    super(UI_SkillAllView);
    this.modal = true;
    this.isClearRes = false;
    bindSkillWindows();
  }

  private get learning(): SkillLearnPanel {
    return this.view.m_skillPanel as SkillLearnPanel;
  }

  private get plans(): SkillSetPanel {
    return this.view.m_setPanel as SkillSetPanel;
  }

  override InitUI(): void {
    this.setCloseButton(this.view.m_frame.getChild('closeButton'));
    this.view.m_c1.listen('change', this, this.onTab);
    this.center();
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(SkillEvent.SKILL_DATA_SERVER, this.onSkills);
    scope.on(MyDetailService.UPDATE_ROLE_EQUIP, this.onSkills);
    scope.on(SkillEvent.SKILLITEM_DATACHANGE, this.onSkill);
    scope.on(BagEvent.BAG_DATA_UPDATE, () => this.open === Tab.learn && this.learning.onBagUpHander());
    scope.on(GOperation.UPDATE_QUICKKEY, this.onKeys);
    scope.on(GOperation.QUICK_SKILL_KEY, this.onKeys);
    scope.on(GOperation.PLAYER_LEVEL_UP, this.onLevel);
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, this.onLevel);
    this.showIdx = (this.data?.tab ?? 1) - 1;
    this.skillId = this.data?.skillId ?? 0;
    this.view.m_c1.selectedIndex = this.showIdx;
    this.onTab();
    this.showTabs();
    RedPointManager.ins().registCaller(RedGroupEnum.SkillUpgrade, this.showRed, this);
  }

  override onHide(): void {
    RedPointManager.ins().removeCaller(RedGroupEnum.SkillUpgrade, this.showRed);
    this.closePanel();
    this.showIdx = Tab.learn;
    this.skillId = 0;
    this.data = null;
  }

  private onTab(): void {
    const { selectedIndex: tab } = this.view.m_c1;
    if (tab === this.open) return;
    this.closePanel();
    this.open = tab;
    if (tab === Tab.set) this.plans.initPanel();
    else {
      this.learning.initPanel(this.skillId);
      this.skillId = 0;
    }
  }

  private closePanel(): void {
    if (this.open === Tab.learn) this.learning.onRemove();
    if (this.open === Tab.set) this.plans.onRemove();
    this.open = null;
  }

  private showTabs(): void {
    this.view.m_tab2.visible = SkillModel.ins.canPlan;
  }

  private showRed(isRed: boolean): void {
    this.view.m_tab1.m_isred.selectedIndex = isRed ? 1 : 0;
  }

  private onSkills(): void {
    if (this.open === Tab.learn) this.learning.upViewInfo();
    this.showTabs();
  }

  private onSkill(skillId: number): void {
    if (this.open === Tab.learn) this.learning.onAddSkill(skillId);
    this.showTabs();
  }

  private onKeys(): void {
    if (this.open === Tab.learn) this.learning.upViewInfo();
    else this.plans.upQuickSkill();
  }

  private onLevel(): void {
    if (this.open === Tab.set) this.plans.upGridLock();
  }
}
