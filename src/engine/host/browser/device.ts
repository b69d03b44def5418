import type { Device } from '../host';

const milliseconds = { light: 10, medium: 20, heavy: 40 };

export const pageDevice: Device = {
  system: 'browser',
  get language() {
    return navigator.language;
  },
  // Safari can't vibrate.
  canVibrate: 'vibrate' in navigator,
  vibrate(strength) {
    // Until the player has touched the page, browsers refuse to vibrate and log an error.
    if (navigator.userActivation?.hasBeenActive ?? true) {
      navigator.vibrate?.(milliseconds[strength]);
    }
  },
  copyText,
  openUrl: (url) => void window.open(url, '_blank', 'noopener'),
  get pageUrl() {
    return location.href;
  },
  set pageUrl(url) {
    history.replaceState(history.state, '', url);
  },
  share,
  restart: () => location.reload(),
  exit: () => window.close(),
};

async function share(link: ShareData): Promise<boolean> {
  try {
    await navigator.share(link);
    return true;
  } catch (error) {
    return error instanceof DOMException && error.name === 'AbortError';
  }
}

async function copyText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text);
    return true;
  } catch {
    return copySelected(text);
  }
}

/**
 * Copies a text in the old way. Pages without https need it, for example when a phone opens the
 * game from a developer's computer.
 */
function copySelected(text: string): boolean {
  const field = document.createElement('textarea');
  field.value = text;
  field.style.position = 'fixed';
  document.body.append(field);
  field.select();
  const copied = document.execCommand('copy');
  field.remove();
  return copied;
}
