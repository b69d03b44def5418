/*
 * Registers four windows under their names. They add nothing of their own, because the shared base
 * class already names one prefab directory for them.
 */
import { registered } from '../../engine';
import { PerkView } from '../perk-view';

abstract class QqView extends PerkView {
  override viewPrefabDirectory(): string {
    return 'remote/-perks/qq';
  }
}

@registered('QqCollectionView')
export class QqCollectionView extends QqView {}

@registered('QqSignsView')
export class QqSignsView extends QqView {}

@registered('QqSubscribeView')
export class QqSubscribeView extends QqView {}

@registered('QqShareView')
export class QqShareView extends QqView {}
