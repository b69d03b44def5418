import { PrefUtils } from '../../core/pref-utils';

interface HasRun {
  readonly activity: { readonly id: number | string } | null;
}

/** A preference that each run of an event begins without: its key ends in the run's id. */
export class RunFlag {
  constructor(
    private readonly prefix: string,
    private readonly event: () => HasRun,
  ) {}

  get isSet(): boolean {
    return PrefUtils.getBool(this.key, false);
  }
  set isSet(value: boolean) {
    PrefUtils.setBool(this.key, value);
  }

  private get key(): string {
    return `${this.prefix}${this.event().activity?.id ?? ''}`;
  }
}
