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

/** Where the numbers rise, and how they look. */
const OWN = { x: 200, y: 200, kind: 2 };
const ENEMY = { x: 500, y: 200, kind: 1 };

/** Plays a fight over a mine that the server has decided. */
export class DigMineRobFightView extends Popup<UI_DigMineRobFightView, Duel> {
  private me!: Fighter;
  private enemy!: Fighter;
  /** The fight is over, and its result hasn't been shown. */
  private isDue = false;

  constructor() {
    super(UI_DigMineRobFightView);
    // A click beside it doesn't end the fight.
    this.name = '';
    // Also once it is hidden.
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
    this.isDue = false;
    const { info } = RoleModel.ins();
    view.m_myName.text = info.name;
    view.m_myPower.text = `${duel.power1}`;
    view.m_enemyName.text = duel.name;
    view.m_enemyPower.text = `${duel.power2}`;
    fillBar(view.m_myHpBar, duel.maxhp1);
    fillBar(view.m_enemyHpBar, duel.maxhp2);
    me.begin(info.clothtid, info.swordid);
    enemy.begin(duel.cloth, duel.sword);
    const { atk } = duel;
    me.fight(
      atk.length,
      (i) => {
        const [hp = 0, lost = 0] = atk[i];
        view.m_myHpBar.value = hp;
        this.float(`-${lost}`, OWN);
      },
      () => this.settle(me, duel.hp1),
    );
    enemy.fight(
      atk.length,
      (i) => {
        const [, , hp = 0, text = 0] = atk[i];
        view.m_enemyHpBar.value = hp;
        this.float(`${text}`, ENEMY);
      },
      () => this.settle(enemy, duel.hp2),
    );
  }

  private settle(fighter: Fighter, hp: number): void {
    if (hp > 0) fighter.stand();
    else fighter.fall(() => this.finish());
  }

  private float(text: string, { x, y, kind }: typeof OWN): void {
    const floating = FlyText.getFlyText();
    if (!floating) return;
    floating.moveTo(x, y);
    floating.flytest(text, kind);
    this.view.addChild(floating);
  }

  private finish(): void {
    if (!this.isShowing) return;
    this.hide();
    this.isDue = true;
    this.showResult();
  }

  /** Whoever has passed over the fight sees its result as soon as it is known. */
  private showResult(): void {
    if (!this.isDue || !DigMineModel.ins().robResultData) return;
    this.isDue = false;
    singleton(DigMineRobResultView).open();
  }
}

function fillBar(bar: ProgressBar, hp: number): void {
  bar.max = hp;
  bar.value = hp;
}
