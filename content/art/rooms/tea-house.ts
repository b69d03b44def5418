import { sketch } from './sketch';

export const teaHouse = sketch(1060007);
