import type { TextureSource } from 'pixi.js';
import { stage } from '../stage';
import { clock } from '../time/clock';

/**
 * Bytes of pages that the graphics chip holds. Beyond it those that were drawn longest ago make room,
 * and are uploaded again when they are shown. What one frame shows always stays.
 */
const BUDGET = 42e6;

const uploaded = new Set<TextureSource>();
const others = new Set<TextureSource>();
/** Never uploaded yet, the oldest first. */
const fresh = new Set<TextureSource>();

/** Counts a page against the budget from now on. Its image must stay with it. */
export function trackPage(page: TextureSource): void {
  others.add(page);
  fresh.add(page);
}

export function untrackPage(page: TextureSource): void {
  for (const pages of [uploaded, others, fresh]) pages.delete(page);
}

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
function takeStock(): void {
  for (const page of uploaded) {
    if (stage.isUploaded(page)) continue;
    uploaded.delete(page);
    others.add(page);
  }
  for (const page of others) {
    if (!stage.isUploaded(page)) continue;
    others.delete(page);
    fresh.delete(page);
    uploaded.add(page);
  }
}

function hasNewUpload(): boolean {
  for (const page of others) if (stage.isUploaded(page)) return true;
  return false;
}

/** Unloads the pages drawn longest ago until `bytes` more fit. Returns what is still too much. */
function makeRoom(bytes: number, isShown: (page: TextureSource) => boolean): number {
  takeStock();
  let excess = uploadedBytes() + bytes - BUDGET;
  const spare = [...uploaded].filter((page) => !isShown(page));
  for (const page of spare.sort((a, b) => stage.idleTimeOf(b) - stage.idleTimeOf(a))) {
    if (excess <= 0) break;
    excess -= bytesOf(page);
    page.unload();
    uploaded.delete(page);
    others.add(page);
  }
  return excess;
}

/** One frame shows more than the budget. */
let isOverBudget = false;

// The last screen goes before the next one comes: both together would be twice the budget.
stage.on('before-draw', () => {
  const next = stage.nextPictures();
  if (!next) return;
  let coming = 0;
  for (const page of next) if (others.has(page)) coming += bytesOf(page);
  if (coming > 0 || isOverBudget) isOverBudget = makeRoom(coming, (page) => next.has(page)) > 0;
});

// For pages that came otherwise: into a list that moves as one, or in the place of another.
stage.on('after-draw', () => {
  if (hasNewUpload()) isOverBudget = makeRoom(0, (page) => stage.idleTimeOf(page) <= 0) > 0;
});

/**
 * PixiJS uploads a page when it is first drawn, and so all pages of a new screen in one frame, which
 * weak phones take half a second for. As far as there is room one a frame goes ahead, while no finger
 * waits for a response, and no player for the first picture.
 */
clock.on('draw', () => {
  if (fresh.size === 0 || stage.isCovered || stage.touches.count > 0) return;
  const [next] = fresh;
  if (!next) return;
  fresh.delete(next);
  takeStock();
  if (uploadedBytes() + bytesOf(next) <= BUDGET && stage.upload(next)) takeStock();
});
