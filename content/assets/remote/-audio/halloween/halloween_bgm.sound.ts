export { pumpkinTiptoe } from '../../../../sounds/pumpkin-tiptoe';
