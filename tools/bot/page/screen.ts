import { clock } from '../../../src/engine';
import type { GameHost } from './game-host';

const kinds = {
  'pointer-down': 'pointerdown',
  'pointer-move': 'pointermove',
  'pointer-up': 'pointerup',
} as const;

/** What the bot's finger touches: it goes the way of all fingers, through the page. */
export class Screen {
  readonly host = {
    events: {
      emit: (kind: keyof typeof kinds, pointerId: number, clientX: number, clientY: number) => {
        const pointer = { pointerId, pointerType: 'touch', isPrimary: true };
        const event = new PointerEvent(kinds[kind], { ...pointer, clientX, clientY });
        this.canvas.dispatchEvent(event);
      },
    },
  };
  private readonly canvas: HTMLCanvasElement;

  constructor({ surface }: GameHost) {
    this.canvas = surface.canvas;
  }

  /** Lets time pass in frames of a sixtieth of a second. */
  wait(seconds: number): void {
    for (let frame = 0; frame < Math.max(1, Math.round(seconds * 60)); frame++) clock.step(1 / 60);
  }
}
