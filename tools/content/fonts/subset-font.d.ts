/**
 * Narrows the package's types to WOFF2, the one format requested here.
 */
declare module 'subset-font' {
  function subsetFont(
    font: Buffer,
    text: string,
    options: { readonly targetFormat: 'woff2' },
  ): Promise<Buffer>;
  export = subsetFont;
}
