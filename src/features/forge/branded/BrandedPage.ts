import { ColorConst } from '../../../core/ColorConst';
import { ResUrl } from '../../../core/ResUrl';
import { Lang } from '../../../core/texts/Lang';
import type { UI_OtherRimeglowEquip, UI_RimeglowEquip, UI_YaoShuangHead } from '../../../gen/RimeglowEquip';
import { suitNames } from '../../../model/equipment/brandedTexts';
import { Suit, type Worn } from '../../../model/equipment/Suit';
import { YaoShuangEquipModel } from '../../../model/equipment/YaoShuangEquipModel';
import { BagModel } from '../../../model/item/BagModel';
import type { PictureLoader, TextField } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { StepArrows } from '../../../ui/StepArrows';
import { showTier } from '../suits/showTier';

const { startIdx, start4Idx } = YaoShuangEquipModel;
const WORDS = { title: 'rimeglowEquipTips1', names: suitNames };
/** Width of a boss in the list, with the gap beside it, in pixels. */
const STEP = 129;
/** Picture around the six slots for pieces of the suit. */
const SUIT_FRAME = 'ui://Common1/item_rimebg';
/** Picture around the four other slots. */
const FOUR_FRAME = 'ui://Common1/item_007';
const LOCK = 'ui://Common1/img_013';
/** The suit of armour that is drawn between the slots. */
const ARMOUR = { id: 704, x: 14, y: -136 };

/**
 * Shows a player's branded pieces (equipment that breaks the shields of certain bosses), and what their suit does now
 * and at the next grade.
 */
export class BrandedPage {
  readonly cells: readonly ItemBigGrid[];
  /** The grade of the suit; 0 while a piece is missing. */
  tier = 0;
  private readonly armour: UiEffect;
  private readonly arrows: StepArrows;

  constructor(
    private readonly view: UI_RimeglowEquip | UI_OtherRimeglowEquip,
    onCell: (cell: ItemBigGrid) => void,
  ) {
    this.armour = new UiEffect(view.m_eff);
    const panel = view.m_Equip;
    this.cells = [
      panel.m_item1,
      panel.m_item2,
      panel.m_item3,
      panel.m_item4,
      panel.m_item5,
      panel.m_item6,
      panel.m_item7,
      panel.m_item8,
      panel.m_item9,
      panel.m_item10,
    ];
    for (const [i, cell] of this.cells.entries()) {
      cell.invenSolt = startIdx + i;
      cell.isShowClickTips = false;
      cell.setBg(cell.invenSolt < start4Idx ? SUIT_FRAME : FOUR_FRAME);
      cell.onClick(view, () => onCell(cell));
    }
    view.m_listHead.itemRenderer = (i, head) => this.renderListItem(i, head);
    this.arrows = new StepArrows(view.m_leftbtn, view.m_rightbtn, STEP);
  }

  /** `worn` returns the piece in a slot. `isLocked` tells whether the player can't use a slot yet. */
  show(worn: Worn, isLocked: (slot: number) => boolean = () => false): void {
    for (const cell of this.cells) {
      const slot = cell.invenSolt;
      cell.setData(worn(slot), slot, BagModel.ID_EQUIP);
      cell.m_yaoshuangSuo.url = isLocked(slot) ? LOCK : '';
    }
    const { id, ...place } = ARMOUR;
    this.armour.loop(id, place);
    this.showSuit(new Suit(worn, startIdx));
  }

  /** Shows the present grade of the suit and the next one. Without a complete suit, these are grades 1 and 2. */
  private showSuit(suit: Suit): void {
    const { view } = this;
    const model = YaoShuangEquipModel.ins();
    this.tier = suit.tier;
    const shown = Math.max(suit.tier, 1);
    showTier(view, 1, suit, shown, WORDS);
    this.showPower(view.m_imgSkill1, view.m_TxtSkillDes1, shown);
    const hasNext = model.getTaoByLv(shown + 1) !== undefined;
    view.m_c1.selectedIndex = hasNext ? 0 : 1;
    if (hasNext) {
      showTier(view, 2, suit, shown + 1, WORDS);
      this.showPower(view.m_imgSkill2, view.m_TxtSkillDes2, shown + 1);
    }
    this.showBosses();
  }

  /** Shows which bosses' shields a grade of the suit breaks. */
  private showPower(picture: PictureLoader, text: TextField, tier: number): void {
    const row = YaoShuangEquipModel.ins().getTaoByLv(tier);
    if (!row) return;
    const key = this.tier >= tier ? 'yaoshuang_2' : 'yaoshuang_1';
    picture.url = ResUrl.getUiImageUrl(row.skill, 'skill');
    text.text = Lang.get(key, row.boss);
  }

  /** Lists the bosses with shields, and scrolls to the strongest ones that the suit can fight. */
  private showBosses(): void {
    const { m_listHead } = this.view;
    const model = YaoShuangEquipModel.ins();
    const bosses = model.getBossList();
    m_listHead.numItems = bosses.length;
    this.arrows.follow(m_listHead);
    if (bosses.length === 0) return;
    const selected = Math.max(model.monJie.indexOf(model.getBossZhuanMinLV(this.tier)), 0);
    if (m_listHead.selectedIndex === selected) return;
    m_listHead.selectedIndex = selected;
    m_listHead.scrollTo(selected, { animated: true, asFirst: true });
  }

  /** Shows a boss. The text is green if the suit breaks his shield. */
  private renderListItem(index: number, head: UI_YaoShuangHead): void {
    const model = YaoShuangEquipModel.ins();
    const reincarnation = model.monJie[index];
    const isBroken = model.getBossZhuanMinLV(this.tier) >= reincarnation;
    const color = isBroken ? ColorConst.UI_GREEN : ColorConst.UI_RED;
    head.m_img.url = ResUrl.getImageUrl(model.getBossList()[index]);
    head.m_TxtName.text = `${reincarnation}转曜霜领主`;
    head.m_TxtName.color = color;
    head.m_TxtShield.color = color;
  }
}
