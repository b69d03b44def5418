/**
 * Real-name check, which can limit how long players play and how much they pay. This implementation
 * limits nothing, because the guests of a browser build have no name that could be checked.
 */
export class AntiAddictionFlow {
  /** Resolves if the player may play, and rejects otherwise. */
  static async start(_userId: string, _isNew: boolean): Promise<void> {}
  static countingPlayGameTime(): void {}
  /** Resolves if the player may spend `_price` yuan, and rejects otherwise. */
  static async checkPay(_price: number): Promise<void> {}
}
