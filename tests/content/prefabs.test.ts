/*
 * Creates each prefab on the stage in turn and gathers the labels that can't show their whole
 * text, so that one run reports the faults of all prefabs together.
 */
import '../../tools/content/component-classes';
import { expect, test } from 'vitest';
import { i18nLabel } from '../../src/core/i18n-label';
import { Label, type Node, setHost, stage } from '../../src/engine';
import { assetPaths, loadAsset, PictureHost } from '../../tools/picture/content';

/** The narrowest and shortest screen that the game supports. */
const host = new PictureHost({ width: 750, height: 1334 });
setHost(host);
await stage.open();
await host.loadBundlesFontsAndTexts();

test('every prefab can be created, and all its texts fit', async () => {
  const faults: string[] = [];
  for (const path of assetPaths('prefab')) {
    // An error in one prefab joins the list, and the loop goes on with the next.
    try {
      const root = (await loadAsset('prefab', path)).instantiate();
      stage.root.addChild(root);
      // The numbers must be in place before the search, because they change the length of the
      // texts.
      for (const label of root.getComponentsInChildren(i18nLabel)) label.params = usualParams;
      faults.push(...findCutTexts(root).map((text) => `${path}: ${text}`));
      root.destroy();
    } catch (error) {
      faults.push(String(error));
    }
  }
  expect(faults).toEqual([]);
});

/** Typical numbers that replace the placeholders in a text. */
const usualParams = [12, 12, 12];

/**
 * May stand below the test, whose callback runs only after the module has been evaluated.
 */
const findCutTexts = (root: Node): string[] =>
  root
    .getComponentsInChildren(Label)
    .filter((label) => !label.showsWholeText)
    .map(({ node, string }) => `"${node.parent?.name}/${node.name}" has no room for "${string}"`);
