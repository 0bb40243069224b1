import { GameEvent } from '../../../core/events/GameEvent';
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { Panel } from '../../../core/windows/Panel';
import { UI_MoneyTree } from '../../../gen/ServerStart';
import { ClickGuard } from '../../../ui/ClickGuard';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { OpenServerService } from './OpenServerService';
import { ServerStartActModel } from './ServerStartActModel';

const Effect = { plain: 7021, great: 7022 } as const;
const Price = { free: 0, paid: 1, over: 2 } as const;
const model = () => ServerStartActModel.ins();

/** A tree that is shaken for gold. */
export class MoneyTreePanel extends Panel(UI_MoneyTree) {
  private readonly clickGuard = new ClickGuard<true>();

  protected override onConstruct(): void {
    this.m_getMoney.onClick(this, this.shake);
  }

  override onShown(): void {
    this.scope.on(KaiFuEvent.UPDATE_MONEY_TREE_INFO, this.onShaken);
    this.scope.on(GameEvent.THE_DAY_UPDATE, this.draw);
    this.draw();
  }

  private shake(): void {
    if (this.clickGuard.allows(true)) OpenServerService.ins().shakeTree();
  }

  private onShaken(): void {
    this.clickGuard.noteChange(true);
    const last = model().getCfgMoney((model().moneyTimes ?? 0) - 1);
    if (last) UiEffect.at(this.m_model).play(last.exploderate > 1 ? Effect.great : Effect.plain);
    this.draw();
  }

  private draw(): void {
    const { moneyTimes: next, shakeTimes } = model();
    this.m_getMoney.enabled = true;
    if (next === undefined) return;
    const isLeft = next <= shakeTimes && model().getCfgMoney(next) !== undefined;
    const row = isLeft ? model().getCfgMoney(next) : undefined;
    const until = model().getInBetWeenTimes();
    this.m_getMoney.enabled = isLeft;
    this.m_getMoney.title = isLeft ? '摇一摇' : '今日已用完';
    this.m_lessTime.text = `${Math.max(shakeTimes - next + 1, 0)}`;
    this.m_Times.text = `${until}`;
    this.m_c1.selectedIndex = (row?.exploderate ?? 0) > 1 ? 1 : isLeft && until > 0 ? 0 : 2;
    this.m_c2.selectedIndex = !row ? Price.over : row.vocin ? Price.paid : Price.free;
    this.m_MoneyNum.text = `${row?.reward ?? 0}`;
    this.m_cost.text = `${row?.vocin ?? 0}`;
  }
}
