/*
 * Hosts two pages, one for learning skills and one for arranging them in plans, and passes game
 * events on to the page that is open. `Tabs` calls `initPanel` when a page opens and `onRemove`
 * when it closes. A closed page therefore gets no events, and reads the current state when it is
 * opened again.
 */
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { BaseView } from '../../core/windows/BaseView';
import { UI_SkillAllView } from '../../gen/Skill';
import { BagEvent } from '../../model/item/events';
import { RedGroupEnum } from '../../model/red/redIds';
import { MyDetailService } from '../../model/role/MyDetailService';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { SkillModel } from '../../model/skill/SkillModel';
import { Tabs } from '../../ui/Tabs';
import { bindSkillWindows } from './SkillBinderEx';
import type { SkillLearnPanel } from './SkillLearnPanel';
import type { SkillSetPanel } from './SkillSetPanel';

/**
 * Values of `tabs.current`, which count from 0 in the order of the pages in `InitUI`. `data.tab`
 * counts from 1.
 */
const Tab = { learn: 0, set: 1 } as const;

/** The window in which the player learns skills and arranges them. */
export class SkillAllView extends BaseView<UI_SkillAllView> {
  /** `tab` is the number of the tab, from 1. `skillId` is the skill to show on the first tab. */
  declare data: { tab?: number; skillId?: number } | null;
  private tabs!: Tabs;

  constructor() {
    super(UI_SkillAllView);
    this.modal = true;
    this.isClearRes = false;
    // Has to run before the view is built, or `m_skillPanel` and `m_setPanel` wouldn't be the
    // panel classes that the getters below promise.
    bindSkillWindows();
  }

  private get learning(): SkillLearnPanel {
    return this.view.m_skillPanel;
  }

  private get plans(): SkillSetPanel {
    return this.view.m_setPanel;
  }

  override InitUI(): void {
    const { learning, plans } = this;
    const { m_frame, m_c1, m_tab1 } = this.view;
    this.setCloseButton(m_frame.getChild('closeButton'));
    // An adapter, because this page needs the skill id out of the window's data. Without data or
    // an id it gets 0.
    const learn = {
      show: (data: unknown) => learning.initPanel((data as typeof this.data)?.skillId ?? 0),
      hide: () => learning.onRemove(),
    };
    this.tabs = new Tabs(m_c1, [
      { page: learn, button: m_tab1, red: RedGroupEnum.SkillUpgrade },
      { page: { show: () => plans.initPanel(), hide: () => plans.onRemove() } },
    ]);
    this.center(true);
  }

  override onShown(): void {
    const { scope } = this;
    // The listeners belong to the scope of this showing, as the open page does, so there is no
    // `onHide` to remove them.
    scope.on(SkillEvent.SKILL_DATA_SERVER, this.onSkills);
    scope.on(MyDetailService.UPDATE_ROLE_EQUIP, this.onSkills);
    scope.on(SkillEvent.SKILLITEM_DATACHANGE, this.onSkill);
    scope.on(BagEvent.BAG_DATA_UPDATE, this.onBag);
    scope.on(operationEvents.UPDATE_QUICKKEY, this.onKeys);
    scope.on(operationEvents.QUICK_SKILL_KEY, this.onKeys);
    scope.on(operationEvents.PLAYER_LEVEL_UP, this.onLevel);
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, this.onLevel);
    this.tabs.open(scope, this.data);
    this.showTabs();
  }

  /** Shows the second tab only if the player has enough skills to need plans. */
  private showTabs(): void {
    this.view.m_tab2.visible = SkillModel.ins().learned.canPlan;
  }

  private onBag(): void {
    if (this.tabs.current === Tab.learn) this.learning.onBagUpHander();
  }

  private onSkills(): void {
    if (this.tabs.current === Tab.learn) this.learning.upViewInfo();
    // Runs whichever page is open, since a newly learned skill can make plans available.
    this.showTabs();
  }

  private onSkill(skillId: number): void {
    if (this.tabs.current === Tab.learn) this.learning.onAddSkill(skillId);
    this.showTabs();
  }

  private onKeys(): void {
    if (this.tabs.current === Tab.learn) this.learning.upViewInfo();
    else this.plans.upQuickSkill();
  }

  private onLevel(): void {
    // A new level can unlock slots of a plan. The learning page refreshes as it does after a
    // change of the bag.
    if (this.tabs.current === Tab.set) this.plans.upGridLock();
    else this.learning.onBagUpHander();
  }
}
