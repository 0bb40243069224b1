import { GConst } from '../../core/GConst';
import { type ItemCfgRow, ResUrl } from '../../core/ResUrl';
import { HtmlText } from '../../core/texts/HtmlText';
import { BaseView } from '../../core/windows/BaseView';
import { UI_itemTip, type UI_itemTipMc } from '../../gen/Common';
import { MountModel } from '../../model/companion/MountModel';
import { BagModel } from '../../model/item/BagModel';
import { qualityName } from '../../model/item/itemNames';
import { listOf, type SItem } from '../../model/item/SItem';
import { jobNames } from '../../model/role/jobs';
import { RoleModel } from '../../model/role/RoleModel';
import { PictureLoader } from '../../toolkit';
import { EquipmentKind } from '../equipmentKinds';
import { oldTipSections } from './oldTipSections';
import { PartStack } from './PartStack';
import { tipHead } from './tipHeader';

/**
 * The background of a tip depends on the item's quality. For each quality: the position of the content, the position of
 * the mark for worn pieces, and the width of the background.
 */
const bgPos = [
  { x: 13, y: 19, markX: 246, markY: 4, width: 326 },
  { x: 4, y: 12, markX: 230, markY: 3, width: 304 },
  { x: 10, y: 12, markX: 236, markY: 3, width: 318 },
  { x: 11, y: 21, markX: 236, markY: 10, width: 319 },
  { x: 19, y: 24, markX: 244, markY: 17, width: 334 },
  { x: 23, y: 27, markX: 249, markY: 17, width: 342 },
  { x: 23, y: 32, markX: 249, markY: 22, width: 342 },
  { x: 28, y: 48, markX: 255, markY: 38, width: 354 },
  { x: 31, y: 59, markX: 254, markY: 47, width: 355 },
];
/** On coloured backgrounds the content stands this many pixels lower. */
const COLOURED_OFFSET = 4;
/** Height of the head, below which the sections begin. */
const HEAD_HEIGHT = 134;
/** The two kinds of backgrounds, as pages of the controller `m_c1`. */
const Background = { plain: 0, coloured: 1 } as const;
/** The slots 1 to 10 are those of ordinary equipment. */
const LAST_ORDINARY_SLOT = 10;
const LABEL_COLOR = '#958262';
const MET_COLOR = '#00ff00';
const UNMET_COLOR = '#ff0000';
const { createColor } = HtmlText;

/** Colours a requirement: green if the player meets it, or else red. */
const colorByMet = (text: string, isMet: boolean) => createColor(text, isMet ? MET_COLOR : UNMET_COLOR);

/** The tip of an item, as a window of its own. Most tips are shown by `PopItemTips` instead. */
export class ItemTips extends BaseView<UI_itemTip> {
  itemHeight = 0;
  private item: SItem | null = null;
  /** Index in `bgPos` of the background that is shown. */
  private background = 0;
  private stack!: PartStack;
  private readonly picture = new PictureLoader();

  constructor() {
    super(UI_itemTip);
    this.isClearRes = false;
    this.touchable = false;
  }

  get itemWidth(): number {
    return bgPos[this.background].width;
  }

  /** Sets the item. If the window hasn't been built yet, `InitUI` shows it later. */
  update(item: SItem | null, _flag = true): void {
    this.item = item;
    if (this.view) this.fill();
  }

  override InitUI(): void {
    const content = this.body;
    this.stack = new PartStack(content, { left: 8, width: 258, style: content.m_zuTxt });
    this.picture.fit = 'contain';
    this.picture.setSize(content.m_icons.width, content.m_icons.height);
    content.m_icons.node = this.picture;
    this.fill();
  }

  override onHide(): void {
    this.upEffect(0);
  }

  /** Does nothing at present. Effects around items of high quality would start here. */
  upEffect(_quality: number): void {}

  private get body(): UI_itemTipMc {
    return this.view.m_itemCon;
  }

  private fill(): void {
    const { item, stack, body: content } = this;
    const row = item?.getLocalInfo;
    if (!item || !row) return;
    this.showHead(item, row);
    this.upEffect(row.quality);
    stack.reset();
    stack.top = HEAD_HEIGHT;
    for (const section of oldTipSections) section({ stack, view: content, item, row });
    this.fitBackground(row);
  }

  private showHead(item: SItem, row: ItemCfgRow): void {
    const { body: content, view } = this;
    content.m_nametxt.text = row.name1;
    content.m_nametxt.color = row.field4;
    view.m_isEquip.visible = item.containerId === BagModel.ID_EQUIP;
    this.picture.url = row.displayId > 0 ? ResUrl.getItemIconUrl(row.displayId) : '';
    content.m_gradeBg.url = ResUrl.getItemIconBgUrl(row.quality);
    content.m_typeTxt.text = typeText(row);
    content.m_bindTxt.text = bindText(item);
    content.m_bindTxt.color = item.insurance === 1 ? '#00FF00' : LABEL_COLOR;
    content.m_levelTxt.text = levelText(row);
    const isMountPart = row.type === 1 && row.subtype === EquipmentKind.mountPart;
    content.m_JobTxt.text = isMountPart ? scoreText(item) : jobText(row);
    content.m_pinTxt.text = `道具品质：${createColor(qualityName(row.quality), row.field4)}`;
  }

  /** Chooses the background, and fits the window to the content. */
  private fitBackground({ type, subtype, inventorytype: slot, quality }: ItemCfgRow): void {
    const { view, body: content, stack } = this;
    const isColoured = type === 1 && (slot <= LAST_ORDINARY_SLOT || subtype === EquipmentKind.mountPart);
    this.background = isColoured ? Math.min(quality, bgPos.length - 1) : 0;
    const { x, y, markX, markY, width } = bgPos[this.background];
    const contentY = isColoured ? y + COLOURED_OFFSET : y;
    view.m_c1.selectedIndex = isColoured ? Background.coloured : Background.plain;
    view.m_bgLoader.url = isColoured ? `ui://Common/itemTip_bg${this.background}` : '';
    content.setXY(x, contentY);
    view.m_isEquip.setXY(markX, markY);
    this.itemHeight = stack.top + contentY;
    this.setSize(width, this.itemHeight);
  }
}

function bindText({ insurance, bind }: SItem): string {
  if (insurance === 1) return '(已投保)';
  return bind === 1 ? '[已绑定]' : '';
}

/** The level or reincarnation level that the player needs. */
function levelText({ spquiredlevel, requiredlevel }: ItemCfgRow): string {
  const { level, zslevel } = RoleModel.ins().info;
  if (spquiredlevel > 0) return `转生需求：${colorByMet(`转生${spquiredlevel}转`, zslevel >= spquiredlevel)}`;
  return `等级需求：${colorByMet(`${requiredlevel}级`, level >= requiredlevel)}`;
}

function typeText(row: ItemCfgRow): string {
  const { type, subtype, inventorytype: slot } = row;
  if (type === 0) return '（消耗品）';
  if (type === 2) return slot >= 1 && slot <= LAST_ORDINARY_SLOT ? '（融合装备）' : '（材料）';
  const hasSlot = type === 1 || subtype === EquipmentKind.mount;
  const name = hasSlot ? tipHead(row, 0).type.replace('部位：', '') : '';
  return name ? `（${name}）` : '';
}

function jobText({ allowableclass: job }: ItemCfgRow): string {
  if (job === 0) return `职业需求：${createColor('无', MET_COLOR)}`;
  return `职业需求：${colorByMet(jobNames[job], job === GConst.MYJOB)}`;
}

/** The score of a mount's equipment: that of its kind, and that of its own random attributes. */
function scoreText(item: SItem): string {
  const kindScore = MountModel.ins().getMountBasePinFen(item.configId);
  const ownScore = listOf(item.mergeData).reduce<number>(
    (sum, entry) => sum + (Array.isArray(entry) ? Number(entry[3]) || 0 : 0),
    0,
  );
  return `装备评分：${createColor(`${kindScore + ownScore}`, '#ffff00')}`;
}
