import { sketch } from './sketch';

export const study = sketch(1060005);
