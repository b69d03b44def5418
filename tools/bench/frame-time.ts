/** Browsers round their clock, so a time is taken over many frames. */
const FRAMES = 10;
const ROUNDS = 30;

const breath = (): Promise<void> =>
  new Promise((resolve) => requestAnimationFrame(() => resolve()));

/** Script time of a frame in ms. The lower quartile: what else the machine does only ever adds. */
export async function frameTime(frame: (index: number) => void): Promise<number> {
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    await breath();
    const start = performance.now();
    for (let index = 0; index < FRAMES; index++) frame(round * FRAMES + index);
    times.push((performance.now() - start) / FRAMES);
  }
  return times.sort((a, b) => a - b)[ROUNDS >> 2] as number;
}
