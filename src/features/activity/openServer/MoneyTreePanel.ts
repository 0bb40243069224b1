import { GameEvent } from '../../../core/events/GameEvent';
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { Panel } from '../../../core/windows/Panel';
import { UI_MoneyTree } from '../../../gen/ServerStart';
import { ClickGuard } from '../../../ui/ClickGuard';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { OpenServerService } from './OpenServerService';
import { ServerStartActModel } from './ServerStartActModel';

/**
 * Ids of the effects that are played when the player has shaken the tree: for the usual gold, and for a multiple of it.
 */
const Effect = { plain: 7021, multiplied: 7022 } as const;
/** The pages that say when the gold is multiplied: in some shakes, now, or not any more today. */
const BonusPage = { later: 0, now: 1, none: 2 } as const;
/** The pages for the price of the next shake. */
const PricePage = { free: 0, paid: 1, over: 2 } as const;
const model = () => ServerStartActModel.ins();

/** The tab of the money tree. The player gets gold when he shakes it. */
export class MoneyTreePanel extends Panel(UI_MoneyTree) {
  /** Ignores a click just after the price has changed, so that a double click doesn't pay for a second shake. */
  private readonly clickGuard = new ClickGuard<'shake'>();

  protected override onConstruct(): void {
    this.m_getMoney.onClick(this, this.shake);
  }

  override onShown(): void {
    this.scope.on(KaiFuEvent.UPDATE_MONEY_TREE_INFO, this.onShaken);
    this.scope.on(GameEvent.THE_DAY_UPDATE, this.fill);
    this.fill();
  }

  private shake(): void {
    if (this.clickGuard.allows('shake')) OpenServerService.ins().shakeTree();
  }

  private onShaken(): void {
    this.clickGuard.noteChange('shake');
    const lastShake = model().getCfgMoney((model().moneyTimes ?? 0) - 1);
    if (lastShake) {
      const isMultiplied = lastShake.exploderate > 1;
      UiEffect.at(this.m_model).play(isMultiplied ? Effect.multiplied : Effect.plain);
    }
    this.fill();
  }

  /** Shows the next shake: its gold, its price, and how many shakes are left. */
  private fill(): void {
    const { moneyTimes: next, shakeTimes } = model();
    this.m_getMoney.enabled = true;
    if (next === undefined) return;
    const row = next <= shakeTimes ? model().getCfgMoney(next) : undefined;
    const hasShakesLeft = row !== undefined;
    const shakesToBonus = model().getInBetWeenTimes();
    this.m_getMoney.enabled = hasShakesLeft;
    this.m_getMoney.title = hasShakesLeft ? '摇一摇' : '今日已用完';
    this.m_lessTime.text = `${Math.max(shakeTimes - next + 1, 0)}`;
    this.m_Times.text = `${shakesToBonus}`;
    this.m_c1.selectedIndex = bonusPageOf(row, shakesToBonus);
    this.m_c2.selectedIndex = pricePageOf(row);
    this.m_MoneyNum.text = `${row?.reward ?? 0}`;
    this.m_cost.text = `${row?.vocin ?? 0}`;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_MoneyTree.URL]: MoneyTreePanel;
  }
}

/** A shake of the table; `undefined` if the player has none left today. */
type Shake = ReturnType<ServerStartActModel['getCfgMoney']>;

function bonusPageOf(shake: Shake, shakesToBonus: number): number {
  if (!shake) return BonusPage.none;
  if (shake.exploderate > 1) return BonusPage.now;
  return shakesToBonus > 0 ? BonusPage.later : BonusPage.none;
}

function pricePageOf(shake: Shake): number {
  if (!shake) return PricePage.over;
  return shake.vocin ? PricePage.paid : PricePage.free;
}
