/** A group's cards by position. The server reads and writes the same text. */
export interface GroupCards {
  readonly cardStateList: number[];
  readonly cardCountList: number[];
}

/** From "102|2,0,1": a digit for each card's state, then the counts. */
export function parseCardGroupRowData(data = ''): GroupCards {
  const [states = '', counts = ''] = data.split('|');
  return {
    cardStateList: [...states].map(toCount),
    cardCountList: counts ? counts.split(',').map(toCount) : [],
  };
}

export const writeCardGroupRowData = ({ cardStateList, cardCountList }: GroupCards): string =>
  `${cardStateList.join('')}|${cardCountList.join(',')}`;

/** The order of a group's positions. */
export const byRisingId = (a: { readonly id: string }, b: { readonly id: string }): number =>
  Number(a.id) - Number(b.id);

const toCount = (text: string): number => Math.max(0, Number.parseInt(text, 10) || 0);
