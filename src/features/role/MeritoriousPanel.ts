import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { JobEnum } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { GConst } from '../../core/GConst';
import { Scope } from '../../core/Scope';
import { TimerManager } from '../../core/TimerManager';
import { UI_RankView } from '../../gen/Role';
import { ItemEvent } from '../../model/item/events';
import { itemOf } from '../../model/item/SItem';
import { type MeritoriousRow, RankLevelManager } from '../../model/role/RankLevelManager';
import type { ItemBigGrid } from '../../ui/cells/ItemBigGrid';
import { canPay, showCost, showNeed } from '../../ui/costs';
import { UiEffect } from '../../ui/exhibits/UiEffect';
import { showPictureOrText } from '../../ui/showPictureOrText';

const REFRESH_MS = 100;
const Page = { none: 0, some: 1, top: 2 } as const;

const ATTACKS: Record<number, string> = {
  [JobEnum.Warrior]: '物理攻击',
  [JobEnum.Master]: '魔法攻击',
  [JobEnum.Taoist]: '道术攻击',
};

const attackOf = (row: MeritoriousRow): string => {
  if (GConst.MYJOB === JobEnum.Master) return `${row.minMagicAttack}-${row.maxMagicAttack}`;
  return GConst.MYJOB === JobEnum.Taoist
    ? `${row.minTao}-${row.maxTao}`
    : `${row.minAttack}-${row.maxAttack}`;
};

/** The official rank: what it gives, what the next one gives, and what that takes. */
export class MeritoriousPanel extends UI_RankView {
  private readonly scope = new Scope(this);
  private figure!: UiEffect;
  private next: MeritoriousRow | undefined;

  protected override onConstruct(): void {
    this.figure = new UiEffect(this.m_model);
    this.m_btnUpgrade.onClick(this, this.upgrade);
    (this.m_icon2 as ItemBigGrid).setData(itemOf(ItemConst.JIN_BI));
  }

  show(): void {
    this.scope.on(MyselfEvent.RANK_LEVEL, this.update);
    const refresh = () => TimerManager.once(REFRESH_MS, this, this.showCost);
    this.scope.on(MyselfEvent.MONEY_CHANGE, refresh);
    this.scope.on(ItemEvent.GET_ITEM_CHANGE, ([{ configId }]) => {
      if (configId === this.next?.itemCost[0]) refresh();
    });
    this.m_c2.selectedIndex = GConst.MYJOB - 1;
    this.m_attrName4.text = ATTACKS[GConst.MYJOB] ?? '';
    this.update();
    this.m_t1.play();
  }

  hide(): void {
    this.scope.release();
    TimerManager.clearAll(this);
    this.figure.clear();
  }

  private update(): void {
    const { Meritorious: rows } = ConfigData.ins();
    const manager = RankLevelManager.ins();
    const { level, isTop } = manager;
    const current = rows[level];
    this.next = rows[Math.min(level + 1, manager.MAX_LEVEL)];
    this.m_c1.selectedIndex = isTop ? Page.top : level === 0 ? Page.none : Page.some;
    this.m_txtRank.text = current?.showName ?? '';
    this.m_txtLevel.text = `${level}级`;
    this.m_curRank.text = current?.name ?? '';
    this.m_nextRank.text = this.next?.name ?? '';
    const texts = (row: MeritoriousRow | undefined) =>
      row
        ? [
            row.hp,
            attackOf(row),
            `${row.minDefence}-${row.maxDefence}`,
            `${row.minMagicDefence}-${row.maxMagicDefence}`,
          ]
        : ['0', '0', '0', '0'];
    const fields = [
      [this.m_curLife, this.m_curAttack, this.m_curPhyDef, this.m_curMagDef],
      [this.m_nextLife, this.m_nextAttackl, this.m_nexPhyDef, this.m_nexMagDef],
    ];
    for (const [i, row] of [current, this.next].entries())
      for (const [k, text] of texts(row).entries()) fields[i][k].text = `${text}`;
    if (!isTop) this.showCost();
    showPictureOrText(this.m_rankName, `ui://Role/text_${manager.upIcon()}`, current?.showName ?? '');
    if (current?.showId) this.figure.loop(current.showId);
  }

  private showCost(): void {
    const { next } = this;
    if (!next) return;
    showCost({ m_item: this.m_icon1, m_numTxt: this.m_tcost0 }, next.itemCost);
    showNeed(this.m_tcost1, [ItemConst.JIN_BI, next.consume], { needOnly: true });
    const canUpgrade = RankLevelManager.ins().canUpgrade();
    this.m_btnUpgrade.m_isred.selectedIndex = canUpgrade ? 1 : 0;
    this.m_btnUpgrade.grayed = !canUpgrade;
  }

  private upgrade(): void {
    const { next } = this;
    if (next && canPay([[ItemConst.JIN_BI, next.consume], next.itemCost])) RankLevelManager.ins().upgrade();
  }
}
