import { singleton } from '../../../core/BaseClass';
import { Direction } from '../../../core/kinds';
import { Observer } from '../../../core/Observer';
import { Popup } from '../../../core/windows/Popup';
import { FlyText } from '../../../figures/texts/FlyText';
import { UI_DigMineRobFightView } from '../../../gen/digMine';
import { RoleModel } from '../../../model/role/RoleModel';
import type { ProgressBar } from '../../../toolkit';
import { DigMineEvent } from './DigMineEvent';
import { DigMineModel } from './DigMineModel';
import { DigMineRobResultView } from './DigMineRobResultView';
import { Fighter } from './Fighter';
import type { Duel } from './records';

/** Where the damage numbers of each side appear, and their style. */
const OWN_NUMBERS = { x: 200, y: 200, style: 2 };
const ENEMY_NUMBERS = { x: 500, y: 200, style: 1 };

/** The window that plays a fight over a mine. The server has decided it already. The result follows in another window. */
export class DigMineRobFightView extends Popup<UI_DigMineRobFightView, Duel> {
  private me!: Fighter;
  private enemy!: Fighter;
  /** Whether the fight is over, but its result hasn't been shown yet. */
  private isResultDue = false;

  constructor() {
    super(UI_DigMineRobFightView);
    // Without a name, a click beside the window doesn't close it.
    this.name = '';
    // The result may arrive when the window is closed already. So this listener stays.
    Observer.ins().register(DigMineEvent.ROB_RESULT, DigMineRobFightView, () => this.showResult());
  }

  override InitUI(): void {
    const { view } = this;
    this.me = new Fighter(view.m_player, Direction.right);
    this.enemy = new Fighter(view.m_enemy, Direction.left);
    view.m_passBtn.onClick(this, this.finish);
  }

  override onHide(): void {
    this.me.end();
    this.enemy.end();
    this.notify(DigMineEvent.CloseDigMineRobFightAlert);
  }

  protected override fill(): void {
    const { view, data: duel, me, enemy } = this;
    const { info } = RoleModel.ins();
    this.isResultDue = false;
    view.m_myName.text = info.name;
    view.m_myPower.text = `${duel.power1}`;
    view.m_enemyName.text = duel.name;
    view.m_enemyPower.text = `${duel.power2}`;
    fillBar(view.m_myHpBar, duel.maxhp1);
    fillBar(view.m_enemyHpBar, duel.maxhp2);
    me.begin(info.clothtid, info.swordid);
    enemy.begin(duel.cloth, duel.sword);
    this.playRounds(duel);
  }

  private playRounds({ atk: rounds, hp1, hp2 }: Duel): void {
    const { view, me, enemy } = this;
    const showOwnDamage = (round: number) => {
      const [health = 0, damage = 0] = rounds[round];
      view.m_myHpBar.value = health;
      this.showNumber(`-${damage}`, OWN_NUMBERS);
    };
    const showEnemyDamage = (round: number) => {
      const [, , health = 0, number = 0] = rounds[round];
      view.m_enemyHpBar.value = health;
      this.showNumber(`${number}`, ENEMY_NUMBERS);
    };
    me.fight(rounds.length, showOwnDamage, () => this.endFight(me, hp1));
    enemy.fight(rounds.length, showEnemyDamage, () => this.endFight(enemy, hp2));
  }

  /** The last round is over: the loser dies, and then the window closes. */
  private endFight(fighter: Fighter, health: number): void {
    if (health > 0) fighter.stand();
    else fighter.die(() => this.finish());
  }

  private showNumber(text: string, { x, y, style }: typeof OWN_NUMBERS): void {
    const number = FlyText.getFlyText();
    if (!number) return;
    number.moveTo(x, y);
    number.flytest(text, style);
    this.view.addChild(number);
  }

  /** The fight is over, or the player has skipped it. */
  private finish(): void {
    if (!this.isShowing) return;
    this.hide();
    this.isResultDue = true;
    this.showResult();
  }

  /** Shows the result if the fight is over and the server has sent it. Called when one of both happens. */
  private showResult(): void {
    if (!this.isResultDue || !DigMineModel.ins().robResultData) return;
    this.isResultDue = false;
    singleton(DigMineRobResultView).open();
  }
}

function fillBar(bar: ProgressBar, health: number): void {
  bar.max = health;
  bar.value = health;
}
