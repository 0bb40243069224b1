import { GameTextLink } from '../../core/texts/GameTextLink';

/** Digits, letters and signs that contact numbers are spelled with to get past a filter. */
const LOOKALIKES =
  '０１２３４５６７８９⒈⒉⒊⒋⒌⒍⒎⒏⒐0123456789①②③④⑤⑥⑦⑧⑨УучЧзЗ一二三四五六七八九零oyＹｙＶＩＰVIPÝㄚ丫Ỵ外歪ヮヴΨ†♈♉⋌⊰⊱♑ψγη￥ゾソㄘフⅠ○フŸ┗▏Ｚ７Ｚ⑴⑵⑶⑷⑸⑹⑺⑻⑼㈠㈡㈢㈣㈤㈥㈦㈧㈨㈩ⅵýÝýρ语音频ОƧƨЗзЗЧчƼƽЅбвワ０iljＯ';
const STRICT = 2;
const LOOSE = 4;

/** Recognises lines that advertise contact numbers. */
export class ChatFilter {
  private readonly set = new Set(
    [...LOOKALIKES].flatMap((char) => [char, char.toLowerCase(), char.toUpperCase()]),
  );

  isRuvoMessage(text: string, strict = false): boolean {
    let plain = text;
    if (GameTextLink.isSysFormat(plain)) plain = plain.replace(/@ZEL.*?LEZ@/gis, '');
    plain = plain.replace(/#\/\(a\d*\)/gi, '');
    if (plain.includes('jointeam') || !Number.isNaN(Number(plain))) return false;
    const found = [...plain].filter((char) => this.set.has(char)).length;
    return found >= (strict ? STRICT : LOOSE);
  }
}
