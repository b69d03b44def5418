import { sketch } from './sketch';

export const bathroom = sketch(1060004);
