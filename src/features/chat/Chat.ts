import { ResUrl } from '../../core/ResUrl';

/** Number of emojis that the player can choose from. */
const FACES = 25;

/** Channels, limits, colours and emojis of the chat. The server uses the same numbers for the channels. */
export const Chat = {
  /** The tab that shows the messages of all channels. Nobody can write to it. */
  CHAT_CHANNEL_ALL: 0,
  /** Messages that only players nearby can read. */
  CHAT_CHANNEL_NORMAL: 1,
  CHAT_CHANNEL_WORLD: 2,
  CHAT_CHANNEL_TEAM: 3,
  /** Messages for members of the player's guild. */
  CHAT_CHANNEL_FACTION: 4,
  CHAT_CHANNEL_TRUMPET: 5,
  /** Private messages between two players. */
  CHAT_CHANNEL_PEOPLE: 8,
  CHAT_CHANNEL_SYSTEM: 9,
  /** Messages for the players of several servers. */
  CHAT_CHANNEL_SPANBATTLE: 18,
  CHAT_CHANNEL_LEAGUE: 44,
  CHAT_CHANNEL_GM: 50,
  CHAT_CHANNEL_MINE_CAMP: 61,
  CHAT_CHANNEL_WORLD_CAMP: 62,

  /** When a channel has more messages than this, the oldest ones are deleted. */
  MAX_INFO_HISTORY: 30,
  /** How many messages remain after the oldest ones were deleted. */
  MAX_RETAIN: 20,

  SENDER_COLOR: '#38E1FF',
  SELFR_COLOR: '#EDE47B',
  CHAT_COLOR_61: '#00B600',
  CHAT_COLOR_62: '#F08300',

  FACES,
  /** The text that stands for an emoji in a message. Emojis are numbered from 1. */
  faceCode: (face: number): string => `#/(a${face})`,
  /** The address of an emoji's picture. */
  faceUrl: (face: number): string => ResUrl.getUiImageUrl(`exprs${face}`, 'chat'),

  /** Replaces the emoji codes in a text with pictures. */
  convertE: (text: string): string =>
    text.replace(/#\/\(a(\d+)\)/gi, (code, digits: string) => {
      const face = Number(digits);
      if (face < 1 || face > FACES) return code;
      return `<img src='${Chat.faceUrl(face)}' style='height:22;width:22'/>`;
    }),
} as const;
