/*
 * Compares the sorted paths of the audio assets with the sounds that the sources name and the
 * music of the cups, so a missing file fails just like an unused one.
 */
import { expect, test } from 'vitest';
import { cups } from '../../content/tables/cup-board';
import { AudioPath, cupMusic } from '../../src/core/audio-path';
import { setHost, stage } from '../../src/engine';
import { assetPaths, PictureHost } from '../../tools/picture/content';
import { readGameSources } from '../support/game-sources';

const host = new PictureHost({ width: 750, height: 1334 });
setHost(host);
await stage.open();
await host.loadBundlesFontsAndTexts();

test('every sound that the game plays has a file, and every sound file is played', () => {
  // A name counts after `AudioPath.` or after a quote, so sounds that are passed as strings are
  // found too.
  const named = new Set(
    readGameSources().flatMap((file) =>
      [...file.matchAll(/(?:AudioPath\.|')([A-Z]\w+)/g)].map(([, name]) => name),
    ),
  );
  const played = [
    ...Object.entries(AudioPath).flatMap(([name, path]) => (named.has(name) ? path : [])),
    ...cups.flatMap(({ id }) => cupMusic(id) ?? []),
  ];
  expect(assetPaths('audio')).toEqual(played.toSorted());
});
