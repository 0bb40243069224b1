import type { EnumPlayerAction } from '../../core/enums';
import { GConst } from '../../core/GConst';
import type { Cell } from '../../grid/AStar';
import { ActMyseflManager } from '../../play/actions/ActMyseflManager';

/** A link that leads to a cell of a map. */
interface WalkLink {
  /** Map, column, row, target and skill. */
  parts: readonly string[];
  /** The cells to walk over; empty if the way must still be found. */
  way: readonly unknown[];
  /** Another link, which takes the player there without a walk; '' for none. */
  jump: string;
}

const wholeNumber = (text: string | undefined) => Number.parseInt(text ?? '', 10) || 0;

/** Lets the player walk to the cell that a link names, and do there what `action` says. */
export function walkTo(action: EnumPlayerAction, { parts, way, jump }: WalkLink): void {
  const [map, x, y, target, skill] = parts.map(wholeNumber);
  const cells = way.length > 0 ? (way as readonly Cell[]) : null;
  ActMyseflManager.ins().executeAction(action, map, x, y, target, skill, cells, { jump });
}

/** Lets the player walk to an NPC. The last part of the link is the NPC's id. */
export function walkToNpc(action: EnumPlayerAction, link: WalkLink): void {
  GConst.curAutoTraceNpcId = wholeNumber(link.parts.at(-1));
  walkTo(action, link);
}
