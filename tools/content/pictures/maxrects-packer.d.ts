/** The package's main file can't be imported by Node as a module; this one can, but has no types. */
declare module 'maxrects-packer/dist/maxrects-packer.mjs' {
  export * from 'maxrects-packer';
}
