import { clock } from '../../src/engine';
import { timeOf } from './measure';

/** Script time of a frame in ms, over so many of them. `act` comes before each. */
export async function timeOfFrame(
  frames: number,
  runs: number,
  act: (frame: number) => void = () => {},
): Promise<number> {
  const play = () => {
    for (let frame = 0; frame < frames; frame++) {
      act(frame);
      clock.step(1 / 60);
    }
  };
  return (await timeOf(play, runs)) / frames;
}
