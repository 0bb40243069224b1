import { GameEvent } from '../../../core/events/GameEvent';
import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { Popup } from '../../../core/windows/Popup';
import { BagBinder, UI_EquipSoulTips } from '../../../gen/Bag';
import { RongHunModel, sizeOf } from '../../../model/equipment/RongHunModel';
import { EquipTexts } from '../../../model/item/EquipTexts';
import { SoulRankService } from '../../../model/role/SoulRankService';

const QUESTION = '融魂后，这套装备将会消失，同类装备也不能再穿戴，确定融魂吗？';
/** Colour of attributes that the player has, and of a condition that he fulfils. */
const MET = '#00ff00';
/** Colour of attributes that the player doesn't have yet. */
const UNMET = '#999999';
/** Colour of the number of pieces while it is too small. */
const SHORT = '#ff0000';
/**
 * Distances in pixels: above the heading of the special attributes, from that heading to the attributes, and below
 * them, where the button is.
 */
const GAP = { heading: 5, special: 31, button: 100 };

/** The pop-up in which the player fuses a page of worn equipment into a soul. It shows the soul's attributes. */
export class EquipSoulAlert extends Popup<UI_EquipSoulTips, number> {
  constructor() {
    super(UI_EquipSoulTips);
    BagBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_sureBtn.onClick(this, this.onSureHander);
  }

  override onShown(): void {
    this.scope.on(GameEvent.UP_SOUL_EQUIP, this.upSoultHander);
  }

  override onHide(): void {
    this.notify(GameEvent.EQUIP_SOULT_CLOSE);
  }

  protected override fill(): void {
    const { view, data: soul } = this;
    const model = RongHunModel.ins();
    const page = model.getEquipPageByTabIdx(soul);
    view.m_titleTxt.text = `装备融魂(${page?.tabName ?? ''})`;
    if (!page) return;
    const isDone = model.isRongByIdx(soul);
    const need = sizeOf(page);
    const count = isDone ? need : model.hasFullNumByIdx(page.index);
    const color = count >= need ? MET : SHORT;
    view.m_c1.selectedIndex = !isDone && count >= need ? 1 : 0;
    view.m_tiaojianTxt.text = `穿戴全套${page.advanceE}阶装备<font color='${color}'>（${count}/${need}）</font>`;
    view.m_msgTxt.text = Lang.get('equipSoul_tips', page.advanceE);
    this.showAttributes(isDone ? MET : UNMET);
  }

  /** Writes the attributes of the soul, and moves the parts below them. */
  private showAttributes(color: string): void {
    const { m_attTxt, m_teshuTxt, m_tsTxt } = this.view;
    const row = RongHunModel.ins().getSoul(this.data);
    if (!row) return;
    const special = Object.fromEntries(
      row.special.map(([column, value]) => [column, Math.trunc(Number(value))]),
    );
    m_attTxt.text = EquipTexts.ins().getHasAttStr(row, color, color);
    m_tsTxt.text = EquipTexts.ins().getHasAttStr(special, color, color, true, '', true);
    m_teshuTxt.y = m_attTxt.y + m_attTxt.height + GAP.heading;
    m_tsTxt.y = m_teshuTxt.y + GAP.special;
    this.height = m_tsTxt.y + m_tsTxt.height + GAP.button;
  }

  /** Handles the server's answer. 0 means success; a negative number means that any page may have changed. */
  private upSoultHander(result: number): void {
    if (result === 0) this.hide();
    else if (result < 0) this.fill();
  }

  private onSureHander(): void {
    const soul = this.data;
    notices.confirm(QUESTION, this, () => SoulRankService.ins().activatePage(soul));
  }
}
