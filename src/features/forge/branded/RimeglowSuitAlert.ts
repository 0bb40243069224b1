import { Popup } from '../../../core/windows/Popup';
import { RimeglowEquipBinder, UI_RimeglowSuit } from '../../../gen/RimeglowEquip';

/** Announces a tier of the branded suit that the player has never had before. */
export class RimeglowSuitAlert extends Popup<UI_RimeglowSuit> {
  private tier = 0;

  constructor() {
    super(UI_RimeglowSuit);
    RimeglowEquipBinder.bindAll();
  }

  upSuitData(tier: number): void {
    this.tier = tier;
    if (this.view && this.isShowing) this.fill();
  }

  protected override fill(): void {
    this.view.m_TxtSkill.text = `激活曜霜战纪${this.tier}级`;
    this.view.m_TxtNum.text = `${this.tier}`;
  }
}
