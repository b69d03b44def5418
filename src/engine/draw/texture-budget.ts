import type { Container, RenderGroup, Texture, TextureSource } from 'pixi.js';
import { stage } from '../stage';
import { clock } from '../time/clock';

/**
 * Bytes of pages that the graphics chip holds. Beyond it those that were drawn longest ago make room,
 * and are uploaded again when they are shown. What one frame shows always stays.
 */
const BUDGET = 42e6;

/**
 * Bytes of pages that one frame may show; texts come on top. Only a pile of windows has more, and
 * then the lowest pages, which lie in the dark of the masks, are shown at half their size.
 */
const CEILING = 108e6;
/** From here on every frame is checked against the ceiling. */
const NEAR_CEILING = 80e6;

/** Gives a page the pixels that `isCoarse` asks for. */
const refits = new Map<TextureSource, () => void>();
const coarse = new Set<TextureSource>();
const uploaded = new Set<TextureSource>();
const others = new Set<TextureSource>();
/** Never uploaded yet, the oldest first. */
const fresh = new Set<TextureSource>();

/** Counts a page against the budget from now on. Its image must stay with it. */
export function trackPage(page: TextureSource, refit: () => void): void {
  refits.set(page, refit);
  others.add(page);
  fresh.add(page);
}

export function untrackPage(page: TextureSource): void {
  for (const pages of [refits, coarse, uploaded, others, fresh]) pages.delete(page);
}

export const isCoarse = (page: TextureSource): boolean => coarse.has(page);

const bytesOf = (page: TextureSource): number => page.pixelWidth * page.pixelHeight * 4;

/** Of all pages that are loaded, on the graphics chip or not. */
export const pageBytes = (): number =>
  [...uploaded, ...others].reduce((sum, page) => sum + bytesOf(page), 0);

function uploadedBytes(): number {
  let bytes = 0;
  for (const page of uploaded) bytes += bytesOf(page);
  return bytes;
}

/** PixiJS uploads what it draws by itself, and loses all with the context. */
function updateUploaded(): void {
  for (const page of uploaded) {
    if (stage.chip.isUploaded(page)) continue;
    uploaded.delete(page);
    others.add(page);
  }
  for (const page of others) {
    if (!stage.chip.isUploaded(page)) continue;
    others.delete(page);
    fresh.delete(page);
    uploaded.add(page);
  }
}

function hasNewUpload(): boolean {
  for (const page of others) if (stage.chip.isUploaded(page)) return true;
  return false;
}

/** Unloads the pages drawn longest ago until `bytes` more fit. Returns what is still too much. */
function makeRoom(bytes: number, isShown: (page: TextureSource) => boolean): number {
  updateUploaded();
  let excess = uploadedBytes() + bytes - BUDGET;
  const spare = [...uploaded].filter((page) => !isShown(page));
  for (const page of spare.sort(
    (a, b) => stage.chip.unusedMilliseconds(b) - stage.chip.unusedMilliseconds(a),
  )) {
    if (excess <= 0) break;
    excess -= bytesOf(page);
    page.unload();
    uploaded.delete(page);
    others.add(page);
  }
  return excess;
}

function keepUnderCeiling(shown: ReadonlySet<TextureSource>): void {
  const pages = [...shown].filter((page) => refits.has(page));
  const fineBytes = (page: TextureSource) => bytesOf(page) * (coarse.has(page) ? 4 : 1);
  let bytes = pages.reduce((sum, page) => sum + fineBytes(page), 0);
  const lowest = pages.filter((page) => {
    if (bytes <= CEILING) return false;
    bytes -= fineBytes(page) * 0.75;
    return true;
  });
  const before = [...coarse];
  coarse.clear();
  for (const page of lowest) coarse.add(page);
  for (const page of [...before, ...lowest]) refits.get(page)?.();
}

/** What is shown in there, the topmost last. */
function visibleSources(view: Container): Set<TextureSource> {
  const sources = new Set<TextureSource>();
  const collect = ({ visible, texture, children }: Container & { texture?: Texture }): void => {
    if (!visible) return;
    if (texture) {
      sources.delete(texture.source);
      sources.add(texture.source);
    }
    for (const child of children) collect(child);
  };
  collect(view);
  return sources;
}

/** Whether nodes have come, gone or changed their order since the last frame. */
const isRearranged = (view: Container): boolean =>
  view.isRenderGroup && hasNewStructure(view.renderGroup);

/** A list that moves as one is a group of its own. */
const hasNewStructure = (group: RenderGroup): boolean =>
  group.structureDidChange || group.renderGroupChildren.some(hasNewStructure);

/** Bytes beyond the budget, all of which one frame shows. */
let overdraft = 0;

// The last screen goes before the next one comes: both together would be twice the budget.
stage.on('before-draw', () => {
  if (!stage.chip.isAvailable) return;
  if (!isRearranged(stage.view) && BUDGET + overdraft < NEAR_CEILING) return;
  const next = visibleSources(stage.view);
  keepUnderCeiling(next);
  let coming = 0;
  for (const page of next)
    if (refits.has(page) && !stage.chip.isUploaded(page)) coming += bytesOf(page);
  if (coming > 0 || overdraft > 0) overdraft = makeRoom(coming, (page) => next.has(page));
});

// For a page that came in the place of another.
stage.on('after-draw', () => {
  if (hasNewUpload()) overdraft = makeRoom(0, (page) => stage.chip.unusedMilliseconds(page) <= 0);
});

/**
 * PixiJS uploads a page when it is first drawn, and so all pages of a new screen in one frame, which
 * weak phones take half a second for. As far as there is room one a frame goes ahead, while no finger
 * waits for a response, and no player for the first picture.
 */
clock.on('draw', () => {
  const [next] = fresh;
  if (!next || stage.isCovered || stage.touches.isBusy) return;
  fresh.delete(next);
  updateUploaded();
  if (uploadedBytes() + bytesOf(next) <= BUDGET && stage.chip.upload(next)) updateUploaded();
});
