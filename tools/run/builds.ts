/** What is made from sources before the game can run. Each may read what those before it made. */
export const builds = [
  { name: 'messages', script: 'tools/proto/build.ts' },
  { name: 'content', script: 'tools/content/build.ts' },
] as const;
