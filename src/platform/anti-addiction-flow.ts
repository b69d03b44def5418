/**
 * The real-name check, and the limits that it sets to playing and paying. The guests of a browser
 * build have no name that could be checked, so nothing is limited.
 */
export class AntiAddictionFlow {
  /** Settles when the player may play; fails when not. */
  static async start(_userId: string, _isNew: boolean): Promise<void> {}
  static countingPlayGameTime(): void {}
  /** Settles when the player may spend that much, in yuan; fails when not. */
  static async checkPay(_price: number): Promise<void> {}
}
