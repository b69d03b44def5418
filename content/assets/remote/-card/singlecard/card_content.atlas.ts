export { cardFrames } from '../../../../art/cards/frames';
