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

/** What opens a slot. */
export const OpenKind = { level: 0, turn: 1, ingots: 2, vip: 3, privilege: 4 } as const;

interface Rule {
  isOpen(value: number, slot: number): boolean;
  text(value: number): string;
}

const role = () => RoleModel.ins().info;
const isListed = (_value: number, slot: number) => HuanModel.ins().thePosIsOpen(slot);
const lit = (text: string) => `<font color='#eeaa00'>${text}</font>`;

const RULES: Record<number, Rule> = {
  [OpenKind.level]: {
    isOpen: (value) => role().level >= value,
    text: (value) => `等级达到${lit(`${value}`)}级开启`,
  },
  [OpenKind.turn]: {
    isOpen: (value) => role().zslevel >= value,
    text: (value) => `转生达到${lit(`${value}`)}转开启`,
  },
  [OpenKind.ingots]: { isOpen: isListed, text: (value) => `花费${lit(`${value}元宝`)}开启` },
  [OpenKind.vip]: {
    isOpen: (value) => role().viplevel >= value,
    text: (value) => `会员${lit(`${value}级`)}开启`,
  },
  [OpenKind.privilege]: { isOpen: isListed, text: () => `购买${lit('至尊特权')}开启` },
};

const Page = { locked: 0, empty: 1, hatching: 2 } as const;
const EFFECT = { x: 10, y: -80, scaleX: 0.5 };

/** A summon slot: locked, waiting for a talisman, or hatching one. */
export class HuanFuNode extends UI_HuanFuNode {
  openType = 0;
  /** What the locked slot asks for. */
  openStr = '';
  /** What hatches; −1 for nothing. */
  itemId = -1;
  private readonly scope = new Scope(this);
  private maxtm = 0;
  private talisman!: UiEffect;

  protected override onConstruct(): void {
    this.talisman = new UiEffect(this.m_model, EFFECT);
    this.listen('hidden', this, this.rest);
    this.m_cview.onClick(this, () => {
      if (this.itemId > 0) TipManager.ins().showObtainAlert(this.itemId, false);
    });
  }

  setData({ index, open: [kind, value] }: HuanshenPositionRow): void {
    const rule = RULES[kind];
    this.openType = kind;
    this.openStr = rule?.text(value) ?? '';
    this.itemId = -1;
    this.m_tipsTxt.color = ColorConst.UI_LIGHT;
    this.m_getBtn.visible = false;
    const isOpen = rule?.isOpen(value, index) ?? false;
    const record = isOpen ? HuanModel.ins().getZhaoByPos(index) : undefined;
    if (record && record.itemId > 0) {
      this.hatch(record);
      return;
    }
    this.rest();
    this.m_c1.selectedIndex = isOpen ? Page.empty : Page.locked;
    this.m_tipsTxt.text = isOpen ? '未放入唤神符' : this.openStr;
  }

  override dispose(): void {
    this.rest();
    super.dispose();
  }

  private hatch(record: HuanVo): void {
    const row = ConfigData.ins().ItemCfg[record.itemId];
    this.m_c1.selectedIndex = Page.hatching;
    this.m_tipsTxt.text = row?.name1 ?? '';
    if (row) {
      this.m_tipsTxt.color = row.field4;
      this.itemId = record.itemId;
      this.maxtm = Number(row.useParams[0]) || 0;
      this.talisman.loop(row.displayId);
    }
    this.scope.countdown(record.tm, this.showTime);
  }

  private showTime(left: number): void {
    const { m_barMc } = this;
    const isReady = left === 0;
    m_barMc.max = Math.max(this.maxtm, 1);
    m_barMc.value = isReady ? m_barMc.max : Math.max(this.maxtm - left, 0);
    m_barMc.m_timeTxt.text = isReady ? '唤神完成' : clockText(left);
    this.m_getBtn.visible = isReady;
    if (!isReady) return;
    if (TaskGuideManager.ins().mGuideId === GuideIDEnum.baghuanshen)
      TaskGuideManager.ins().showGuideId(GuideIDEnum.huanshen);
  }

  /** Stops what runs while the slot is seen. */
  private rest(): void {
    this.scope.release();
    this.talisman.clear();
  }
}
