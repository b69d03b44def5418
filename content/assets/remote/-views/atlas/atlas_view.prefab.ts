import { ViewAnimation } from '../../../../../src/core/framework-enum';
import { badge, list, page, tabs } from '../../../../kit';

/**
 * The collection of found items. It doesn't dim the status bar, because the claimed diamonds fly
 * there.
 */
export const collectionView = page(
  'atlas_view',
  {
    title: 'drawer_atlas',
    view: { viewAnimation: ViewAnimation.DownUpSlide, maskOpacity: 0 },
  },
  tabs(
    'tabs',
    { width: 694, pin: { top: 24, centerX: 0 } },
    { name: 'btn_item', text: 'atlas_item', icon: 'basket' },
    { name: 'btn_cup', text: 'atlas_cup', icon: 'trophy' },
    { name: 'btn_chef', text: 'atlas_chef', icon: 'teapot' },
  ),
  badge('red_item', { pin: { top: 16, centerX: -132 } }),
  badge('red_cup', { pin: { top: 16, centerX: 104 } }),
  badge('red_chef', { pin: { top: 16, centerX: 340 } }),
  list('scroll_view', 'remote/-views/atlas/item_area', {
    width: 694,
    height: 1200,
    gap: 10,
    underBar: true,
    pin: { top: 118, bottom: 0, centerX: 0 },
  }),
);
