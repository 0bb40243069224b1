import { Lang } from '../../../core/texts/Lang';
import { ZelLang } from '../../../core/texts/ZelLang';
import { Panel } from '../../../core/windows/Panel';
import {
  UI_SiegeWarfareEntryPanel,
  UI_SiegeWarfareMainView,
  UI_SiegeWarfareRedPocketPanel,
} from '../../../gen/PkDaily';
import { SiegeEvent, SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { escapeMarkup } from '../../../toolkit';
import { makePart } from '../../../ui/copies/makePart';
import { playerLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { lazyPage } from '../../../ui/lazyPage';
import { Tabs } from '../../../ui/Tabs';
import { GuildServer } from '../../social/guild/GuildServer';
import { GuildWarDetailView } from './GuildWarDetailView';
import { SiegeService } from './SiegeService';

const Color = {
  guild: '#f0c674',
  noGuild: '#00cc00',
  member: '#ffffff',
  noMember: '#ff0000',
} as const;

/**
 * The tab with which the page of the siege should open, counted from 1; 0 for none. It is the second number of the
 * window's opening data.
 */
export const askedPart = (data: unknown): number => (Array.isArray(data) ? Number(data[1] ?? 0) : 0);

/**
 * The page of the siege. One of its tabs leads into the siege. The other one has the red bags: gifts of money after the
 * siege.
 */
export class SiegeWarfareMainView extends Panel(UI_SiegeWarfareMainView) {
  private tabs!: Tabs;

  protected override onConstruct(): void {
    super.onConstruct();
    this.tabs = new Tabs(this.m_view, [
      { page: lazyPage(this.m_viewSiege, () => makePart(UI_SiegeWarfareEntryPanel, SiegeWarfareEntryPanel)) },
      {
        page: lazyPage(this.m_viewRedPocket, () =>
          makePart(UI_SiegeWarfareRedPocketPanel, SiegeWarfareRedPocketPanel),
        ),
        button: this.m_btnTab1,
        red: () => SiegeWarModel.ins().siegewarRedBagData > 0,
      },
    ]);
  }

  override onShown(data?: unknown): void {
    this.scope.on(SiegeEvent.SIEGEWAR_RED_BAG_UPDATE, () => this.tabs.refresh());
    SiegeService.ins().askForRedBags();
    this.tabs.open(this.scope, [askedPart(data)]);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_SiegeWarfareRedPocketPanel.URL]: SiegeWarfareRedPocketPanel;
    [UI_SiegeWarfareEntryPanel.URL]: SiegeWarfareEntryPanel;
    [UI_SiegeWarfareMainView.URL]: SiegeWarfareMainView;
  }
}

/** The tab with the guild that holds the city and its first three members, and the button that leads into the siege. */
class SiegeWarfareEntryPanel extends Panel(UI_SiegeWarfareEntryPanel) {
  private readonly model = SiegeWarModel.ins();

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_btnGet.onClick(this, () => SiegeService.ins().requestEnterGuildWarMap());
    this.m_detailBtn.onClick(this, () => GuildWarDetailView.ins().open());
  }

  override onShown(): void {
    this.scope.on(SiegeEvent.GET_SEIGE_WARFARE_INFO, this.fill);
    GuildServer.ins().reqSwarDetail();
    this.fill();
  }

  /** The parts of the layout for each of the three members. */
  private get places() {
    return [
      { top: this.m_imgTop0, holder: this.m_guildMember0, name: this.m_txtName0 },
      { top: this.m_imgTop1, holder: this.m_guildMember1, name: this.m_txtName1 },
      { top: this.m_imgTop2, holder: this.m_guildMember2, name: this.m_txtName2 },
    ];
  }

  private fill(): void {
    const { model } = this;
    const guild = model.getEnterGuildName();
    this.m_txtGuildName.text = guild || ZelLang.getLang('swar_wait');
    this.m_txtGuildName.color = guild ? Color.guild : Color.noGuild;
    for (const [i, { top, holder, name }] of this.places.entries()) {
      const member = model.isRunning() ? undefined : model.siegeWarfareData?.arr[i];
      top.visible = !member;
      name.text = member?.name ?? ZelLang.getLang('swar_null');
      name.color = member ? Color.member : Color.noMember;
      const figure = UiFigure.at(holder);
      if (member) figure.show({ ...playerLook({ ...member, clothtid: member.clothid }), hat: 0 });
      else figure.clear();
    }
  }
}

/** The tab of the red bags: what the players found in them, and the button that opens one. */
class SiegeWarfareRedPocketPanel extends Panel(UI_SiegeWarfareRedPocketPanel) {
  protected override onConstruct(): void {
    super.onConstruct();
    this.m_btnGet.onClick(this, () => SiegeService.ins().sendActivityGrabRed());
  }

  override onShown(): void {
    this.scope.on(SiegeEvent.GET_GRAB_RED_RECORD, this.fill);
    this.scope.on(SiegeEvent.GET_GRAB_RED_UPDATE, (money, _bagsLeft) => this.showTotal(money));
    this.m_txtTip1.text = Lang.get('grabred_intro');
    this.showTotal(0);
    SiegeService.ins().sendActivityGrabRedUI();
    this.fill();
  }

  private showTotal(money: number): void {
    this.m_txtTip2.text = ZelLang.getLang('grabred_tip', money);
  }

  private fill(): void {
    const records = SiegeWarModel.ins().arrGrabRed;
    this.m_c1.selectedIndex = records.length > 0 ? 0 : 1;
    this.m_listItem.itemRenderer = (i, cell) => {
      const { name, money, type } = records[i];
      const kind = ZelLang.getLang(`grabred_tip${type}`);
      const text = ZelLang.getLang('grabred_tip4', escapeMarkup(name), money, kind);
      cell.m_title.text = text;
    };
    this.m_listItem.numItems = records.length;
  }
}
