import { notices } from '../../../core/notices';
import { Panel } from '../../../core/windows/Panel';
import { UI_mergePanel, type UI_RongHeEquipItem } from '../../../gen/Furnace';
import { FurnaceService } from '../../../model/equipment/FurnaceService';
import { fusingFee } from '../../../model/equipment/fusingFee';
import { isFusable, MergeModel } from '../../../model/equipment/MergeModel';
import { mergeEntriesOf } from '../../../model/equipment/mergeData';
import { BagModel } from '../../../model/item/BagModel';
import { isEnough } from '../../../model/item/cost';
import { EquipComparison } from '../../../model/item/EquipComparison';
import { BagEvent } from '../../../model/item/events';
import { qualityName } from '../../../model/item/itemNames';
import type { SItem } from '../../../model/item/SItem';
import { helpOnClick } from '../../../ui/helpOnClick';
import { PieceList } from './PieceList';
import { byPlace, bySlot, previewOf, REFRESH_MS, Receipt, showFee } from './pieces';

/** Notice for a player who hasn't chosen a piece yet. */
const NO_PIECE = '请先选择一件需要融合的基础装备';
/** Text of the empty page for a player who has no material. */
const NO_MATERIAL = '没有融合材料<br>灵玉等材料可在商城购买';
/** Text of the empty page for a player whose materials belong to other slots than his pieces. */
const NO_MATCH = '没有与融合材料同部位的装备';

/** The page on which the player fuses a material into a piece for the same slot. */
export class MergePanel extends Panel(UI_mergePanel) {
  /** All materials in the pack. */
  private equipMergeData: readonly SItem[] = [];
  /** The materials for the slot of the chosen piece. */
  private curTypeMergeEquipData: readonly SItem[] = [];
  /** The chosen piece. */
  private selectEquipData: SItem | undefined;
  /** The chosen material. */
  private selectEquipMergeData: SItem | undefined;
  private pieces!: PieceList;
  private readonly receipt = new Receipt();

  override onShown(): void {
    const { scope, pieces, m_selectComp: chooser } = this;
    pieces.open(scope);
    scope.listen(chooser.m_list, 'clickItem', ({ index }) =>
      this.chooseMaterial(this.curTypeMergeEquipData[index]),
    );
    scope.on(BagEvent.BAG_DATA_UPDATE, () => scope.once(REFRESH_MS, this.initData));
    this.initData();
  }

  override onHide(): void {
    this.receipt.forget();
    this.choose(undefined);
  }

  /** Lists the pieces for whose slots the player has a material. */
  initData(): void {
    this.receipt.check();
    const bag = BagModel.ins();
    this.equipMergeData = bag
      .getMergeEquipListPack()
      .sort((a, b) => EquipComparison.ins().isBetterForABMergeEquip(a, b));
    const slots = new Set(this.equipMergeData.map(({ partIndex }) => partIndex));
    const candidates = [...bag.getContainerList(BagModel.ID_EQUIP), ...bag.getEquipListPack()]
      .filter((piece) => slots.has(piece.partIndex) && isFusable(piece))
      .sort((a, b) => byPlace(a, b) || bySlot(a, b) || EquipComparison.ins().isBetterForABEquip(a, b));
    this.m_noMergeTxt.text = slots.size > 0 ? NO_MATCH : NO_MATERIAL;
    this.m_c1.selectedIndex = candidates.length > 0 ? 1 : 0;
    this.pieces.fill(candidates);
  }

  /** Shows the price of the fusion. Its colour tells whether the player has enough gold. */
  updateGoldColor(): void {
    if (this.selectEquipMergeData) showFee(this.m_goldNum, this.selectEquipMergeData);
  }

  protected override onConstruct(): void {
    helpOnClick(this.m_qBtn);
    this.m_sureBtn.onClick(this, this.merge);
    this.m_mergeBtn.onClick(this, this.openChooser);
    this.m_mergeBtn.isShowClickTips = false;
    const { m_list, m_frame } = this.m_selectComp;
    m_frame.m_closeButton.onClick(this, () => this.showChooser(false));
    m_list.itemRenderer = (i, row) => this.showMaterial(this.curTypeMergeEquipData[i], row);
    this.pieces = new PieceList(this.m_list, this.m_checkBtn, {
      choose: (piece) => this.choose(piece),
      renew: (piece) => this.renew(piece),
    });
  }

  /** Chooses a piece; `undefined` for none. The window with the materials opens. */
  private choose(piece: SItem | undefined): void {
    this.selectEquipData = piece;
    this.m_c1.selectedIndex = piece ? 1 : 0;
    this.listMaterials();
    this.chooseMaterial(undefined);
    this.showChooser(piece !== undefined);
  }

  /** Updates the page after the bag has changed. The chosen piece and material stay chosen if they are still there. */
  private renew(piece: SItem): void {
    this.selectEquipData = piece;
    this.listMaterials();
    const id = this.selectEquipMergeData?.id;
    this.chooseMaterial(this.curTypeMergeEquipData.find((material) => material.id === id));
  }

  /** Lists the materials for the chosen piece. */
  private listMaterials(): void {
    const slot = this.selectEquipData?.partIndex;
    this.curTypeMergeEquipData = this.equipMergeData.filter(({ partIndex }) => partIndex === slot);
    const { m_list } = this.m_selectComp;
    m_list.numItems = this.curTypeMergeEquipData.length;
  }

  private openChooser(): void {
    if (this.selectEquipData) this.showChooser(true);
    else notices.tip(NO_PIECE);
  }

  private showChooser(isOpen: boolean): void {
    this.m_c3.selectedIndex = isOpen ? 1 : 0;
  }

  private showMaterial(material: SItem, row: UI_RongHeEquipItem): void {
    const grid = row.m_item;
    grid.isShowClickTips = false;
    grid.setData(material);
    row.m_pinTxt.text = qualityName(material.getLocalInfo?.quality ?? 0);
    row.m_attTxt.text = MergeModel.ins().getMergeTip(mergeEntriesOf(material.mergeData));
  }

  /** Chooses a material; `undefined` for none. Shows the piece, the material, and the result of the fusion. */
  private chooseMaterial(material: SItem | undefined): void {
    const piece = this.selectEquipData;
    this.selectEquipMergeData = material;
    this.m_selectComp.m_list.selectedIndex = material ? this.curTypeMergeEquipData.indexOf(material) : -1;
    this.m_baseBtn.setData(piece);
    this.m_mergeBtn.setData(material);
    const preview = piece && material && previewOf(piece, { mergeData: material.mergeData });
    this.m_showBtn.setData(preview);
    this.m_isadd.visible = piece !== undefined && material === undefined;
    const hasMaterial = material !== undefined;
    this.m_goldNum.visible = hasMaterial;
    this.m_imgGold.visible = hasMaterial;
    this.m_sureBtn.enabled = hasMaterial;
    this.updateGoldColor();
  }

  /** Fuses the material into the piece, or tells the player what is missing. */
  private merge(): void {
    const { selectEquipData: piece, selectEquipMergeData: material } = this;
    if (!piece) notices.tip(NO_PIECE);
    else if (!material) notices.tip('请选择一件融合装备');
    else if (!isEnough(fusingFee(material))) notices.tip('金币不足');
    else if (FurnaceService.ins().fuse(piece.id, material.id))
      this.receipt.expect(piece, '融合成功', [fusingFee(material), [material.configId, 1]]);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_mergePanel.URL]: MergePanel;
  }
}
