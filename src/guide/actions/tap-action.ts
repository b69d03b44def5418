import { AudioPath } from '../../core/audio-path';
import { type Point, uiSound } from '../../engine';
import type { Outcome } from '../guide-data';
import type { GuideActionKind } from '../ports';

/**
 * Creates an action that runs `effect` when the player taps the step's first target, or at once in
 * an `Auto` row. `effect` gets the arguments from the step's text, and the guide waits for its
 * promise. The overlay keeps the touch from the button below, so the action plays the button's
 * sound itself. Pass an empty `sound` if the button does get the touch.
 */
export const tapAction =
  (
    effect: (...args: string[]) => Outcome,
    sound: string = AudioPath.SFX_BUTTONPRESS,
  ): GuideActionKind =>
  (guide, ...args) => {
    const execute = () => guide.runThenContinue(() => effect(...args));
    const tap = () => {
      if (sound) uiSound.play(sound);
      execute();
    };
    const hits = (point: Readonly<Point>) => guide.isLocationInsideRectAtIndex(point, 0);
    return {
      onTutorialRunActions: execute,
      onTutorialTouch: (point) => hits(point) && tap(),
      // If the thumb slips a little, this still counts as a tap.
      onTutorialDragEnd: (start, end) => hits(start) && hits(end) && tap(),
    };
  };
