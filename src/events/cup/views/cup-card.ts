/*
 * Fills one cup's card in the cup list and routes its taps to two callbacks, `enter` and
 * `explain`, which the owner passes in. The card stores no cup state: `refresh` looks the cup up
 * by id and rewrites the parts, and CupListView calls it on opening and once a second while
 * active. `stateText` words the status line from the same cup.
 */
import { formatWaitInSentence } from '../../../core/durations';
import { i18nManager } from '../../../core/i18n-manager';
import { TickManager } from '../../../core/tick-manager';
import { fade, Label, Node, ProgressBar, type Rect } from '../../../engine';
import { ChildView, PLButton } from '../../../ui';
import type { CupData } from '../cup-data';
import { userCups } from '../user-cup-data-model';
import { newChallengeDurationText, wiggle } from './show-cup';

const { getLabel } = i18nManager;
/**
 * Keyed by `cup.state`, which `stateText` also puts into its `cup_state_` label key. So a further
 * state needs an entry here and a label there.
 */
const buttonWords = {
  new: 'cup_start',
  challenging: 'cup_go_on',
  lost: 'cup_visit',
  won: 'cup_visit',
};

/** The card of one cup in the list of cups. */
export class CupCard extends ChildView {
  private readonly parts = this.needs({
    photo: PLButton,
    trophy: Node,
    won: Node,
    lock: PLButton,
    state: Label,
    progress: ProgressBar,
    built: Label,
    enter_btn: PLButton,
    enter_text: Label,
    help_btn: PLButton,
  });

  constructor(
    readonly cupId: string,
    private readonly ways: { enter(): void; explain(): void },
  ) {
    super();
  }

  get buttonRect(): Rect {
    return this.parts.enter_btn.node.worldBounds;
  }

  protected override onInit(): void {
    const { photo, trophy, lock, enter_btn, help_btn } = this.parts;
    enter_btn.onTouchEnd = this.ways.enter;
    help_btn.onTouchEnd = this.ways.explain;
    lock.onTouchEnd = this.ways.explain;
    trophy.component(PLButton).onTouchEnd = () => this.wiggleTrophy();
    // A new cup isn't entered from the photo, because entering begins its challenge. A player who
    // only looks at the photo would lose time.
    photo.onTouchEnd = () => {
      const cup = userCups().getCupData(this.cupId);
      if (cup?.canEnter && cup.state !== 'new') this.ways.enter();
      else this.ways.explain();
    };
  }

  wiggleTrophy(): void {
    wiggle(this.parts.trophy);
  }

  refresh(): void {
    const { parts } = this;
    const cup = userCups().getCupData(this.cupId);
    if (!cup) return;
    const built = cup.allBuiltObjectIds.length;
    // With 3 of 12 objects built, the bar gets 0.25 and the label gets both numbers.
    parts.progress.progress = built / cup.roomObjectCount;
    parts.built.string = getLabel('cup_room_progress', [built, cup.roomObjectCount]);
    parts.state.string = stateText(cup);
    parts.won.active = cup.isCupTaken;
    // The lock and the enter button have opposite conditions, so one replaces the other when
    // `canEnter` changes.
    fade(parts.lock.node, !cup.canEnter);
    fade(parts.enter_btn.node, cup.canEnter);
    parts.enter_text.string = getLabel(buttonWords[cup.state]);
  }
}

/**
 * The first match wins: a level that isn't reached hides all other states, then an open cup shows
 * its time, and only a closed one gets to the opening times. A missing activity counts as a wait
 * of 0 and ends at `cup_state_away`.
 */
function stateText(cup: CupData): string {
  const time = TickManager.formatActivityButtonTime;
  if (!cup.isLevelReached) return getLabel('cup_state_level', [cup.model.level]);
  const left = cup.state === 'new' ? newChallengeDurationText(cup) : time(cup.interval);
  if (cup.isOpen) return getLabel(`cup_state_${cup.state}`, [left]);
  if (cup.activity?.isOnlineButClose()) return getLabel('cup_state_closed');
  const wait = cup.activity?.intervalToOpen() ?? 0;
  return wait > 0
    ? getLabel('cup_state_soon', [formatWaitInSentence(wait)])
    : getLabel('cup_state_away');
}
