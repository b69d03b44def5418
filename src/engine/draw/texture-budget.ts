import type { Container, RenderGroup, Texture, TextureSource } from 'pixi.js';
import { stage } from '../stage';
import { clock } from '../time/clock';

/**
 * Bytes of atlas pages that the GPU may hold. Above this, the pages that were drawn longest ago are
 * removed from the GPU, and uploaded again when they are shown. Pages in the current frame always
 * stay.
 */
const BUDGET = 42e6;

/**
 * Bytes of atlas pages that one frame may show, not counting texts. Only a pile of windows needs
 * more. Then the lowest pages, which are darkened by the windows above them, are shown at half
 * their size.
 */
const CEILING = 108e6;
/** Above this number of bytes, every frame is checked against `CEILING`. */
const NEAR_CEILING = 80e6;

/**
 * For each page, the function that switches the page between its full and half size. Called when
 * the result of `isShownAtHalfSize` may have changed.
 */
const refits = new Map<TextureSource, () => void>();
const coarse = new Set<TextureSource>();
const uploaded = new Set<TextureSource>();
const others = new Set<TextureSource>();
/** Pages that have never been uploaded, the oldest first. */
const fresh = new Set<TextureSource>();

/**
 * Includes a texture page in the budget for graphics memory from now on. The page must keep its
 * image, because it may have to be uploaded again. `refit` is called when the page may have to
 * switch between its full and half size.
 */
export function trackPage(page: TextureSource, refit: () => void): void {
  refits.set(page, refit);
  others.add(page);
  fresh.add(page);
}

export function untrackPage(page: TextureSource): void {
  for (const pages of [refits, coarse, uploaded, others, fresh]) pages.delete(page);
}

export const isShownAtHalfSize = (page: TextureSource): boolean => coarse.has(page);

const bytesOf = (page: TextureSource): number => page.pixelWidth * page.pixelHeight * 4;

/** Returns the size of all loaded pages, whether they are on the GPU or not. */
export const loadedPageBytes = (): number =>
  [...uploaded, ...others].reduce((sum, page) => sum + bytesOf(page), 0);

function uploadedBytes(): number {
  let bytes = 0;
  for (const page of uploaded) bytes += bytesOf(page);
  return bytes;
}

/**
 * Checks which pages are on the GPU. PixiJS uploads pages by itself when it draws them, and loses
 * all of them with the graphics context.
 */
function updateUploaded(): void {
  for (const page of uploaded) {
    if (stage.gpu.isUploaded(page)) continue;
    uploaded.delete(page);
    others.add(page);
  }
  for (const page of others) {
    if (!stage.gpu.isUploaded(page)) continue;
    others.delete(page);
    fresh.delete(page);
    uploaded.add(page);
  }
}

function hasNewUpload(): boolean {
  for (const page of others) if (stage.gpu.isUploaded(page)) return true;
  return false;
}

/**
 * Removes the pages that were drawn longest ago from the GPU, until `bytes` more fit into the
 * budget. Returns how many bytes are still too many; a negative number means that there is room
 * left.
 */
function makeRoom(bytes: number, isShown: (page: TextureSource) => boolean): number {
  updateUploaded();
  let excess = uploadedBytes() + bytes - BUDGET;
  const spare = [...uploaded].filter((page) => !isShown(page));
  for (const page of spare.sort(
    (a, b) => stage.gpu.unusedMilliseconds(b) - stage.gpu.unusedMilliseconds(a),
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

/** Returns the textures that are visible in this container, the topmost last. */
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

/** Whether nodes were added, removed or reordered since the last frame. */
const isRearranged = (view: Container): boolean =>
  view.isRenderGroup && hasNewStructure(view.renderGroup);

/**
 * Whether children were added, removed or reordered in this group or in a group inside it. The
 * groups inside count, because a list whose content moves as a whole has a group of its own.
 */
const hasNewStructure = (group: RenderGroup): boolean =>
  group.structureDidChange || group.renderGroupChildren.some(hasNewStructure);

/**
 * Bytes by which the pages on the GPU exceed the budget, because the current frame needs them all.
 * Negative if there is room left.
 */
let overdraft = 0;

// Removes the pages of the last screen before those of the next one are uploaded, because both
// together would need twice the budget.
stage.on('before-draw', () => {
  if (!stage.gpu.isAvailable) return;
  if (!isRearranged(stage.view) && BUDGET + overdraft < NEAR_CEILING) return;
  const next = visibleSources(stage.view);
  keepUnderCeiling(next);
  let coming = 0;
  for (const page of next)
    if (refits.has(page) && !stage.gpu.isUploaded(page)) coming += bytesOf(page);
  if (coming > 0 || overdraft > 0) overdraft = makeRoom(coming, (page) => next.has(page));
});

// Makes room if a new page was uploaded although no node was added or moved, for example when a
// sprite got another picture.
stage.on('after-draw', () => {
  if (hasNewUpload()) overdraft = makeRoom(0, (page) => stage.gpu.unusedMilliseconds(page) <= 0);
});

/**
 * Uploads one page of pictures to the GPU in each frame, as far as there is room. Otherwise, PixiJS
 * would upload all pages of a new screen in the frame that first draws them, which takes weak
 * phones half a second. Pauses while the player taps, drags or waits for the first picture, because
 * all of these need a quick response.
 */
clock.on('draw', () => {
  const [next] = fresh;
  if (!next || stage.isCovered || stage.touches.isTappingOrDragging) return;
  fresh.delete(next);
  updateUploaded();
  if (uploadedBytes() + bytesOf(next) <= BUDGET && stage.gpu.upload(next)) updateUploaded();
});
