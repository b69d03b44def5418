/** Models ask for a save here; the player manager, which stands above them, does it. */
export const saveRequest = { ask: (): void => {} };
