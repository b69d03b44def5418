/**
 * What the dialogs of the first start are put together from. They stand in an atlas of their own, so
 * that a new player doesn't wait for all the others.
 */
export const firstNames: ReadonlySet<string> = new Set([
  'window/panel',
  'ribbon/rose-320',
  'ribbon/rose-400',
  'round/close',
  'button/jade-88',
  'button/sky-88',
  'button/sky-62',
  'card/white',
  'disc',
  'pill/white',
  'icon/bell',
  'icon/clipboard',
  'icon/hourglass-not-done',
  'icon/house-with-garden',
  'icon/locked',
  'icon/memo',
  'icon/mobile-phone',
  'icon/scroll',
  'icon/wastebasket',
]);
