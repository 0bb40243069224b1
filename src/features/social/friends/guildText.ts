/** The name of a player's guild in brackets, or a text that says that he has none. */
export const guildText = (faction: string): string => (faction ? `[${faction}]` : '暂无');
