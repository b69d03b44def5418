import { clock } from '../../src/engine';
import { timeOf } from './measure';

/**
 * Returns the milliseconds of script per frame, as an average over this number of frames. Calls
 * `act` before each frame.
 */
export async function timeOfFrame(
  frames: number,
  runs: number,
  act: (frame: number) => void = () => {},
): Promise<number> {
  const play = () => {
    for (let frame = 0; frame < frames; frame++) {
      act(frame);
      clock.runFrame(1 / 60);
    }
  };
  return (await timeOf(play, runs)) / frames;
}
