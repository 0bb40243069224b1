import { ItemConst } from '../../core/constants/ItemConst';
import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ResUrl } from '../../core/ResUrl';
import { TimerManager } from '../../core/TimerManager';
import { Tween } from '../../engine';
import { UI_PopItemUse1 } from '../../gen/Main';
import { BagModel } from '../../model/item/BagModel';
import { ownItems } from '../../model/item/ownItems';
import type { LQuickKey } from '../../model/skill/LQuickKey';
import { Held } from '../../model/skill/LQuickKey';
import { SkillModel } from '../../model/skill/SkillModel';
import { NewSkillManager } from '../../play/skill/NewSkillManager';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { bounce, SkillGrid } from '../skill/bar/SkillGrid';

const ICONS: Record<number, string> = {
  [ItemConst.HUI_CHENG_ITEM]: 'ui://Main/icon_huicheng',
  [ItemConst.RANDOM_ITEM]: 'ui://Main/icon_suiji',
};
/** Below this only the shade tells of a cooldown. */
const COUNTED_MS = 1000;

/** A slot beside the bars that uses the item on its quick key. */
export class QuickItemButton extends UI_PopItemUse1 {
  declare data: LQuickKey | null;
  currDataId = 0;
  cdTime: number = GConst.CD_ITEM_CONST;
  remainTime = 0;
  readonly dingTime = 20;
  isCding = false;

  setData(key: LQuickKey): void {
    this.data = key;
    this.currDataId = key.id;
    this.m_icons.grayed = false;
    if (key.id <= 0 || SkillModel.ins.learned.noShowSkill.includes(key.id)) {
      this.m_icons.url = this.m_numTxt.text = '';
      this.endCooldown();
      return;
    }
    if (key.data !== Held.item) return;
    const count = BagModel.ins.getItemCount(key.id);
    this.cdTime = BagModel.ins.getItemCd(key.id);
    this.m_icons.url = ICONS[key.id] ?? ResUrl.getItemIconUrlByid(key.id);
    this.m_icons.grayed = count <= 0;
    this.m_numTxt.text = count > 0 ? `${count}` : '';
    this.resumeCooldown();
  }

  override dispose(): void {
    TimerManager.clearAll(this);
    Observer.ins().offAllCaller(this);
    Tween.kill(this.m_icons);
    super.dispose();
  }

  protected override onConstruct(): void {
    this.data = null;
    this.onClick(this, this.use);
    Observer.ins().register(GameEvent.ITEM_USED, this, this.onItemUsed);
  }

  private onItemUsed(used: number): void {
    if (SkillGrid.coolWith(used, this.currDataId)) this.resumeCooldown();
  }

  private resumeCooldown(): void {
    this.remainTime = SkillGrid.cdData.get(this.currDataId) ?? 0;
    if (this.remainTime <= 0) {
      this.endCooldown();
      return;
    }
    this.isCding = true;
    this.m_cdMask.fillAmount = this.remainTime / this.cdTime;
    TimerManager.loop(this.dingTime, this, this.tick);
  }

  private tick(turns = 1): void {
    this.remainTime -= this.dingTime * turns;
    SkillGrid.cdData.set(this.currDataId, Math.max(this.remainTime, 0));
    if (this.remainTime <= 0) {
      this.endCooldown();
      return;
    }
    this.m_cdMask.fillAmount = this.remainTime / this.cdTime;
    this.m_cdtxt.visible = this.remainTime >= COUNTED_MS;
    this.m_cdtxt.text = `${Math.ceil(this.remainTime / 1000)}`;
  }

  private endCooldown(): void {
    TimerManager.clear(this, this.tick);
    this.isCding = false;
    this.m_cdMask.fillAmount = 0;
    this.m_cdtxt.text = '';
    this.m_cdtxt.visible = false;
  }

  private use(): void {
    if (BaseSceneManager.myPlayer.isDead()) return;
    if (this.isCding) {
      notices.tip('冷却中。。');
      return;
    }
    const { data, currDataId } = this;
    if (!data || currDataId <= 0) return;
    if (data.data === Held.skill) NewSkillManager.ins.useSkill(currDataId, 1);
    else if (BagModel.ins.getItemCount(currDataId) > 0) ownItems.useItem(currDataId);
    else return;
    bounce(this.m_icons);
  }
}
