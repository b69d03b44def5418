/**
 * Icons that code takes from the common atlas, by their names in @iconify-json/fluent-emoji. A
 * prefab needs no entry here: it can name any icon of the package, and the build packs that icon
 * into the prefab's bundle. Never use an icon with writing in it, nor alcohol, gambling or weapons.
 * The shop's icon is drawn in `icon-picture.ts` instead.
 */
export const commonIcons = ['coin', 'gem-stone', 'high-voltage', 'star', 'wrapped-gift'] as const;
