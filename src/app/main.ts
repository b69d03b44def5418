declare global {
  interface Window {
    /** What tests and tools may ask of the running game. */
    game?: { ready: boolean };
  }
}

const canvas = document.querySelector<HTMLCanvasElement>('#game');
const context = canvas?.getContext('2d');
if (!canvas || !context) throw new Error('The page has no canvas to draw on.');

canvas.width = canvas.clientWidth * devicePixelRatio;
canvas.height = canvas.clientHeight * devicePixelRatio;
const dusk = context.createLinearGradient(0, 0, 0, canvas.height);
dusk.addColorStop(0, '#ffe2a8');
dusk.addColorStop(1, '#f2955c');
context.fillStyle = dusk;
context.fillRect(0, 0, canvas.width, canvas.height);
window.game = { ready: true };

export {};
