import { CopyType } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Popup } from '../../../core/windows/Popup';
import {
  CopyResultBinder,
  type UI_CopyFact,
  UI_CopyResultView,
  type UI_tujinButton,
} from '../../../gen/CopyResult';
import type { Button } from '../../../toolkit';
import { type CopyRecord, copyResults, type Summary, type Way } from '../../../ui/copies/copyResults';
import { showRewards } from '../../../ui/rewards';

const LOST = 2;
const SECONDS = 10;
/** Where facts stand with a text above them, and without. */
const [BELOW_TEXT, WITHOUT_TEXT] = [150, 124];
const Given = { rewards: 0, ways: 1, none: 2 } as const;
const [WON_PAGE, LOST_PAGE] = [0, 1];

/** What is offered to whoever has lost, where the copy knows nothing better. */
const WAYS: readonly Way[] = [
  { icon: 'ui://Main/btn_menu_488', name: '激活卡片', open: () => open(GConst.WINDOW_MODULE_CARD_MAIN) },
  { icon: 'ui://Main/btn_menu_1', name: '提升装备', open: () => open(GConst.WINDOW_MODULE_ROLE) },
];
const open = (window: number) => ViewOpenManager.ins().openWindow(window);

function summaryOf(record: CopyRecord): Summary {
  const kind = copyResults[record.type ?? 0];
  if (record.isSuccess !== LOST) return kind?.won(record) ?? { rewards: record.dropItem };
  return kind?.lost?.(record) ?? { text: '胜败乃兵家常事，变强之后再来挑战', ways: WAYS };
}

/** Sums up a copy that is over, and goes by itself after a while. */
export class CopyResultPanel extends Popup<UI_CopyResultView, CopyRecord> {
  private left = SECONDS;
  private facts: NonNullable<Summary['facts']> = [];
  /** What it tells; whoever closes it may leave other data behind. */
  private record: CopyRecord = {};
  /** Where the player was told. */
  private scene = 0;

  constructor() {
    super(UI_CopyResultView);
    CopyResultBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    view.m_factList.itemRenderer = (i, cell) => {
      const { m_label, m_value } = cell as UI_CopyFact;
      [m_label.text, m_value.text] = this.facts[i];
    };
  }

  override onShown(): void {
    this.left = SECONDS;
    this.scene = GConst.curSceneId;
    this.showTime();
    this.scope.loop(1000, this.tick);
    this.scope.on(GameEvent.CHANGE_MAP, () => {
      if (GConst.curSceneId !== this.scene) this.hide();
    });
  }

  /** Another result while this one still shows. */
  override onReopened(): void {
    this.fill();
    this.left = SECONDS;
    this.showTime();
  }

  protected override fill(): void {
    const { view } = this;
    const record = this.data ?? {};
    this.record = record;
    const {
      text = '',
      facts = [],
      rewards = [],
      isRare = false,
      ways = [],
      staysOpen = false,
    } = summaryOf(record);
    view.m_c2.selectedIndex = record.isSuccess === LOST ? LOST_PAGE : WON_PAGE;
    view.m_desc.text = text;
    view.m_factList.y = text ? BELOW_TEXT : WITHOUT_TEXT;
    this.facts = facts;
    view.m_factList.numItems = facts.length;
    view.m_c1.selectedIndex = ways.length > 0 ? Given.ways : rewards.length > 0 ? Given.rewards : Given.none;
    showRewards(view.m_rewardList, rewards);
    for (const i of rewards.keys()) (view.m_rewardList.getItem(i) as Button).showSelected(isRare && i === 0);
    view.m_strongerList.itemRenderer = (i, cell) => this.showWay(ways[i], cell as UI_tujinButton, staysOpen);
    view.m_strongerList.numItems = ways.length;
  }

  override onHide(): void {
    const { record } = this;
    // Who has gone on is out already, perhaps in the next copy; and nobody was in one that he has cleared from afar.
    if (GConst.curSceneId !== this.scene || record.isSwept) return;
    const kind = copyResults[record.type ?? 0];
    kind?.closed?.(record);
    this.notify(GameEvent.COMMAND_CLOSE_COPY, { type: kind?.copy ?? CopyType.Unknown });
  }

  private showWay(way: Way, button: UI_tujinButton, staysOpen: boolean): void {
    button.m_img.url = way.icon;
    button.m_desc.text = way.name;
    button.setClick(this, () => {
      if (!staysOpen) this.hide();
      way.open();
    });
  }

  private tick(turns = 1): void {
    this.left -= turns;
    if (this.left > 0) this.showTime();
    else this.hide();
  }

  private showTime(): void {
    this.view.m_time.text = `点击空白位置关闭(\u00a0${this.left}\u00a0s倒计时)`;
  }
}
