/*
 * Adds lookups for god equipment to the shared `neighbours.forge` object, keeping its other
 * members. The data is read at each call rather than at registration, because the server sends it
 * later.
 */
import { ForgeModel } from '../../../model/equipment/ForgeModel';
import { neighbours } from '../../../model/neighbours';

/** Brings the four pieces of god equipment. */
export function contribute(): void {
  const known = () => [...(ForgeModel.ins.godEquipData?.values() ?? [])];
  const read = ([id, , order]: readonly number[]) => ({
    stage: order,
    level: ForgeModel.ins.getGodEquipLevelById(id),
  });
  // A lookup by an id that isn't known gives undefined.
  Object.assign(neighbours.forge, {
    getArtifacts: () => known().map(read),
    getArtifact: (id: number) =>
      known()
        .filter((piece) => piece[0] === id)
        .map(read)[0],
    godStage: (id: number) => ForgeModel.ins.godEquipData?.get(id)?.[2],
    getConfigByEquipId: (id: number) => ForgeModel.ins.getConfigByEquipId(id),
  });
}
