import { PlayerManager } from '../player/player-manager';
import { PlayerPrefs } from '../player/player-prefs';
import { pbMsg } from '../protocol/messages';

interface HasRun {
  readonly activity: { readonly id: number | string } | null;
}

/**
 * Remembers something that happens only once in each run of a live event, on whichever device the
 * player is. Without an event, it happens only once ever.
 */
export class RunFlag {
  constructor(
    private readonly name: string,
    private readonly event: () => HasRun = () => ({ activity: null }),
  ) {}

  get isSet(): boolean {
    // Before the record had such flags, they were stored as preferences. The flag of a run from
    // that time is still there.
    return this.savedFlag !== undefined || PlayerPrefs.getBool(this.name + this.runId, false);
  }

  set isSet(value: boolean) {
    const { name, runId: activityId } = this;
    const others = this.allFlags.filter((flag) => flag.name !== name);
    const own = value ? [this.savedFlag ?? pbMsg.RunFlag.create({ name, activityId })] : [];
    PlayerManager.instance.userData.activityData.runFlags = [...others, ...own];
    // Saved at once, because the player may continue on another device while the game is still open
    // here.
    PlayerManager.sync();
  }

  private get savedFlag(): pbMsg.RunFlag | undefined {
    const { name, runId } = this;
    return this.allFlags.find((flag) => flag.name === name && flag.activityId === runId);
  }
  private get runId(): string {
    return String(this.event().activity?.id ?? '');
  }
  private get allFlags(): readonly pbMsg.RunFlag[] {
    return PlayerManager.instance.userData.activityData.runFlags;
  }
}
