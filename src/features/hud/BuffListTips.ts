import { ConfigData } from '../../core/ConfigData';
import type { OwnBuff } from '../../model/skill/OwnBuffs';
import { BuffPanel } from '../../ui/buffs/BuffPanel';

/** Lists what works on the own player, and for how long still. */
export class BuffListTips extends BuffPanel<OwnBuff> {
  /** Two buffs of one kind are told as one. */
  protected override strengthOf(buff: OwnBuff): number {
    const [, , , second] = buff;
    return super.strengthOf(buff) + Math.max(ConfigData.ins().Buff[second]?.skillsPrama ?? 0, 0);
  }
}
