import { notices } from '../../core/notices';
import { Host } from '../../engine';

/** Opens a page of the publisher. Shows a message if the address is empty, because the operator hasn't set it. */
export function openSite(address: string): void {
  if (!Host.openWeb(address)) notices.tip('该页面暂未开放');
}
