const FEN_PER_DIAMOND = 10;

export const toFen = (yuan: number): number => Math.round(yuan * 100);

/** Returns the diamonds that replace a payment whose goods are no longer available. */
export const compensationDiamonds = (paidFen: number): number =>
  Math.ceil(paidFen / FEN_PER_DIAMOND);

/**
 * Returns a price as text, such as "￥6" or "￥6.48". It is never rounded, because the player pays
 * exactly the price that is shown.
 */
export function formatPrice(yuan: number): string {
  const fen = toFen(yuan);
  return `￥${(fen / 100).toFixed(fen % 100 === 0 ? 0 : 2)}`;
}
