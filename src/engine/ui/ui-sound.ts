/**
 * Plays the sounds of widgets. The game sets this function, so that widgets needn't know where
 * sounds are.
 */
export const uiSound = {
  play: (_name: string, _volume?: number): void => {},
};
