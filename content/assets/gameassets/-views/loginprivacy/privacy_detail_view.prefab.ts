/*
 * Builds a window with two tabs and two scrolling texts that lie at the same place. Only the
 * privacy text starts active, because the agreement is spread into a copy with `active: false`.
 */
import { ViewLayer } from '../../../../../src/core/framework-enum';
import { colors } from '../../../../art/palette';
import { node, scrollArea, tabs, window } from '../../../../kit';

/**
 * Common width of the tabs and both texts, which keeps them aligned.
 */
const width = 590;

/**
 * The text node has no fixed height: `resizeHeight` lets it grow with its text, past the 780 that
 * the scroll area shows.
 */
const terms = (name: string, text: string) =>
  scrollArea(
    name,
    { width, height: 780, y: -58 },
    node('text', {
      width,
      components: [
        [
          'RichText',
          {
            fontFamily: 'Lane Text',
            fontSize: 26,
            lineHeight: 42,
            color: colors.ink,
            align: 'left',
            overflow: 'resizeHeight',
            string: { $text: text },
          },
        ],
      ],
    }),
  );

/** The full text of the terms, which players can open at any time. */
export const privacyDetail = window(
  'privacy_detail_view',
  {
    title: 'terms_title',
    width: 690,
    height: 1040,
    view: { viewLayer: ViewLayer.Supreme, hideWhenClickMask: true },
  },
  tabs(
    'tabs',
    { width, y: 402 },
    { name: 'privacy_tab', text: 'terms_privacy' },
    { name: 'agreement_tab', text: 'terms_agreement' },
  ),
  terms('privacy', 'terms_privacy_text'),
  { ...terms('agreement', 'terms_agreement_text'), active: false },
);
