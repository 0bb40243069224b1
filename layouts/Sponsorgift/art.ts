import type { Art } from '../../drawing/art';
import { art, down, text, tone } from '../../drawing/paint';
import { moods, poster } from '../art/posters';
import { present } from '../art/welfare';

/** Words in golden letters. */
const words = (letters: string, width: number, height: number, size: number): Art =>
  art(width, height, (pen, w, h) => {
    const gold = down(pen, h / 2 - size / 2, h / 2 + size / 2, ['#fff3c9', tone.gold, '#d99a3c']);
    text(pen, letters, w / 2, h / 2 + 1, size, gold, '#3b1606', 5);
  });

export const pictures: Record<string, Art> = {
  stage: poster(400, 502, moods.violet, () => {}, [0.5, 0.5]),
  words: poster(474, 96, moods.red),
  present: art(68, 68, present),
  bg_schl_text1: words('首充即享 首日豪礼', 430, 48, 30),
  bg_schl_text2: words('次日登录 好礼再领', 430, 48, 30),
  bg_schl_text3: words('三日圆满 称霸雾岭', 430, 48, 30),
  // The name and the effects of the companion. The number beside them comes from the table of the gifts.
  bg_sc_text1: words('青鸾', 280, 44, 30),
  bg_sc_text11: words('疾风回旋 群战无双', 280, 30, 20),
  bg_sc_text21: words('全属性', 160, 30, 20),
};
