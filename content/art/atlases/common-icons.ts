/**
 * Icons that code asks the common atlas for, by their names in @iconify-json/fluent-emoji. A prefab
 * needs no entry here: it names any icon of the package, and that comes with its bundle. Never one
 * with writing in it, nor alcohol, gambling or weapons; the shop is drawn in `icon-picture.ts`.
 */
export const commonIcons = ['coin', 'gem-stone', 'high-voltage', 'star', 'wrapped-gift'] as const;
