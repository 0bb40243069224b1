import { ResUrl } from '../../core/ResUrl';

const FACES = 25;

/** Numbers, limits and colours of the chat. */
export const Chat = {
  CHAT_CHANNEL_ALL: 0,
  CHAT_CHANNEL_NORMAL: 1,
  CHAT_CHANNEL_WORLD: 2,
  CHAT_CHANNEL_TEAM: 3,
  CHAT_CHANNEL_FACTION: 4,
  CHAT_CHANNEL_TRUMPET: 5,
  CHAT_CHANNEL_PEOPLE: 8,
  CHAT_CHANNEL_SYSTEM: 9,
  CHAT_CHANNEL_SPANBATTLE: 18,
  CHAT_CHANNEL_LEAGUE: 44,
  CHAT_CHANNEL_GM: 50,
  CHAT_CHANNEL_MINE_CAMP: 61,
  CHAT_CHANNEL_WORLD_CAMP: 62,

  /** Lines that a channel keeps, and those that are left when it is cut. */
  MAX_INFO_HISTORY: 30,
  MAX_RETAIN: 20,

  SENDER_COLOR: '#38E1FF',
  SELFR_COLOR: '#EDE47B',
  CHAT_COLOR_61: '#00B600',
  CHAT_COLOR_62: '#F08300',

  /** How many faces there are. */
  FACES,
  faceCode: (face: number): string => `#/(a${face})`,
  faceUrl: (face: number): string => ResUrl.getUiImageUrl(`exprs${face}`, 'chat'),

  /** Turns the codes of faces into pictures. */
  convertE: (text: string): string =>
    text.replace(/#\/\(a(\d+)\)/gi, (code, digits: string) => {
      const face = Number(digits);
      if (face < 1 || face > FACES) return code;
      return `<img src='${Chat.faceUrl(face)}' style='height:22;width:22'/>`;
    }),
} as const;
