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

/** Indices of the tabs. */
const Page = { artifacts: 0, souls: 1 } as const;
/** Id of the activity for war souls. */
const SOUL_ACTIVITY = 2001;
/** Page of the war souls in the window for activities of the first days. */
const ACTIVITY_PAGE = 2;

/** Binds our own classes to the pages for artifacts and war souls. */
export const GrowBinderEx = {
  bindAll(): void {
    Packages.bind(UI_ArtifactView.URL, ArtifactPanel);
    Packages.bind(UI_SoulView.URL, SoulPanel);
  },
};

/** The window with the pages for artifacts and war souls. */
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
      { page: m_artifact, button: m_tab0, red: hasArtifacts },
      { page: m_soul, button: m_tab1, red: hasSouls },
    ]);
    m_c1.listen('change', this, this.showActivity);
    m_sureBtn.onClick(this, () =>
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_OPEN_SERVICE_ACTIVITY, [ACTIVITY_PAGE]),
    );
    this.center(true);
  }

  override onShown(): void {
    const { scope } = this;
    for (const event of [
      MyselfEvent.MONEY_CHANGE,
      operationEvents.THE_RED_UPDATE,
      ZhanHunEvent.DATA_REFRESH,
      ArtifactEvent.ARTIFACT_DATA_REFRESH,
      ArtifactEvent.ARTIFACT_LEVEL_UPDATE,
    ])
      scope.on(event, this.showMarks);
    scope.on(BagEvent.BAG_DATA_UPDATE, this.showMarks);
    this.showMarks();
    this.tabs.open(scope, this.data, this.tabToOpen);
    this.showActivity();
  }

  override onReopened(): void {
    this.tabs.reopen(this.data);
  }

  /** The tab that `data` names. NPCs open the window without data: then it is a tab with a red dot. */
  private get tabToOpen(): number {
    const asked = askedTab(this.data);
    if (asked === Page.artifacts || asked === Page.souls) return asked;
    const onlyArtifacts = SoulModel.ins().isHasRedDot() === 0 && ArtifactModel.ins().isHasRedDot() > 0;
    return onlyArtifacts ? Page.artifacts : Page.souls;
  }

  /** Updates which tabs are visible, and their red dots. */
  private showMarks(): void {
    const { m_tab0, m_tab1 } = this.view;
    m_tab0.visible = ArtifactModel.ins().isOpen(1);
    m_tab1.visible = SoulModel.ins().isOpen(1);
    this.tabs.refresh();
  }

  /** Shows the button for the activity on the page of the souls, as long as the activity is open. */
  private showActivity(): void {
    const { m_iconGroup, m_c1 } = this.view;
    const showsSouls = m_c1.selectedIndex === Page.souls;
    m_iconGroup.visible = showsSouls && ActivityModel.ins().getActivityOpen(SOUL_ACTIVITY);
  }
}
