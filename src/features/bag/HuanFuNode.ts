import { ColorConst } from '../../core/ColorConst';
import { ConfigData } from '../../core/ConfigData';
import { Scope } from '../../core/Scope';
import { clockText } from '../../core/texts/times';
import { UI_HuanFuNode } from '../../gen/Bag';
import { RoleModel } from '../../model/role/RoleModel';
import { UiEffect } from '../../ui/exhibits/UiEffect';
import { TipManager } from '../../ui/tips/TipManager';
import { HuanModel, type HuanshenPositionRow, type HuanVo } from '../companion/summon/HuanModel';
import { GuideIDEnum } from '../task/guide/guideTables';
import { TaskGuideManager } from '../task/guide/TaskGuideManager';

/** What opens a summon slot. */
export const OpenKind = { level: 0, reincarnation: 1, ingots: 2, vip: 3, privilege: 4 } as const;

/** A way to open a summon slot. `value` is the level or price that the slot needs. */
interface OpeningRule {
  isOpen(value: number, slot: number): boolean;
  text(value: number): string;
}

const role = () => RoleModel.ins().info;
const highlight = (text: string) => `<font color='#eeaa00'>${text}</font>`;
/** Only the server knows which slots were bought or came with a privilege card. */
const isOpenOnServer = (_value: number, slot: number) => HuanModel.ins().thePosIsOpen(slot);

const RULES: Record<number, OpeningRule> = {
  [OpenKind.level]: {
    isOpen: (value) => role().level >= value,
    text: (value) => `等级达到${highlight(`${value}`)}级开启`,
  },
  [OpenKind.reincarnation]: {
    isOpen: (value) => role().zslevel >= value,
    text: (value) => `转生达到${highlight(`${value}`)}转开启`,
  },
  [OpenKind.ingots]: {
    isOpen: isOpenOnServer,
    text: (value) => `花费${highlight(`${value}元宝`)}开启`,
  },
  [OpenKind.vip]: {
    isOpen: (value) => role().viplevel >= value,
    text: (value) => `会员${highlight(`${value}级`)}开启`,
  },
  [OpenKind.privilege]: {
    isOpen: isOpenOnServer,
    text: () => `购买${highlight('至尊特权')}开启`,
  },
};

/** The pages of a slot. */
const Page = { locked: 0, empty: 1, hatching: 2 } as const;
/** Position and size of the talisman's effect. */
const EFFECT = { x: 10, y: -80, scaleX: 0.5 };

/** A summon slot. It is locked or empty, or shows how long its talisman still hatches. */
export class HuanFuNode extends UI_HuanFuNode {
  /** What opens the slot: a value of `OpenKind`. */
  openType = 0;
  /** Says what opens the slot. */
  openStr = '';
  /** The item that is hatching; −1 for none. */
  itemId = -1;
  private readonly scope = new Scope(this);
  /** How many seconds the item hatches in total. */
  private maxtm = 0;
  private talisman!: UiEffect;

  protected override onConstruct(): void {
    this.talisman = new UiEffect(this.m_model, EFFECT);
    this.listen('hidden', this, this.stop);
    this.m_cview.onClick(this, this.showItem);
  }

  setData({ index, open: [kind, value] }: HuanshenPositionRow): void {
    const rule = RULES[kind];
    this.openType = kind;
    this.openStr = rule?.text(value) ?? '';
    this.itemId = -1;
    this.m_tipsTxt.color = ColorConst.UI_LIGHT;
    this.m_getBtn.visible = false;
    const isOpen = rule?.isOpen(value, index) ?? false;
    const slot = isOpen ? HuanModel.ins().getZhaoByPos(index) : undefined;
    if (slot && slot.itemId > 0) {
      this.showHatching(slot);
      return;
    }
    this.stop();
    this.m_c1.selectedIndex = isOpen ? Page.empty : Page.locked;
    this.m_tipsTxt.text = isOpen ? '未放入唤神符' : this.openStr;
  }

  override dispose(): void {
    this.stop();
    super.dispose();
  }

  private showHatching({ itemId, tm }: HuanVo): void {
    const row = ConfigData.ins().ItemCfg[itemId];
    this.m_c1.selectedIndex = Page.hatching;
    this.m_tipsTxt.text = row?.name1 ?? '';
    if (row) {
      this.m_tipsTxt.color = row.field4;
      this.itemId = itemId;
      this.maxtm = Number(row.useParams[0]) || 0;
      this.talisman.loop(row.displayId);
    }
    this.scope.countdown(tm, this.showTime);
  }

  private showTime(left: number): void {
    const { m_barMc } = this;
    const isReady = left === 0;
    m_barMc.max = Math.max(this.maxtm, 1);
    m_barMc.value = isReady ? m_barMc.max : Math.max(this.maxtm - left, 0);
    m_barMc.m_timeTxt.text = isReady ? '唤神完成' : clockText(left);
    this.m_getBtn.visible = isReady;
    if (isReady) this.continueGuide();
  }

  /** The item has hatched. If the beginner's guide was waiting for this, it now shows the button that takes the item out. */
  private continueGuide(): void {
    if (TaskGuideManager.ins().mGuideId === GuideIDEnum.baghuanshen)
      TaskGuideManager.ins().showGuideId(GuideIDEnum.huanshen);
  }

  /** Describes the item that is hatching. */
  private showItem(): void {
    if (this.itemId > 0) TipManager.ins().showObtainAlert(this.itemId, false);
  }

  /** Stops the countdown and the effect. */
  private stop(): void {
    this.scope.release();
    this.talisman.clear();
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_HuanFuNode.URL]: HuanFuNode;
  }
}
