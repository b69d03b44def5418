import { AudioPath } from '../../core/audio-path';
import { type Point, uiSound } from '../../engine';
import type { Outcome } from '../guide-data';
import type { GuideActionKind } from '../ports';

/**
 * An action whose effect follows a tap on the step's first target, or comes at once in an `Auto`
 * row. The effect gets the arguments of the step text; the guide waits for its promise. The tap sounds
 * as the button below the overlay would, which gets no touch; `sound` is empty if it does get one.
 */
export const tapAction =
  (
    effect: (...args: string[]) => Outcome,
    sound: string = AudioPath.SFX_BUTTONPRESS,
  ): GuideActionKind =>
  (guide, ...args) => {
    const execute = () => guide.execute(() => effect(...args));
    const tap = () => {
      if (sound) uiSound.play(sound);
      execute();
    };
    const hits = (point: Readonly<Point>) => guide.isLocationInsideRectAtIndex(point, 0);
    return {
      onTutorialRunActions: execute,
      onTutorialTouch: (point) => hits(point) && tap(),
      // A thumb that slips a little has tapped all the same.
      onTutorialDragEnd: (start, end) => hits(start) && hits(end) && tap(),
    };
  };
