/**
 * Seconds that the echoes take between the walls. None is a multiple of another, so that the echoes
 * don't coincide.
 */
const ways = [0.0297, 0.0371, 0.0411, 0.0437];
const scatter = [0.005, 0.0017];

/**
 * Adds the echo of a small, warm room, which loses high frequencies with each reflection. A loop is
 * played through the room twice, and only the second time counts: its start then contains the echo
 * of its end.
 */
export function addReverb(
  left: Float32Array,
  right: Float32Array,
  rate: number,
  share: number,
  loop: boolean,
): void {
  if (share === 0) return;
  // Echoes reach the right ear slightly later, which makes the room sound wide.
  for (const [channel, longer] of [
    [left, 0],
    [right, 0.0011],
  ] as const) {
    const walls = ways.map((way) => new Echo(Math.round((way + longer) * rate), 0.8, 0.45));
    const edges = scatter.map((way) => new Scatter(Math.round((way + longer) * rate)));
    const dry = channel.slice();
    for (let round = loop ? 0 : 1; round < 2; round++) {
      for (let i = 0; i < dry.length; i++) {
        const value = dry[i] as number;
        let wet = 0;
        for (const wall of walls) wet += wall.processSample(value);
        for (const edge of edges) wet = edge.processSample(wet);
        channel[i] = value * (1 - share * 0.4) + wet * share * 0.35;
      }
    }
  }
}

class Echo {
  private readonly line: Float32Array;
  private place = 0;
  private dull = 0;

  constructor(
    length: number,
    private readonly kept: number,
    private readonly damping: number,
  ) {
    this.line = new Float32Array(length);
  }

  processSample(value: number): number {
    const out = this.line[this.place] as number;
    this.dull = out * (1 - this.damping) + this.dull * this.damping;
    this.line[this.place] = value + this.dull * this.kept;
    this.place = (this.place + 1) % this.line.length;
    return out;
  }
}

/** Blurs separate echoes into a continuous sound, without emphasising any frequency. */
class Scatter {
  private readonly line: Float32Array;
  private place = 0;

  constructor(length: number) {
    this.line = new Float32Array(length);
  }

  processSample(value: number): number {
    const late = this.line[this.place] as number;
    this.line[this.place] = value + late * 0.5;
    this.place = (this.place + 1) % this.line.length;
    return late - value * 0.5;
  }
}
