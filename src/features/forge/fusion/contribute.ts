import { neighbours } from '../../../model/neighbours';
import { MergeModel } from './MergeModel';

/** Brings what melts pieces together, takes them apart again, and casts them anew. */
export function contribute(): void {
  Object.assign(neighbours.forge, {
    getMeargeData: (text: string) => MergeModel.ins.getMeargeData(text),
    getMergeTip: (entries: readonly unknown[]) => MergeModel.ins.getMergeTip(entries),
  });
}
