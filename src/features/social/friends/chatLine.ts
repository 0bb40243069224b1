import type { UI_ChatItem } from '../../../gen/Email';
import { RoleModel } from '../../../model/role/RoleModel';
import type { LinkInfo, RichText } from '../../../toolkit';
import { showHead } from '../../../ui/exhibits/playerHead';
import { followChatLink } from '../../chat/chatLinks';
import { regMessage } from '../../chat/chatMarkup';
import type { FriendVo, PrivateMessage } from './FriendVo';

const MOST_WIDTH = 275;
const PAD = 8;
const BELOW = 8;
const LEAST_HEIGHT = 58;

const owner = {};
const follow = ({ href }: LinkInfo) => followChatLink(href);

/** Fits the words, at most up to the width from which on they wrap. */
function wrap(row: UI_ChatItem, text: RichText, message: string, right?: number): void {
  row.m_wtxt.text = message;
  text.width = Math.min(Math.ceil(row.m_wtxt.width) + 1, MOST_WIDTH);
  text.text = message;
  if (right !== undefined) text.x = right - text.width;
}

/** Shows a line of a private chat: the own ones stand at the right. */
export function showChatLine(row: UI_ChatItem, line: PrivateMessage, partner: FriendVo): void {
  const { info } = RoleModel.ins();
  const message = regMessage(line.message, false).replace(/<\/?u>/g, '');
  const [text, back] = line.isme ? [row.m_rdesc, row.m_ownBg] : [row.m_ldesc, row.m_otherBg];
  row.m_c1.selectedIndex = line.isme ? 1 : 0;
  if (line.isme) row.m_rightname.text = info.name;
  else row.m_leftname.text = partner.name;
  showHead(row.m_headLoad, line.isme ? info : partner);
  wrap(row, text, message, line.isme ? text.x + text.width : undefined);
  text.unlisten('link', owner, follow).listen('link', owner, follow);
  back.setXY(text.x - PAD, text.y - PAD + 1);
  back.setSize(text.width + PAD * 2, text.height + PAD * 2 - 2);
  row.height = Math.max(text.y + text.height + PAD + BELOW, LEAST_HEIGHT);
}
