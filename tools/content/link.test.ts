/*
 * Tests the path from a prefab's references to finished bundles, with small assets made in memory.
 * Most tests link a prefab beside one atlas and one text table, then look at the reported faults
 * and at the linked asset, which is undefined after a fault. The others redirect kit pictures, or
 * group assets into bundles to compare their needs, versions and cycles.
 */
import { expect, test } from 'vitest';
import { label, node, ref, sprite } from '../../content/kit';
import { bundlePath } from '../../src/core/assets/bundle-path';
import type { NodeData } from '../../src/engine/assets/format';
import type { Asset } from './assets';
import { groupIntoBundles, type LinkedAsset, reportBundleCycles } from './bundles';
import { Faults } from './faults';
import { findKitPicture, redirectToKitAtlases } from './kit-atlases';
import { linkAssets } from './link';
import { assetFolder } from './paths';
import { type Kind, kinds } from './sources';

/**
 * Derives the asset's place from its path, so a path that `bundlePath` doesn't accept fails here
 * at once.
 */
function asset(kind: Kind, path: string, data: unknown): Asset {
  const place = bundlePath(path);
  if (!place) throw new Error(path);
  const file = `${assetFolder}/${path}.${kind}.ts`;
  return { file, kind, type: kinds[kind], path, place, data, files: [], folder: '' };
}

const common = asset('atlas', 'gameassets/common-5/common', {
  scale: 1,
  frames: { 'icon/star': { page: 0, x: 0, y: 0, width: 9, height: 9 } },
});
/**
 * The path has to be the one from which the registry reads its texts. Without that table, every
 * key would pass unreported.
 */
const texts = asset('json', 'i18n/zh/label/i18n_zh', { ui_ok: '确定' });

function linkPrefab(
  root: NodeData,
  faults = new Faults(),
): { faults: string[]; linked: LinkedAsset | undefined } {
  // The same list serves as assets and as sources, so no asset counts as one whose source failed.
  const all = [common, texts, asset('prefab', 'gameassets/room/view', root)];
  const linked = linkAssets(all, all, faults).find(({ type }) => type === 'prefab');
  return { faults: faults.lines, linked };
}

test('node names and text keys in a prefab become the indexes and texts that the engine reads', () => {
  const { faults, linked } = linkPrefab(
    node(
      'view',
      { components: [['ViewOptions', { viewAnimationNode: ref('row/star') }]] },
      node('star'),
      node('row', {}, sprite('star', 'icon/star'), label('ok', { text: 'ui_ok' })),
    ),
  );
  expect(faults).toEqual([]);
  const root = linked?.data as NodeData;
  // Child 1 of the root is "row", and its child 0 is "star". The name "star" alone would be
  // ambiguous, because the root has such a child, too.
  expect(root.components).toEqual([['ViewOptions', { viewAnimationNode: { $node: [1, 0] } }]]);
  expect(root.children?.[1]?.children?.[1]?.components?.[0]?.[1]).toMatchObject({ string: '确定' });
  // The text table isn't listed, although a label takes its text from it, because resolving a text
  // adds nothing to `uses`.
  expect(linked?.uses).toEqual(['atlas:gameassets/common-5/common']);
});

test('a picture of the kit is packed into the bundle that shows it, and a misspelt name gets a suggestion', async () => {
  const prefab = asset(
    'prefab',
    'remote/shop/view',
    sprite('a', 'icon/fox', {}, sprite('b', 'level')),
  );
  // Changes the prefab's data in place, which the check of its JSON below relies on.
  const atlases = redirectToKitAtlases([prefab]);
  expect(atlases.map(({ path, wanted }) => [path, ...wanted.keys()])).toEqual([
    ['remote/shop/kit', 'icon/fox'],
  ]);
  expect(JSON.stringify(prefab.data)).toContain('"remote/shop/kit#icon/fox"');
  // The name doesn't begin with "icon/", so the search ends with a suggestion and doesn't try the
  // icon package.
  await expect(findKitPicture('button/jade-10')).rejects.toThrow('Did you mean "button/jade-104"');
});

// Each row has a title, a node "a" with one wrong reference, and a part of the expected message.
test.each<[string, NodeData, string]>([
  [
    'a picture',
    sprite('a', 'gameassets/common-5/common#icon/sta'),
    'no picture "icon/sta" in gameassets/common-5/common. Did you mean "icon/star"',
  ],
  ['an atlas', sprite('a', 'gameassets/x/y#z'), 'there is no atlas gameassets/x/y'],
  [
    'a text',
    label('a', { text: 'ui_okay' }),
    'a: Label.string: there is no text "ui_okay". Did you mean "ui_ok"',
  ],
  ['a text by key', label('a', { key: 'nothing' }), 'there is no text "nothing"'],
  [
    'a component',
    node('a', { components: [['Spirte']] }),
    'no component "Spirte". Did you mean "Sprite"',
  ],
  [
    'a property',
    node('a', { components: [['Sprite', { frames: 1 }]] }),
    'Sprite has no property "frames"',
  ],
  [
    'a private member',
    node('a', { components: [['Button', { held: true }]] }),
    'Button has no property "held"',
  ],
  ['a node', node('a', { components: [['EditBox', { label: ref('b') }]] }), 'there is no node "b"'],
  [
    'one of two nodes',
    node('a', { components: [['EditBox', { label: ref('b') }]] }, node('b'), node('b')),
    '2 nodes are called "b"',
  ],
])('a prefab with a wrong reference to %s is reported and left out', (_, part, fault) => {
  const { faults, linked } = linkPrefab(node('view', {}, part));
  // Exactly one, so a single mistake must not cause further messages.
  expect(faults).toHaveLength(1);
  expect(faults[0]).toMatch(/^content\/assets\/gameassets\/room\/view\.prefab\.ts: view\/a/);
  expect(faults[0]).toContain(fault);
  expect(linked).toBeUndefined();
});

// The key "atlas:gameassets/x/y" contains ":gameassets/x/", so the registry treats the asset as
// possibly existing and stays silent.
test("a reference into a folder whose source couldn't be loaded isn't reported", () => {
  const faults = new Faults();
  faults.unknownFolders.push('gameassets/x');
  expect(linkPrefab(sprite('view', 'gameassets/x/y#z'), faults).faults).toEqual([]);
});

test('a bundle lists the bundles that it needs, and its version changes only with its content', () => {
  const view = (picture: string) => linkPrefab(node('view', {}, sprite('a', picture))).linked;
  // Returns only the first bundle. A view that failed to link is filtered out, which would leave
  // no bundle and fail the checks.
  const bundle = (...assets: (LinkedAsset | undefined)[]) =>
    groupIntoBundles(assets.filter((one) => one !== undefined))[0];
  const first = bundle(view('icon/star'));
  expect(first).toMatchObject({
    name: 'gameassets_room',
    needs: ['gameassets_common5'],
    remote: false,
  });
  // The view is linked anew, so equal versions show that the version depends on content and not on
  // object identity.
  expect(bundle(view('icon/star'))?.version).toBe(first?.version);
  expect(bundle(linkPrefab(node('view')).linked)?.version).not.toBe(first?.version);
});

test('bundles that need each other are reported', () => {
  // `uses` is written by hand, because `linkAssets` finds references only in prefabs and
  // skeletons.
  const one = { ...asset('json', 'remote/a/x', 1), uses: ['json:remote/b/x'] };
  const other = { ...asset('json', 'remote/b/x', 1), uses: ['json:remote/a/x'] };
  const faults = new Faults();
  reportBundleCycles(groupIntoBundles([one, other]), faults);
  // The message repeats the first bundle at the end to show the closed circle.
  expect(faults.lines[0]).toContain('remote_a → remote_b → remote_a');
});
