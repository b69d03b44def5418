import { races, rankedPasses, sideEvents } from '../../../content/calendar';
import { setTestActivities } from '../../../src/activities/set-test-activities';
import { timers } from '../../../src/engine';
import { DreamActivityController } from '../../../src/events/dream/dream-activity-controller';
import { eventScene } from '../event-pictures';
import type { SceneContext } from '../scene';

const { pet, rose } = rankedPasses;

const running =
  (...schedules: readonly (typeof rose)[]) =>
  async ({ screen }: SceneContext) => {
    setTestActivities(...schedules.map(({ type }) => type));
    DreamActivityController.instance.tryJoinActivity();
    await screen.runUntilSettled(timers.sleep(2));
  };

/**
 * The order strip while several live events are running. `--state`: usual (the live events of a
 * regular day), passes, others.
 */
export const scene = eventScene(rose.type, {
  usual: running(pet, races.spaceTravel, sideEvents.jigsaw),
  passes: running(...Object.values(rankedPasses)),
  others: running(...Object.values(races), sideEvents.jigsaw, sideEvents.scratch),
});
