import { Emitter } from '../../base/emitter';
import { host } from '../../host/host';
import { timers } from '../../time/timers';

interface FontEvents {
  /**
   * Emitted when texts must be laid out again. `repaint` is true if some of them may have been
   * painted with the system's font.
   */
  changed: [repaint: boolean];
}

/** One file of a font, with some of its characters. */
interface Shard {
  /** The font family under which the host knows this file. */
  readonly name: string;
  readonly read: () => Promise<Uint8Array>;
  /**
   * `late` means that labels no longer wait for the file, and use the system's font until it
   * arrives.
   */
  state: 'absent' | 'late' | 'here';
  loading: Promise<void> | null;
}

interface Font {
  readonly shards: readonly Shard[];
  readonly shardOf: ReadonlyMap<string, Shard>;
}

/**
 * Seconds for which a label stays empty while its font is loading. Otherwise, it would show the
 * system's font for a moment.
 */
const FONT_TIMEOUT = 1;

/**
 * The game's fonts. A Chinese font is too large to load as a whole, so it is split into files
 * called shards. The first shard is loaded with the font. The others are loaded when a label shows
 * one of their characters, or when they are preloaded.
 */
class Fonts extends Emitter<FontEvents> {
  private readonly fonts = new Map<string, Font>();

  /**
   * Registers a font that is split into shards. `characters` contains the characters of each shard.
   * Resolves when the first shard is loaded, or all of them if the app's files are on the device.
   */
  async register(
    family: string,
    characters: readonly string[],
    read: (shard: number) => Promise<Uint8Array>,
  ): Promise<void> {
    const shardOf = new Map<string, Shard>();
    const shards = characters.map((text, index) => {
      const name = `${family} ${index}`;
      const shard: Shard = { name, read: () => read(index), state: 'absent', loading: null };
      for (const character of text) shardOf.set(character, shard);
      return shard;
    });
    const atOnce = host().hasLocalPackage ? shards : shards.slice(0, 1);
    await Promise.all(atOnce.map((shard) => this.load(shard)));
    this.fonts.set(family, { shards, shardOf });
    this.emit('changed', true);
  }

  /**
   * Loads the first `shardsPerFont` shards of every font, or all shards. They are loaded one after
   * the other, because other files need the connection, too. A shard that fails is requested again
   * when a label needs it.
   */
  async preload(shardsPerFont?: number): Promise<void> {
    const loadInTurn = async ({ shards }: Font) => {
      for (const shard of shards.slice(0, shardsPerFont)) await this.load(shard).catch(() => {});
    };
    await Promise.all([...this.fonts.values()].map(loadInTurn));
  }

  /**
   * Returns a list of font families for CSS. The system's own font is the last one, for rare
   * characters in players' names.
   */
  cssFamilies(family: string): string {
    const shards = this.fonts.get(family)?.shards.filter(({ state }) => state === 'here');
    const names = shards?.map(({ name }) => name) ?? [family];
    return `"${names.join('", "')}", sans-serif`;
  }

  /** Whether the font contains the character. If not, the system's font shows it. */
  hasCharacter(family: string, character: string): boolean {
    return this.fonts.get(family)?.shardOf.has(character) ?? false;
  }

  /**
   * Requests the parts of the font (shards) that the text needs and that aren't loaded yet. Returns
   * whether the text should be painted now.
   */
  canPaintOrRequestFonts(family: string, text: string): boolean {
    const shardOf = this.fonts.get(family)?.shardOf;
    let isReady = true;
    for (const character of text) {
      const shard = shardOf?.get(character);
      if (!shard || shard.state === 'here') continue;
      if (shard.state === 'absent') isReady = false;
      // If the request fails, the system's font shows the text, and the next text that needs the
      // shard requests it again.
      if (!shard.loading) this.load(shard).catch(() => {});
    }
    return isReady;
  }

  private load(shard: Shard): Promise<void> {
    shard.loading ??= this.fetchAndAddFont(shard).catch((error) => {
      shard.loading = null;
      this.useSystemFontForNow(shard);
      throw error;
    });
    return shard.loading;
  }

  private async fetchAndAddFont(shard: Shard): Promise<void> {
    const timer = timers.delay(FONT_TIMEOUT, () => this.useSystemFontForNow(shard));
    try {
      await host().addFont(shard.name, await shard.read());
    } finally {
      timers.cancel(timer);
    }
    const wasLate = shard.state === 'late';
    shard.state = 'here';
    this.emit('changed', wasLate);
  }

  private useSystemFontForNow(shard: Shard): void {
    if (shard.state !== 'absent') return;
    shard.state = 'late';
    this.emit('changed', false);
  }
}

export const fonts = new Fonts();
