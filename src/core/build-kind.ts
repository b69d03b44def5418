/**
 * What this build was made for. The app sets it once from a constant that is compiled in, because a
 * settings file could be damaged or replaced, and a release build must never show the testers'
 * tools.
 */
export const buildKind = { release: false };
