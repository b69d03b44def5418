/** Browsers round their clock, so a time is taken over many frames. */
const FRAMES = 10;
const ROUNDS = 30;

type Frame = (index: number) => void;

const breath = (): Promise<void> =>
  new Promise((resolve) => requestAnimationFrame(() => resolve()));

/** Script time of a frame in ms. The lower quartile: what else the machine does only ever adds. */
export const frameTime = async (frame: Frame): Promise<number> =>
  (await frameTimes(frame))[0] as number;

/** For times that are compared: they are taken by turns, so that all have the same company. */
export async function frameTimes(...frames: Frame[]): Promise<number[]> {
  const times = frames.map((): number[] => []);
  for (let round = 0; round < ROUNDS; round++) {
    for (const [which, frame] of frames.entries()) {
      await breath();
      const start = performance.now();
      for (let index = 0; index < FRAMES; index++) frame(round * FRAMES + index);
      times[which]?.push((performance.now() - start) / FRAMES);
    }
  }
  return times.map((all) => all.sort((a, b) => a - b)[ROUNDS >> 2] as number);
}
