const initialState = () => ({
  /** Settles when the player has answered the dialog that a reply opened; null while there is none. */
  tipAnswered: null as Promise<void> | null,
  /** The server lets players buy. */
  serverPayFlag: false,
  /** The first purchase of energy is free. */
  hasFirstFree: false,
});

/** What replies have said so far. */
export const serverState = initialState();

/** The next game hears it anew. */
export const resetServerState = (): void => void Object.assign(serverState, initialState());
