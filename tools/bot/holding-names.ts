/*
 * Names in the books for things that the server can also change. Resources and items aren't listed
 * here.
 */

export const CANDY = 'candy';
export const cardName = (cardId: string): string => `card ${cardId}`;
export const jigsawPieceName = (point: number): string => `jigsaw piece ${point}`;
