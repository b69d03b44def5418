import { AssetBundleInfoChecker } from '../core/assets/asset-bundle-info-checker';
import { BundleBuildInfo } from '../core/assets/boot-files';
import { newerGame } from '../core/assets/newer-game';
import { binaryToString } from '../core/collections';
import { defineFeature } from '../core/define-feature';
import { Entry } from '../core/entry';
import { i18nManager } from '../core/i18n-manager';
import { TipsManager, tip } from '../core/tips-manager';
import { type HttpReply, host } from '../engine';
import { PlayerManager } from '../player/player-manager';
import { playerPorts } from '../player/ports';
import { gameControl, tipDialog } from '../protocol/ports';

/** Seconds that the server has to reply. */
const REPLY_TIMEOUT = 5;

/** Name of the page's script. It changes whenever any code of the game changes. */
const SCRIPT = /index-[\w-]+\.js/;

/**
 * Offers a newer version of the game to players whose page has been open for some time. Apps are
 * updated by their store instead.
 */
export const gameUpdateFeature = defineFeature({
  screens: {
    install(scope) {
      let offer: Promise<boolean> | null = null;
      const forget = () => {
        offer = null;
      };
      scope.provide(newerGame, {
        isAvailable: isNewerGameThere,
        offer() {
          offer ??= offerIfThere(forget);
          return offer;
        },
      });
    },
  },
});

async function isNewerGameThere(): Promise<boolean> {
  const request = { bypassCaches: true, timeout: REPLY_TIMEOUT };
  const [page, content] = await Promise.all([
    readText(host().network.request({ url: '.', ...request })),
    readText(host().readPackaged('bundle_build.txt', request)),
  ]);
  const [own, present] = [import.meta.url, page].map((text) => SCRIPT.exec(text)?.[0]);
  const build = new BundleBuildInfo(content);
  const { timestamp } = AssetBundleInfoChecker.currentBundleBuildInfo ?? build;
  return (
    Boolean(own && present && own !== present) || (build.isValid && build.timestamp !== timestamp)
  );
}

/** Returns an empty text if the reply doesn't arrive or isn't successful. */
async function readText(asking: Promise<HttpReply>): Promise<string> {
  const reply = await asking.catch(() => null);
  return reply?.status === 200 ? binaryToString(reply.bytes) : '';
}

async function offerIfThere(onMissed: () => void): Promise<boolean> {
  // As long as the texts are still loading, nothing can be shown. The start itself then notices
  // that there is a newer version.
  const isNewer = i18nManager.has('net_game_update') && (await isNewerGameThere());
  if (!isNewer) onMissed();
  else {
    const allowTips = Entry.getManager(TipsManager)?.ignoreFurtherTips();
    tipDialog.show({
      text: i18nManager.getLabel('net_game_update'),
      button: i18nManager.getLabel('net_game_update_ok'),
      onPress: saveAndRestart,
      // The server no longer has the files of this version, so the player could do little without
      // the update. That's why they can't close this message.
      hasNoClose: true,
      // If the message can't be loaded, a tip takes its place.
      onMissed() {
        allowTips?.();
        tip('net_game_update');
        onMissed();
      },
    });
  }
  return isNewer;
}

/**
 * Saves the player's progress, then loads the new version. If the server can't be reached, the
 * saved record stays on the device, and the new version sends it.
 */
async function saveAndRestart(): Promise<void> {
  const endWaiting = playerPorts.showWaiting();
  await PlayerManager.flush();
  endWaiting();
  gameControl.restartGame();
}
