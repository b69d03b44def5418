import { Entry } from '../../src/core/entry';
import { stage } from '../../src/engine';
import type { Finger } from '../../src/engine/host/node/finger';
import type { GuideData } from '../../src/guide/guide-data';
import { GuideManager } from '../../src/guide/guide-manager';
import { centerOf } from '../../src/guide/tutorial-defines';
import { TutorialOption } from '../../src/guide/tutorial-option';
import { visibleNode } from './visible-nodes';

/** Returns the current step of a guide that blocks the rest of the screen, if there is one. */
export function forcedStep(): GuideData | undefined {
  const step = Entry.getManager(GuideManager)?.running;
  // The guide doesn't block the screen while a reward chest or a question is open that has appeared
  // by itself.
  const isAside =
    step?.isOutcomePending === false && (visibleNode('reward_view') ?? visibleNode('common_view'));
  return step?.configModel.force && !isAside ? step : undefined;
}

/** Whether the guide shows what to do, and now waits for a touch. */
export function isAwaitingTouch(step: GuideData): boolean {
  const isPointing = (step.optionFlags & (TutorialOption.Click | TutorialOption.Drag)) !== 0;
  return !step.isOutcomePending && !!visibleNode(isPointing ? 'pointer/hand' : 'dialog/go_on');
}

/** Does what the guide's pointing hand shows. Returns false if no guide waits for a touch. */
export function followGuideHand(finger: Finger): boolean {
  const step = forcedStep();
  if (!step || !isAwaitingTouch(step)) return false;
  const [from, to] = step.shapes.map((shape) => shape && centerOf(shape));
  if (from && to && step.optionFlags & TutorialOption.Drag) finger.drag(from, to, 0.1);
  else
    finger.tap(visibleNode('pointer/hand')?.worldPosition ?? { x: stage.size.width / 2, y: 300 });
  return true;
}
