import { type AttRow, getAttAry } from '../../../model/item/attributeRows';

/** The attributes that a companion, a card or the formation gives to the player's job. */
export const heroAttributes = (source: object): AttRow[] => getAttAry(source, true, false, '-');

/** Name of an attribute. Short names are spread to the width of four characters, so that the values line up. */
export const labelOf = ({ name, name2 }: AttRow): string => (name2 || name).trim();
