/*
 * Checks the shown text indirectly: a plain label gets the expected text, and equal node widths
 * count as a match, because `string` returns the key and not the translation.
 */
import { expect, it } from 'vitest';
import { Label, Node } from '../engine';
import { openScreen } from '../engine/host/node/open-screen';
import { i18nLabel } from './i18n-label';
import { i18nManager, Language } from './i18n-manager';

it('shows the translated text with its parameters, while `string` and `params` keep their values', async () => {
  await openScreen();
  await i18nManager.setupLanguage(Language.zh, async () => ({ rest: 'Left: &0' }));
  const label = new Node().addComponent(i18nLabel);
  const plain = new Node().addComponent(Label);
  const sameAs = (text: string): boolean => {
    plain.string = text;
    return label.node.width === plain.node.width;
  };
  label.string = 'rest';
  // Without params, `getLabel` returns the text before any replacement, so &0 stays visible.
  expect(sameAs('Left: &0')).toBe(true);
  label.params = ['1,000'];
  expect([sameAs('Left: 1,000'), label.string, label.params[0]]).toEqual([true, 'rest', '1,000']);
  label.string = '';
  expect(label.node.width).toBe(0);
});
