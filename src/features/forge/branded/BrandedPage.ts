import { ColorConst } from '../../../core/ColorConst';
import { ResUrl } from '../../../core/ResUrl';
import { Lang } from '../../../core/texts/Lang';
import type {
  UI_EquipsPnl,
  UI_OtherRimeglowEquip,
  UI_RimeglowEquip,
  UI_YaoShuangHead,
} from '../../../gen/RimeglowEquip';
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
/** A lord and the gap beside it. */
const STEP = 129;
const SUIT_FRAME = 'ui://Common1/item_rimebg';
const FOUR_FRAME = 'ui://Common1/item_007';
const LOCK = 'ui://Common1/img_013';
/** Frozen armour that turns amid the pieces. */
const ARMOUR = { id: 704, x: 14, y: -136 };

/** Shows somebody's branded pieces, what the suit can do now and next, and the lords whose shields it breaks. */
export class BrandedPage {
  readonly cells: readonly ItemBigGrid[];
  tier = 0;
  private readonly armour: UiEffect;
  private readonly arrows: StepArrows;

  constructor(
    private readonly view: UI_RimeglowEquip | UI_OtherRimeglowEquip,
    onCell: (cell: ItemBigGrid) => void,
  ) {
    this.armour = new UiEffect(view.m_eff);
    const panel = view.m_Equip as UI_EquipsPnl;
    this.cells = [
      ...[panel.m_item1, panel.m_item2, panel.m_item3, panel.m_item4, panel.m_item5, panel.m_item6],
      ...[panel.m_item7, panel.m_item8, panel.m_item9, panel.m_item10],
    ] as ItemBigGrid[];
    for (const [i, cell] of this.cells.entries()) {
      cell.invenSolt = startIdx + i;
      cell.isShowClickTips = false;
      cell.setBg(cell.invenSolt < start4Idx ? SUIT_FRAME : FOUR_FRAME);
      cell.onClick(view, () => onCell(cell));
    }
    view.m_listHead.itemRenderer = (i, head) => this.renderListItem(i, head as UI_YaoShuangHead);
    this.arrows = new StepArrows(view.m_leftbtn, view.m_rightbtn, STEP);
  }

  show(worn: Worn, isLocked: (slot: number) => boolean = () => false): void {
    for (const cell of this.cells) {
      const { invenSolt: slot } = cell;
      cell.setData(worn(slot), slot, BagModel.ID_EQUIP);
      cell.m_yaoshuangSuo.url = isLocked(slot) ? LOCK : '';
    }
    const { id, ...place } = ARMOUR;
    this.armour.loop(id, place);
    this.showSuit(new Suit(worn, startIdx));
  }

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
    this.showLords();
  }

  private showPower(picture: PictureLoader, text: TextField, tier: number): void {
    const row = YaoShuangEquipModel.ins().getTaoByLv(tier);
    if (!row) return;
    const key = this.tier >= tier ? 'yaoshuang_2' : 'yaoshuang_1';
    picture.url = ResUrl.getUiImageUrl(row.skill, 'skill');
    text.text = Lang.get(key, row.boss);
  }

  /** Lists the lords, with those of the suit's tier in view. */
  private showLords(): void {
    const { m_listHead } = this.view;
    const model = YaoShuangEquipModel.ins();
    const lords = model.getBossList();
    m_listHead.numItems = lords.length;
    this.arrows.follow(m_listHead);
    if (lords.length === 0) return;
    const chosen = Math.max(model.monJie.indexOf(model.getBossZhuanMinLV(this.tier)), 0);
    if (m_listHead.selectedIndex === chosen) return;
    m_listHead.selectedIndex = chosen;
    m_listHead.scrollTo(chosen, { animated: true, asFirst: true });
  }

  private renderListItem(index: number, head: UI_YaoShuangHead): void {
    const model = YaoShuangEquipModel.ins();
    const turn = model.monJie[index];
    const isBroken = model.getBossZhuanMinLV(this.tier) >= turn;
    head.m_img.url = ResUrl.getImageUrl(model.getBossList()[index]);
    head.m_TxtName.text = `${turn}转曜霜领主`;
    head.m_TxtName.color = head.m_TxtShield.color = isBroken ? ColorConst.UI_GREEN : ColorConst.UI_RED;
  }
}
