import { ConfigData } from '../../core/ConfigData';
import type { OwnBuff } from '../../model/skill/OwnBuffs';
import { BuffPanel } from '../../ui/buffs/BuffPanel';

/** Lists the buffs of the player, with the time that is left. */
export class BuffListTips extends BuffPanel<OwnBuff> {
  /** Some buffs combine two of the same kind: the fourth value is the id of the second one. Adds its strength. */
  protected override strengthOf(buff: OwnBuff): number {
    const [, , , secondId] = buff;
    const secondStrength = ConfigData.ins().Buff[secondId]?.skillsPrama ?? 0;
    return super.strengthOf(buff) + Math.max(secondStrength, 0);
  }
}
