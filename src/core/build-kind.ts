/**
 * Set once by the app from what the build was made for. It is no setting of a file that can be
 * damaged or replaced: a release build never shows the tools of testers.
 */
export const buildKind = { release: false };
