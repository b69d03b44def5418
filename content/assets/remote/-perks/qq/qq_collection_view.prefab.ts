import { perkWindow } from '../../../../kit/perk';

export const qqCollectionView = perkWindow('qq_collection_view', {
  key: 'qq_collection',
  role: 'sky',
  npcs: ['npc3'],
  prop: 'house-with-garden',
  steps: { tap: 'backhand-index-pointing-up', agree: 'mobile-phone-with-arrow', enjoy: 'rocket' },
});
