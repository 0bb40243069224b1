import { type AttRow, getAttAry } from '../../../model/item/attributeRows';

/** The attributes that a companion, a card or the formation gives to the player's job. */
export const heroAttributes = (source: object): AttRow[] => getAttAry(source, true, false, '-');

/** Name of an attribute, spread to four characters where the tables have such a name. */
export const labelOf = ({ name, name2 }: AttRow): string => (name2 || name).trim();
