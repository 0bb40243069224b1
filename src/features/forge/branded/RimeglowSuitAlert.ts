import { Popup } from '../../../core/windows/Popup';
import { RimeglowEquipBinder, UI_RimeglowSuit } from '../../../gen/RimeglowEquip';

/** Congratulates the player when his branded suit has reached a grade for the first time. */
export class RimeglowSuitAlert extends Popup<UI_RimeglowSuit, number> {
  constructor() {
    super(UI_RimeglowSuit);
    RimeglowEquipBinder.bindAll();
  }

  protected override fill(): void {
    this.view.m_TxtSkill.text = `激活曜霜战纪${this.data}级`;
    this.view.m_TxtNum.text = `${this.data}`;
  }
}
