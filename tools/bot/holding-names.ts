/*
 * Names in the books for things that the server can also change. Resources and items aren't listed
 * here.
 */

export const CANDY = 'candy';
export const cardHoldingName = (cardId: string): string => `card ${cardId}`;
export const jigsawHoldingName = (point: number): string => `jigsaw piece ${point}`;
