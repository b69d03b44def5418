export { pigMotion } from '../../../../art/piggy-bank';
