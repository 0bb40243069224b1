import { GameTextLink } from '../../core/texts/GameTextLink';

/** Characters that are often used in advertisements to write phone numbers and account names, for example "①" for 1. */
const SUSPICIOUS =
  '０１２３４５６７８９⒈⒉⒊⒋⒌⒍⒎⒏⒐0123456789①②③④⑤⑥⑦⑧⑨УучЧзЗ一二三四五六七八九零oyＹｙＶＩＰVIPÝㄚ丫Ỵ外歪ヮヴΨ†♈♉⋌⊰⊱♑ψγη￥ゾソㄘフⅠ○フŸ┗▏Ｚ７Ｚ⑴⑵⑶⑷⑸⑹⑺⑻⑼㈠㈡㈢㈣㈤㈥㈦㈧㈨㈩ⅵýÝýρ语音频ОƧƨЗзЗЧчƼƽЅбвワ０iljＯ';
/** In a strict test, a message with this number of suspicious characters is an advertisement. */
const STRICT_LIMIT = 2;
/** In a normal test, a message with this number of suspicious characters is an advertisement. */
const LIMIT = 4;

/** Recognises advertisements by their phone numbers and account names. */
export class ChatFilter {
  private readonly suspicious = new Set(
    [...SUSPICIOUS].flatMap((character) => [character, character.toLowerCase(), character.toUpperCase()]),
  );

  isRuvoMessage(text: string, strict = false): boolean {
    let plain = text;
    if (GameTextLink.isSysFormat(plain)) plain = plain.replace(/@ZEL.*?LEZ@/gis, '');
    // Remove the codes of emojis first, because they contain digits.
    plain = plain.replace(/#\/\(a\d*\)/gi, '');
    const isNumber = !Number.isNaN(Number(plain));
    if (plain.includes('jointeam') || isNumber) return false;
    const count = [...plain].filter((character) => this.suspicious.has(character)).length;
    return count >= (strict ? STRICT_LIMIT : LIMIT);
  }
}
