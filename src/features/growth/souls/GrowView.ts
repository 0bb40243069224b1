import { ArtifactEvent } from '../../../core/events/ArtifactEvent';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { ZhanHunEvent } from '../../../core/events/ZhanHunEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView } from '../../../core/windows/BaseView';
import { GrowBinder, UI_ArtifactView, UI_GrowView, UI_SoulView } from '../../../gen/Grow';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { BagEvent } from '../../../model/item/events';
import { Packages } from '../../../toolkit';
import { askedTab, Tabs } from '../../../ui/Tabs';
import { ArtifactModel } from './ArtifactModel';
import { ArtifactPanel } from './ArtifactPanel';
import type { GrowData } from './openData';
import { SoulModel } from './SoulModel';
import { SoulPanel } from './SoulPanel';

const Page = { artifacts: 0, souls: 1 } as const;
/** The activity about war souls, and the page of the first days' window where it is. */
const SOUL_ACTIVITY = 2001;
const ACTIVITY_PAGE = 2;

/** Gives the pages of the window their behaviour. */
export const GrowBinderEx = {
  bindAll(): void {
    Packages.bind(UI_ArtifactView.URL, ArtifactPanel);
    Packages.bind(UI_SoulView.URL, SoulPanel);
  },
};

/** What grows beside the player: artifacts and war souls. */
export class GrowView extends BaseView<UI_GrowView> {
  declare data: GrowData | null;
  private tabs!: Tabs;

  constructor() {
    super(UI_GrowView);
    this.modal = true;
    GrowBinder.bindAll();
    GrowBinderEx.bindAll();
  }

  override InitUI(): void {
    const { m_frame, m_c1, m_artifact, m_soul, m_tab0, m_tab1, m_sureBtn } = this.view;
    this.setCloseButton(m_frame.getChild('closeButton'));
    const hasArtifacts = () => ArtifactModel.ins().isHasRedDot() > 0;
    const hasSouls = () => SoulModel.ins().isHasRedDot() > 0;
    this.tabs = new Tabs(m_c1, [
      { page: m_artifact as ArtifactPanel, button: m_tab0, red: hasArtifacts },
      { page: m_soul as SoulPanel, button: m_tab1, red: hasSouls },
    ]);
    m_c1.listen('change', this, this.showActivity);
    m_sureBtn.onClick(this, () =>
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_OPEN_SERVICE_ACTIVITY, [ACTIVITY_PAGE]),
    );
    this.center(true);
  }

  override onShown(): void {
    const { scope } = this;
    for (const event of [MyselfEvent.MONEY_CHANGE, operationEvents.THE_RED_UPDATE, ZhanHunEvent.DATA_REFRESH])
      scope.on(event, this.showMarks);
    for (const event of [ArtifactEvent.ARTIFACT_DATA_REFRESH, ArtifactEvent.ARTIFACT_LEVEL_UPDATE])
      scope.on(event, this.showMarks);
    scope.on(BagEvent.BAG_DATA_UPDATE, this.showMarks);
    this.showMarks();
    const asked = askedTab(this.data);
    // Townspeople name the window alone.
    this.tabs.open(
      scope,
      this.data,
      asked === Page.artifacts || asked === Page.souls ? asked : this.preferred,
    );
    this.showActivity();
  }

  override onReopened(): void {
    this.tabs.reopen(this.data);
  }

  /** Where there is something to do. */
  private get preferred(): number {
    const isArtifact = SoulModel.ins().isHasRedDot() === 0 && ArtifactModel.ins().isHasRedDot() > 0;
    return isArtifact ? Page.artifacts : Page.souls;
  }

  private showMarks(): void {
    const { m_tab0, m_tab1 } = this.view;
    m_tab0.visible = ArtifactModel.ins().isOpen(1);
    m_tab1.visible = SoulModel.ins().isOpen(1);
    this.tabs.refresh();
  }

  private showActivity(): void {
    const { m_iconGroup, m_c1 } = this.view;
    m_iconGroup.visible =
      m_c1.selectedIndex === Page.souls && ActivityModel.ins().getActivityOpen(SOUL_ACTIVITY);
  }
}
