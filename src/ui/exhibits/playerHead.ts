import { ResUrl } from '../../core/ResUrl';
import type { PictureLoader } from '../../toolkit';

/** Shows a player's head; of one whose job is unknown, whatever stands there. */
export function showHead(loader: PictureLoader, { sex = 1, job }: { sex?: number; job: number }): void {
  if (job) loader.url = ResUrl.getUiImageUrl(`${sex > 0 ? sex : 1}_${job}`, 'main');
}
