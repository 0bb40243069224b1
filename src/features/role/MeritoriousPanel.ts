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
import type { TextField } from '../../toolkit';
import { canPay, showCost, showNeed } from '../../ui/costs';
import { UiEffect } from '../../ui/exhibits/UiEffect';
import { showPictureOrText } from '../../ui/showPictureOrText';

/** Delay before the price is updated, so that several changes of the bag at once cause one update. */
const REFRESH_MS = 100;
/** Pages of the panel: without a rank, with a rank, and with the highest one. */
const Page = { none: 0, some: 1, highest: 2 } as const;

/** Name of the attack, by job. */
const ATTACKS: Record<number, string> = {
  [JobEnum.Warrior]: '物理攻击',
  [JobEnum.Master]: '魔法攻击',
  [JobEnum.Taoist]: '道术攻击',
};

/** The attack that a rank gives to the player's job. */
function attackText(row: MeritoriousRow): string {
  if (GConst.MYJOB === JobEnum.Master) return `${row.minMagicAttack}-${row.maxMagicAttack}`;
  if (GConst.MYJOB === JobEnum.Taoist) return `${row.minTao}-${row.maxTao}`;
  return `${row.minAttack}-${row.maxAttack}`;
}

/** The tab of the role window with the player's official rank. It compares the rank with the next one. */
export class MeritoriousPanel extends UI_RankView {
  private readonly scope = new Scope(this);
  private figure!: UiEffect;
  /** The row of the next rank. At the highest rank it is the present one. */
  private next: MeritoriousRow | undefined;

  protected override onConstruct(): void {
    this.figure = new UiEffect(this.m_model);
    this.m_btnUpgrade.onClick(this, this.upgrade);
    this.m_icon2.setData(itemOf(ItemConst.JIN_BI));
  }

  show(): void {
    this.scope.on(MyselfEvent.RANK_LEVEL, this.update);
    this.scope.on(MyselfEvent.MONEY_CHANGE, () => this.showCostSoon());
    this.scope.on(ItemEvent.GET_ITEM_CHANGE, ([{ configId }]) => {
      if (configId === this.next?.itemCost[0]) this.showCostSoon();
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
    const rows = ConfigData.ins().Meritorious;
    const manager = RankLevelManager.ins();
    const { level, isTop } = manager;
    const current = rows[level];
    this.next = rows[Math.min(level + 1, manager.MAX_LEVEL)];
    const page = level === 0 ? Page.none : Page.some;
    this.m_c1.selectedIndex = isTop ? Page.highest : page;
    this.m_txtRank.text = current?.showName ?? '';
    this.m_txtLevel.text = `${level}级`;
    this.m_curRank.text = current?.name ?? '';
    this.m_nextRank.text = this.next?.name ?? '';
    // Row 0 of the table describes players without a rank. It may have no attributes.
    const gained = level > 0 ? current : undefined;
    showAttributes([this.m_curLife, this.m_curAttack, this.m_curPhyDef, this.m_curMagDef], gained);
    showAttributes([this.m_nextLife, this.m_nextAttackl, this.m_nexPhyDef, this.m_nexMagDef], this.next);
    if (!isTop) this.showCost();
    showPictureOrText(this.m_rankName, `ui://Role/text_${manager.upIcon()}`, current?.showName ?? '');
    if (current?.showId) this.figure.loop(current.showId);
  }

  private showCostSoon(): void {
    TimerManager.once(REFRESH_MS, this, this.showCost);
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

  /** Asks for the next rank if the player can pay. Otherwise `canPay` shows him where to get what is missing. */
  private upgrade(): void {
    const { next } = this;
    if (next && canPay([[ItemConst.JIN_BI, next.consume], next.itemCost])) RankLevelManager.ins().upgrade();
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_RankView.URL]: MeritoriousPanel;
  }
}

/** Writes the health, attack and defences of a rank. Without a rank, all values are 0. */
function showAttributes(fields: readonly TextField[], row: MeritoriousRow | undefined): void {
  const texts = row
    ? [
        `${row.hp}`,
        attackText(row),
        `${row.minDefence}-${row.maxDefence}`,
        `${row.minMagicDefence}-${row.maxMagicDefence}`,
      ]
    : ['0', '0', '0', '0'];
  for (const [i, field] of fields.entries()) field.text = texts[i];
}
