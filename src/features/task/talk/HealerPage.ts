import { ConfigData } from '../../../core/ConfigData';
import { notices } from '../../../core/notices';
import type { UI_talkPanel } from '../../../gen/TalkNpc';
import { RoleModel } from '../../../model/role/RoleModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { TaskService } from '../TaskService';

/** Row of `CommonParams` with the price. */
const PRICE = 4;
const [ENOUGH, TOO_LITTLE] = ['#00ff00', '#ff0000'];

const price = () => Number(ConfigData.ins().CommonParams[PRICE]?.Params?.[1] ?? 0);
const canPay = () => RoleModel.ins().info.gold >= price();

/** What the medic asks for his help. */
export class HealerPage {
  constructor(private readonly view: UI_talkPanel) {
    view.m_zhiLiaoBtn.onClick(this, this.heal);
  }

  show(): void {
    const { m_c2, m_zhiTxt, m_ycoin } = this.view;
    const { zhiLiaoNum } = TaskTraceModel.ins();
    m_c2.selectedIndex = zhiLiaoNum > 0 ? 0 : 1;
    m_zhiTxt.text = zhiLiaoNum > 0 ? `免费次数：${zhiLiaoNum}` : '';
    m_ycoin.text = `${price()}`;
    m_ycoin.color = canPay() ? ENOUGH : TOO_LITTLE;
  }

  private heal(): void {
    if (TaskTraceModel.ins().zhiLiaoNum > 0 || canPay()) TaskService.ins().heal();
    else notices.tip(ConfigData.ins().Lang.npc_doctor_tips2?.des ?? '');
  }
}
