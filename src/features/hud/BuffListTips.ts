import { ConfigData } from '../../core/ConfigData';
import type { OwnBuff } from '../../model/skill/OwnBuffs';
import { BuffPanel } from '../../ui/buffs/BuffPanel';

/** A list of the player's buffs (effects that change his attributes for some time), with the remaining time of each. */
export class BuffListTips extends BuffPanel<OwnBuff> {
  /** Some buffs consist of two buffs. The fourth value is the id of the second one, whose strength is added here. */
  protected override strengthOf(buff: OwnBuff): number {
    const [, , , secondId] = buff;
    const secondStrength = ConfigData.ins().Buff[secondId]?.skillsPrama ?? 0;
    return super.strengthOf(buff) + Math.max(secondStrength, 0);
  }
}
