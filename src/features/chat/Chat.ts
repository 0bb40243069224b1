import { ResUrl } from '../../core/ResUrl';

/** Number of emojis. */
const FACES = 25;

/** Channels, limits, colours and emojis of the chat. */
export const Chat = {
  /** All channels together. No line is sent on this channel. */
  CHAT_CHANNEL_ALL: 0,
  /** Players nearby. */
  CHAT_CHANNEL_NORMAL: 1,
  CHAT_CHANNEL_WORLD: 2,
  CHAT_CHANNEL_TEAM: 3,
  /** The player's guild. */
  CHAT_CHANNEL_FACTION: 4,
  CHAT_CHANNEL_TRUMPET: 5,
  /** Private lines between two players. */
  CHAT_CHANNEL_PEOPLE: 8,
  CHAT_CHANNEL_SYSTEM: 9,
  /** Players of several servers. */
  CHAT_CHANNEL_SPANBATTLE: 18,
  CHAT_CHANNEL_LEAGUE: 44,
  CHAT_CHANNEL_GM: 50,
  CHAT_CHANNEL_MINE_CAMP: 61,
  CHAT_CHANNEL_WORLD_CAMP: 62,

  /** When a channel has more lines than this, the oldest ones are removed. */
  MAX_INFO_HISTORY: 30,
  /** Number of lines that are left then. */
  MAX_RETAIN: 20,

  SENDER_COLOR: '#38E1FF',
  SELFR_COLOR: '#EDE47B',
  CHAT_COLOR_61: '#00B600',
  CHAT_COLOR_62: '#F08300',

  FACES,
  /** The code of an emoji in a line. Emojis are numbered from 1. */
  faceCode: (face: number): string => `#/(a${face})`,
  /** The address of an emoji's picture. */
  faceUrl: (face: number): string => ResUrl.getUiImageUrl(`exprs${face}`, 'chat'),

  /** Replaces the codes of emojis by pictures. */
  convertE: (text: string): string =>
    text.replace(/#\/\(a(\d+)\)/gi, (code, digits: string) => {
      const face = Number(digits);
      if (face < 1 || face > FACES) return code;
      return `<img src='${Chat.faceUrl(face)}' style='height:22;width:22'/>`;
    }),
} as const;
