import { ResUrl } from '../../core/ResUrl';
import type { PictureLoader } from '../../toolkit';

/** Shows the portrait for a player's sex and job. If his job is unknown (0), the old picture stays. */
export function showHead(loader: PictureLoader, { sex = 1, job }: { sex?: number; job: number }): void {
  if (job) loader.url = ResUrl.getUiImageUrl(`${sex > 0 ? sex : 1}_${job}`, 'main');
}
