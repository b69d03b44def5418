const initialState = () => ({
  /**
   * Resolves when the player has answered the dialog that a reply opened. Null if there is no such
   * dialog.
   */
  tipAnswered: null as Promise<void> | null,
  /** Whether the server allows purchases with money. */
  serverPayFlag: false,
  /** Whether the first purchase of energy is free. */
  hasFirstFree: false,
});

/** What the server's replies have said since the game started. */
export const stateFromReplies = initialState();

/** Called when the game has ended, because the next game asks the server again. */
export const resetStateFromReplies = (): void =>
  void Object.assign(stateFromReplies, initialState());
