import type { Bundle } from '../../engine';

/**
 * A loaded bundle and the number of those who need it: assets that were loaded from it and not
 * given back, and loaded bundles that depend on it.
 */
export class AssetsBundle {
  private count = 0;

  constructor(
    readonly bundle: Bundle,
    /** Each was retained for this one. */
    private readonly needs: readonly AssetsBundle[],
  ) {}

  get name(): string {
    return this.bundle.name;
  }

  /** Whether anybody needs it. */
  get dirty(): boolean {
    return this.count > 0;
  }

  retain(): void {
    this.count++;
  }

  release(): void {
    if (this.count > 0) this.count--;
  }

  unload(): void {
    this.bundle.remove();
    for (const needed of this.needs) needed.release();
  }
}
