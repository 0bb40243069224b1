import { SkillModel } from '../../combat/skill/SkillModel';
import { GameMessage } from '../messages/GameMessage';
import { MsgTipManager } from '../messages/MsgTipManager';
import { FIRST_COMPANION } from '../messages/news/GetPreView';

let items = 0;

/** What a line shows, by the word after `notice_`; the number may be an item, a skill, a function or a type. */
const NOTICES: Record<string, (id: number) => void> = {
  item: (configId) => MsgTipManager.ins().onAddGood({ id: --items, configId, num: 3 }),
  skill(id) {
    SkillModel.ins.noShowSkill.push(id);
    MsgTipManager.ins().onNewSkillHander(id);
  },
  function: (id) => MsgTipManager.ins().onShowFunIcon(id),
  preview: (type) => MsgTipManager.ins().showGetPreView({ ...FIRST_COMPANION, type }),
  recharge: () => MsgTipManager.ins().showRecharge(),
  message: (type) => GameMessage.ins.showMessage(type, '##player1,云中鹤## 获得了 ##thing20005##'),
};

/** Lines that show one of the client's notices without asking the server; false for all others. */
export function runNoticeLine(line: string): boolean {
  const [, name, id] = /^gm_run_notice_([a-z]+)(?:_(\d+))?$/.exec(line) ?? [];
  const show = NOTICES[name];
  show?.(Number(id ?? 0));
  return show !== undefined;
}
