import { notices } from '../../core/notices';
import { Host } from '../../engine';

/** Opens a page of the publisher's, and says so when the operator hasn't named it. */
export function openSite(address: string): void {
  if (!Host.openWeb(address)) notices.tip('该页面暂未开放');
}
