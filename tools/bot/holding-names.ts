/* Names in the books of what the server changes too, besides resources and items. */

export const CANDY = 'candy';
export const card = (cardId: string): string => `card ${cardId}`;
export const jigsawPieceName = (point: number): string => `jigsaw piece ${point}`;
