import type { EnumPlayerAction } from '../../core/enums';
import type { Cell } from '../../grid/AStar';
import { ActMyseflManager } from '../../play/actions/ActMyseflManager';

const whole = (text: string | undefined) => Number.parseInt(text ?? '', 10) || 0;

/** Has the own player walk to where a link leads, and do there what it says. */
export function walk(
  action: EnumPlayerAction,
  parts: readonly string[],
  paths: readonly unknown[],
  jump: string,
): void {
  const [map, x, y, target, skill] = parts.map(whole);
  const way = paths.length > 0 ? (paths as readonly Cell[]) : null;
  ActMyseflManager.ins().executeAction(action, map, x, y, target, skill, way, { jump });
}
