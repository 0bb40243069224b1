import { GameTextLink } from '../../core/texts/GameTextLink';

/** Digits, and characters that advertisers use in place of digits and letters to write phone numbers and accounts. */
const SUSPICIOUS =
  '０１２３４５６７８９⒈⒉⒊⒋⒌⒍⒎⒏⒐0123456789①②③④⑤⑥⑦⑧⑨УучЧзЗ一二三四五六七八九零oyＹｙＶＩＰVIPÝㄚ丫Ỵ外歪ヮヴΨ†♈♉⋌⊰⊱♑ψγη￥ゾソㄘフⅠ○フŸ┗▏Ｚ７Ｚ⑴⑵⑶⑷⑸⑹⑺⑻⑼㈠㈡㈢㈣㈤㈥㈦㈧㈨㈩ⅵýÝýρ语音频ОƧƨЗзЗЧчƼƽЅбвワ０iljＯ';
/** Number of suspicious characters from which on a line is an advertisement, in a strict test. */
const STRICT_LIMIT = 2;
/** The same number in an ordinary test. */
const LIMIT = 4;

/** Recognises lines that advertise phone numbers and accounts. */
export class ChatFilter {
  private readonly suspicious = new Set(
    [...SUSPICIOUS].flatMap((character) => [character, character.toLowerCase(), character.toUpperCase()]),
  );

  isRuvoMessage(text: string, strict = false): boolean {
    let plain = text;
    if (GameTextLink.isSysFormat(plain)) plain = plain.replace(/@ZEL.*?LEZ@/gis, '');
    // Codes of emojis contain digits.
    plain = plain.replace(/#\/\(a\d*\)/gi, '');
    const isNumber = !Number.isNaN(Number(plain));
    if (plain.includes('jointeam') || isNumber) return false;
    const count = [...plain].filter((character) => this.suspicious.has(character)).length;
    return count >= (strict ? STRICT_LIMIT : LIMIT);
  }
}
