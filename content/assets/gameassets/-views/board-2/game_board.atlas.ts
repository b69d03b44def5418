export { boardEffects } from '../../../../art/board-effects';
