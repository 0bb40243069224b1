import { ConfigData } from '../../../../core/ConfigData';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { ResUrl } from '../../../../core/ResUrl';
import { BaseView } from '../../../../core/windows/BaseView';
import { BossnpcBinder, UI_BossnpcView } from '../../../../gen/Bossnpc';
import type { BossFightMapRow, EnterMapLimitRow } from '../../../../model/boss/records';
import {
  canTransMap,
  canTransMap1,
  canTransMap2,
  getConDesc,
  moneyIcon,
} from '../../../../model/map/entryRules';
import { journey } from '../../../../model/map/journey';
import type { Component } from '../../../../toolkit';
import { showRewards } from '../../../../ui/rewards';
import { flyByTransfer, reqPlayerPanelTrans } from '../../../../world/travel';
import { GuideIDEnum } from '../../../task/guide/guideTables';
import { TaskGuideManager } from '../../../task/guide/TaskGuideManager';
import { BattleBossModel, BossTab } from '../BattleBossModel';
import { BattleBossService } from '../BattleBossService';
import { huntBoss } from '../huntBoss';
import { showDescription } from './showDescription';

/** Pages of the layout: the player can enter the map only for free, or also for a price. */
const EntryPage = { free: 0, both: 1 } as const;
/** Pages of the layout: the price is a privilege card, or money. */
const PricePage = { card: 0, money: 1 } as const;
/** Value of `doubleLimit` for a map that can't be entered for a price. */
const FREE_ONLY = 2;
/** Value of `limitType2` if the price is a privilege card. */
const CARD = 26;
/** Colour of a condition that the player meets. */
const MET = '#5cac54';
/** Colour of a condition that the player doesn't meet. */
const UNMET = '#FF2222';

/** The opening data: something that isn't used here, the map's id, and whether an NPC has opened the window. */
type Opening = readonly [unused: unknown, map: number, isFromNpc?: boolean];

/** Describes a map of bosses, with its conditions and possible drops. The player can enter the map. */
export class BossnpcView extends BaseView<UI_BossnpcView> {
  /** Id of the transfer that takes the player to the map; 0 for none. */
  private transId = 0;

  constructor() {
    super(UI_BossnpcView);
    BossnpcBinder.bindAll();
    this.modal = true;
  }

  override InitUI(): void {
    const { view } = this;
    this.center(true);
    view.m_con.onClick(this, this.enterFree);
    view.m_pay.onClick(this, this.enterPaid);
  }

  override onShown(): void {
    const { map, view } = this;
    const limit = ConfigData.ins().EnterMapLimit[map];
    const row = BattleBossModel.ins().getBossFightMapCfgByMapId(map);
    this.transId = row && limit ? (row.transId[0] ?? 0) : 0;
    view.m_con.enabled = this.transId > 0;
    view.m_pay.enabled = this.transId > 0;
    if (!limit || !row) this.showNothing();
    else this.showMap(row, limit);
  }

  /** The button at which a guide points. */
  mapbossBtn(): Component {
    return this.view.m_con;
  }

  private get map(): number {
    return Number((this.data as Opening | null)?.[1] ?? 0);
  }

  /** The tables don't describe the map: clears what the window has shown before. */
  private showNothing(): void {
    const { view } = this;
    for (const text of [view.m_mapname, view.m_condition, view.m_conTxt, view.m_num, view.m_payMoney])
      text.text = '';
    showDescription(view, '');
    showRewards(view.m_list3, []);
    view.m_map.url = '';
  }

  private showMap({ name, level, text }: BossFightMapRow, limit: EnterMapLimitRow): void {
    const { map, view } = this;
    const model = BattleBossModel.ins();
    view.m_c1.selectedIndex = limit.doubleLimit === FREE_ONLY ? EntryPage.free : EntryPage.both;
    view.m_mapname.text = name;
    view.m_condition.text = level;
    view.m_conTxt.text = level;
    view.m_condition.color = model.canEnter(map) ? MET : UNMET;
    view.m_num.text = `${model.bossAllNum.get(map) ?? 0}只`;
    showDescription(view, text);
    this.showPrice(limit);
    view.m_map.url = ResUrl.getSceneMosicaUrl(ConfigData.ins().WorldMapInfo[map]?.screenId ?? 0);
    const boss = model.getYSBossInfo().find(({ mapId }) => mapId.includes(map));
    showRewards(view.m_list3, boss?.item ?? []);
    if (model.killBoss) TaskGuideManager.ins().showGuideId(GuideIDEnum.xuanshangNpcMap);
  }

  private showPrice({ limitType2, limitValue2 }: EnterMapLimitRow): void {
    const { map, view } = this;
    const isCard = limitType2 === CARD;
    view.m_c2.selectedIndex = isCard ? PricePage.card : PricePage.money;
    view.m_payMoney.text = isCard ? getConDesc(map) : `${limitValue2}`;
    view.m_costItem.url = ResUrl.getItemIconUrl(moneyIcon(map));
  }

  /** Enters the map if the player meets its conditions. Otherwise he learns what he needs. */
  private enterFree(): void {
    const { map } = this;
    BattleBossService.ins().announceEntry(map);
    if (!canTransMap(map, true, true) || !canTransMap2(map, true, true)) return;
    if (this.target === GConst.curSceneId) notices.tip('已处于此地图，请勿重复点击');
    else this.enter();
  }

  /** Enters the map for its price. */
  private enterPaid(): void {
    BattleBossService.ins().announceEntry(this.map);
    if (canTransMap1(this.map, true, true)) this.enter();
  }

  /** The map to which the transfer leads. */
  private get target(): number {
    const rows = Object.values(ConfigData.ins().PlayerPanelTrans);
    return rows.find(({ transId }) => transId === this.transId)?.mapId ?? 0;
  }

  private enter(): void {
    const { target, transId } = this;
    const { tab, brandedBoss, eliteBoss } = BattleBossModel.ins();
    const travel = () => flyByTransfer(transId);
    const boss = tab === BossTab.branded ? brandedBoss : eliteBoss;
    const isFromNpc = (this.data as Opening)[2];
    this.hide();
    // If the player came to the NPC on his way to a boss, he attacks that boss when he arrives on the map.
    if (journey.goal === target) journey.continueBy(travel);
    else if (boss && !isFromNpc) huntBoss(boss, target, travel);
    else reqPlayerPanelTrans(transId);
  }
}
