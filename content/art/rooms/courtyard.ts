import { sketch } from './sketch';

export const courtyard = sketch(1060009);
