export { zh } from '../../../../texts/zh';
