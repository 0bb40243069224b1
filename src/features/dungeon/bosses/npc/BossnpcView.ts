import { ConfigData } from '../../../../core/ConfigData';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { ResUrl } from '../../../../core/ResUrl';
import { BaseView } from '../../../../core/windows/BaseView';
import { BossnpcBinder, UI_BossnpcView } from '../../../../gen/Bossnpc';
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

const Page = { free: 0, both: 1 } as const;
const Price = { card: 0, money: 1 } as const;
const [FREE_ONLY, CARD] = [2, 26];
const [MET, UNMET] = ['#5cac54', '#FF2222'];

/** Sent with it: nothing that matters here, the map, and whether a townsperson opened the window. */
type Opening = readonly [unknown, map: number, fromNpc?: boolean];

/** A map of bosses: who lives there, what it asks for, and the way in. */
export class BossnpcView extends BaseView<UI_BossnpcView> {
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
    this.transId = 0;
    const limit = ConfigData.ins().EnterMapLimit[map];
    const row = BattleBossModel.ins().getBossFightMapCfgByMapId(map);
    // Whoever asked may be about a map that nobody may enter: nothing of the one before stays.
    view.m_con.enabled = view.m_pay.enabled = Boolean(limit && row?.transId[0]);
    if (!limit || !row) {
      for (const text of [view.m_mapname, view.m_condition, view.m_conTxt, view.m_num, view.m_payMoney])
        text.text = '';
      showDescription(view, '');
      showRewards(view.m_list3, []);
      view.m_map.url = '';
      return;
    }
    view.m_c1.selectedIndex = limit.doubleLimit === FREE_ONLY ? Page.free : Page.both;
    view.m_mapname.text = row.name;
    view.m_condition.text = view.m_conTxt.text = row.level;
    view.m_condition.color = BattleBossModel.ins().canEnter(map) ? MET : UNMET;
    view.m_num.text = `${BattleBossModel.ins().bossAllNum.get(map) ?? 0}只`;
    this.transId = row.transId[0] ?? 0;
    showDescription(view, row.text);
    const isCard = limit.limitType2 === CARD;
    view.m_c2.selectedIndex = isCard ? Price.card : Price.money;
    view.m_payMoney.text = isCard ? getConDesc(map) : `${limit.limitValue2}`;
    view.m_costItem.url = ResUrl.getItemIconUrl(moneyIcon(map));
    view.m_map.url = ResUrl.getSceneMosicaUrl(ConfigData.ins().WorldMapInfo[map]?.screenId ?? 0);
    const boss = BattleBossModel.ins()
      .getYSBossInfo()
      .find(({ mapId }) => mapId.includes(map));
    showRewards(view.m_list3, boss?.item ?? []);
    if (BattleBossModel.ins().killBoss) TaskGuideManager.ins().showGuideId(GuideIDEnum.xuanshangNpcMap);
  }

  /** Where a guide points. */
  mapbossBtn(): Component {
    return this.view.m_con;
  }

  private get map(): number {
    return Number((this.data as Opening | null)?.[1] ?? 0);
  }

  private enterFree(): void {
    const { map } = this;
    BattleBossService.ins().announceEntry(map);
    if (!canTransMap(map, true, true) || !canTransMap2(map, true, true)) return;
    if (this.target === GConst.curSceneId) notices.tip('已处于此地图，请勿重复点击');
    else this.enter();
  }

  private enterPaid(): void {
    BattleBossService.ins().announceEntry(this.map);
    if (canTransMap1(this.map, true, true)) this.enter();
  }

  /** Where the transfer leads. */
  private get target(): number {
    const rows = Object.values(ConfigData.ins().PlayerPanelTrans);
    return rows.find(({ transId }) => transId === this.transId)?.mapId ?? 0;
  }

  private enter(): void {
    const { target, transId } = this;
    const { tab, brandedBoss, eliteBoss } = BattleBossModel.ins();
    const travel = () => flyByTransfer(transId);
    const boss = tab === BossTab.branded ? brandedBoss : eliteBoss;
    this.hide();
    // Whoever was led to this townsperson by a hunt goes on with it.
    if (journey.goal === target) journey.continueBy(travel);
    else if (boss && !(this.data as Opening)[2]) huntBoss(boss, target, travel);
    else reqPlayerPanelTrans(transId);
  }
}
