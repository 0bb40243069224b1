import type { UI_ChatItem } from '../../../gen/Email';
import { RoleModel } from '../../../model/role/RoleModel';
import type { LinkInfo, RichText } from '../../../toolkit';
import { showHead } from '../../../ui/exhibits/playerHead';
import { followChatLink } from '../../chat/chatLinks';
import { regMessage } from '../../chat/chatMarkup';
import type { FriendVo, PrivateMessage } from './FriendVo';

/** Largest width of a message in pixels. A longer message is broken into several lines. */
const MAX_WIDTH = 275;
/** Pixels between a message and the edge of its bubble. */
const PADDING = 8;
/** Pixels between a message's bubble and the next message. */
const SPACE_BELOW = 8;
const MIN_ROW_HEIGHT = 58;

const linkOwner = {};
const followLink = ({ href }: LinkInfo) => followChatLink(href);

/** Writes a message into its text field, and makes the field as wide as the message needs. */
function fitText(row: UI_ChatItem, text: RichText, message: string): void {
  // `m_wtxt` is a hidden field that never breaks lines. It measures the width of the message.
  row.m_wtxt.text = message;
  text.width = Math.min(Math.ceil(row.m_wtxt.width) + 1, MAX_WIDTH);
  text.text = message;
}

/** Shows a message of a private chat. The own player's messages are on the right, the partner's on the left. */
export function showChatLine(row: UI_ChatItem, line: PrivateMessage, partner: FriendVo): void {
  const { info } = RoleModel.ins();
  const message = regMessage(line.message, false).replace(/<\/?u>/g, '');
  const [text, bubble] = line.isme ? [row.m_rdesc, row.m_ownBg] : [row.m_ldesc, row.m_otherBg];
  row.m_c1.selectedIndex = line.isme ? 1 : 0;
  if (line.isme) row.m_rightname.text = info.name;
  else row.m_leftname.text = partner.name;
  showHead(row.m_headLoad, line.isme ? info : partner);
  const right = text.x + text.width;
  fitText(row, text, message);
  if (line.isme) text.x = right - text.width;
  text.unlisten('link', linkOwner, followLink).listen('link', linkOwner, followLink);
  bubble.setXY(text.x - PADDING, text.y - PADDING + 1);
  bubble.setSize(text.width + PADDING * 2, text.height + PADDING * 2 - 2);
  row.height = Math.max(text.y + text.height + PADDING + SPACE_BELOW, MIN_ROW_HEIGHT);
}
