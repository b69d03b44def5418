import { kitTexts } from './kit';

/** All texts of the game by key. "&0", "&1" … stand for what the game fills in. */
export const zh: Readonly<Record<string, string>> = { ...kitTexts };
