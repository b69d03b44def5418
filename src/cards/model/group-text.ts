/**
 * The saved states and counts of a group's cards, by their position. The game and the server read
 * and write them in the same format.
 */
export interface GroupCards {
  readonly cardStateList: number[];
  readonly cardCountList: number[];
}

/**
 * Parses a text such as "102|2,0,1": one digit for the state of each card, and then their counts.
 */
export function parseCardGroupRowData(savedGroup = ''): GroupCards {
  const [states = '', counts = ''] = savedGroup.split('|');
  return {
    cardStateList: [...states].map(toCount),
    cardCountList: counts ? counts.split(',').map(toCount) : [],
  };
}

export const writeCardGroupRowData = ({ cardStateList, cardCountList }: GroupCards): string =>
  `${cardStateList.join('')}|${cardCountList.join(',')}`;

/** Sorts cards into the order in which their group saves them. */
export const compareIds = (a: { readonly id: string }, b: { readonly id: string }): number =>
  Number(a.id) - Number(b.id);

const toCount = (text: string): number => Math.max(0, Number.parseInt(text, 10) || 0);
