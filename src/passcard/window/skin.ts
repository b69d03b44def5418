import { type Frame, type Node, Sprite } from '../../engine';
import { floatProps } from '../../store/gift-packs/offer-motion';
import type { AnyView } from '../../ui/base-view';
import type { PassName } from '../model/pass-settings';

/** Puts the head of a pass on `place`, and returns the picture of its points. */
export function wearSkin(view: AnyView, place: Node, name: PassName): Frame | null {
  const stage = view.getPrefabWithName(`skin_${name}`)?.instantiate();
  if (!stage) throw new Error(`${view.name} has no skin for the ${name} pass.`);
  place.destroyAllChildren();
  place.addChild(stage);
  floatProps(stage);
  return stage.find('token')?.getComponent(Sprite)?.frame ?? null;
}
