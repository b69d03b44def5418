const FEN_PER_DIAMOND = 10;

export const toFen = (yuan: number): number => Math.round(yuan * 100);

/** What a payment is worth whose goods can't be had any more. */
export const diamondsFor = (fen: number): number => Math.ceil(fen / FEN_PER_DIAMOND);

/** "￥6" or "￥6.48": never rounded, because the price shown is the price taken. */
export function formatPrice(yuan: number): string {
  const fen = toFen(yuan);
  return `￥${(fen / 100).toFixed(fen % 100 === 0 ? 0 : 2)}`;
}
