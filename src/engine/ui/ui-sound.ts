/** The game sets what plays a widget's sound, so that widgets need not know where sounds are. */
export const uiSound = {
  play: (_name: string, _volume?: number): void => {},
};
