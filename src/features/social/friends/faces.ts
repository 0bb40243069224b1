import { ResUrl } from '../../../core/ResUrl';
import type { PictureLoader } from '../../../toolkit';
import type { FriendVo } from './FriendVo';

/** Shows a player's head; of one whose job is unknown, whatever stands there. */
export function showHead(loader: PictureLoader, { sex, job }: Pick<FriendVo, 'sex' | 'job'>): void {
  if (job) loader.url = ResUrl.getUiImageUrl(`${sex || 1}_${job}`, 'main');
}

export const guildText = (faction: string): string => (faction ? `[${faction}]` : '暂无');
