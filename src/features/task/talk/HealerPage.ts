import { ConfigData } from '../../../core/ConfigData';
import { notices } from '../../../core/notices';
import type { UI_talkPanel } from '../../../gen/TalkNpc';
import { RoleModel } from '../../../model/role/RoleModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { TaskService } from '../TaskService';

/** Row of `CommonParams` with the price of a healing. */
const PRICE_ROW = 4;

/** Colours of the price. They show whether the player has enough gold. */
const AFFORDABLE = '#00ff00';
const TOO_EXPENSIVE = '#ff0000';

const price = () => Number(ConfigData.ins().CommonParams[PRICE_ROW]?.Params?.[1] ?? 0);
const canPay = () => RoleModel.ins().info.gold >= price();

/** The page on which the healer restores the player's health. It is free a few times each day, and then costs gold. */
export class HealerPage {
  constructor(private readonly view: UI_talkPanel) {
    view.m_zhiLiaoBtn.onClick(this, this.heal);
  }

  show(): void {
    const { m_c2, m_zhiTxt, m_ycoin } = this.view;
    const freeHealings = TaskTraceModel.ins().zhiLiaoNum;
    m_c2.selectedIndex = freeHealings > 0 ? 0 : 1;
    m_zhiTxt.text = freeHealings > 0 ? `免费次数：${freeHealings}` : '';
    m_ycoin.text = `${price()}`;
    m_ycoin.color = canPay() ? AFFORDABLE : TOO_EXPENSIVE;
  }

  private heal(): void {
    if (TaskTraceModel.ins().zhiLiaoNum > 0 || canPay()) TaskService.ins().heal();
    else notices.tip(ConfigData.ins().Lang.npc_doctor_tips2?.des ?? '');
  }
}
