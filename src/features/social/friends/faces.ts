/**
 * Puts a guild's name in brackets; an empty name gives '暂无'.
 */
export const guildText = (faction: string): string => (faction ? `[${faction}]` : '暂无');
