import { ConfigData } from '../../../core/ConfigData';
import type { UI_OtherTeJieEquip, UI_TeJieEquip } from '../../../gen/TeJieEquip';
import { EquipSuitModel } from '../../../model/equipment/EquipSuitModel';
import { getHoloyAdv, isHoloy } from '../../../model/equipment/ringGrades';
import { Suit, type Worn } from '../../../model/equipment/Suit';
import { BagModel } from '../../../model/item/BagModel';
import { EquipTexts } from '../../../model/item/EquipTexts';
import type { SItem } from '../../../model/item/SItem';
import type { List } from '../../../toolkit';
import type { AttrKVItem } from '../../../ui/AttrKVItem';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { type SuitWords, showTier } from '../suits/showTier';
import type { TeJieEquipItem } from './TeJieEquipItem';

/** The first slot of the rings. */
const FIRST_RING = 68;
const FIRST_PEARL = EquipSuitModel.startIdx;
const PEARL_FRAME = 'ui://Common1/item_linzhu';
/** Row of `CommonParams` with the names of the pearls. */
const NAMES_ROW = 64;
/** Horizontal position of the attributes in their lines. */
const LINE_X = 5;
/** Effects behind the rings: a wheel of signs, and sparks. */
const LIGHTS = [701, 702];

const WORDS: SuitWords = {
  title: 'teJieEquipTips1',
  names: () => ConfigData.ins().CommonParams[NAMES_ROW]?.Params2 ?? [],
  grade: (grade) => ({ number: getHoloyAdv(grade), mark: isHoloy(grade) ? '神圣' : '' }),
};

/** Shows a player's special rings, his pearls, and the attributes that their suit gives now and at the next grade. */
export class RingPage {
  readonly cells: readonly (TeJieEquipItem | ItemBigGrid)[];
  private readonly lights: readonly UiEffect[];

  constructor(
    private readonly view: UI_TeJieEquip | UI_OtherTeJieEquip,
    onSlot: (slot: number, piece: SItem | null) => void,
  ) {
    const { m_Model68, m_Model69, m_Model70, m_Model71, m_Model72, m_Model73 } = view;
    const { m_Equip74, m_Equip75, m_Equip76, m_Equip77, m_Equip78, m_Equip79 } = view;
    const pearls = [m_Equip74, m_Equip75, m_Equip76, m_Equip77, m_Equip78, m_Equip79];
    for (const pearl of pearls) {
      pearl.isShowClickTips = false;
      pearl.setBg(PEARL_FRAME);
    }
    const rings = [m_Model68, m_Model69, m_Model70, m_Model71, m_Model72, m_Model73];
    this.cells = [...rings, ...pearls];
    for (const [i, cell] of this.cells.entries()) {
      cell.invenSolt = FIRST_RING + i;
      cell.onClick(view, () => onSlot(cell.invenSolt, cell.info));
    }
    this.lights = LIGHTS.map(() => new UiEffect(view.m_ani));
  }

  /** `worn` returns the piece in a slot. */
  show(worn: Worn): void {
    for (const cell of this.cells) {
      const slot = cell.invenSolt;
      if (slot < FIRST_PEARL) (cell as TeJieEquipItem).setData(worn(slot), slot, BagModel.ID_EQUIP);
      else showPearl(cell as ItemBigGrid, worn(slot));
    }
    for (const [i, light] of this.lights.entries()) light.loop(LIGHTS[i]);
    this.showSuit(new Suit(worn, FIRST_PEARL));
  }

  cellOf(slot: number): TeJieEquipItem | ItemBigGrid | undefined {
    return this.cells[slot - FIRST_RING];
  }

  /** Shows the present grade of the suit and the next one. Without a complete suit, these are grades 1 and 2. */
  private showSuit(suit: Suit): void {
    const { view } = this;
    const shown = Math.max(suit.tier, 1);
    showTier(view, 1, suit, shown, WORDS);
    showGains(view.m_listTxtAttr1, shown);
    const hasNext = EquipSuitModel.ins().getEquipSuitInfo(shown + 1) !== undefined;
    view.m_c1.selectedIndex = hasNext ? 0 : 1;
    if (!hasNext) return;
    showTier(view, 2, suit, shown + 1, WORDS);
    showGains(view.m_listTxtAttr2, shown + 1);
  }
}

/** Shows a pearl. The last flag chooses its second picture. */
function showPearl(cell: ItemBigGrid, piece: SItem | undefined): void {
  cell.setData(piece, cell.invenSolt, BagModel.ID_EQUIP, false, false, false, false, true);
  if (piece) cell.m_gradeBg.visible = false;
}

/** Lists the attributes that a grade of the suit gives. */
function showGains(list: List<AttrKVItem>, tier: number): void {
  const row = EquipSuitModel.ins().getEquipSuitInfo(tier);
  if (!row) return;
  const gains = EquipTexts.ins().getTejieTaoAttr(row);
  list.itemRenderer = (i, line) => {
    line.showValueBg(false);
    line.setKeyValue(gains[i], LINE_X);
  };
  list.numItems = gains.length;
}
