/*
 * Checks when an audio source counts as playing: with a looping clip, with one that ends, without
 * a clip and after its node is destroyed. The tests share one screen, and each source gets a new
 * node under the stage's root.
 */
import { beforeAll, describe, expect, it } from 'vitest';
import { openScreen, type Screen } from '../host/node/open-screen';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { AudioClip } from './audio-clip';
import { AudioSource } from './audio-source';

let screen: Screen;
const music = new AudioClip('music', { duration: 2 });

beforeAll(async () => {
  screen = await openScreen();
});

function newSource(): AudioSource {
  const node = new Node('source');
  node.parent = stage.root;
  return node.addComponent(AudioSource);
}

describe('AudioSource', () => {
  it('ends with its clip, but continues forever if it loops', () => {
    const [once, loop] = [newSource(), newSource()];
    for (const source of [once, loop]) source.clip = music;
    loop.loop = true;
    once.play();
    loop.play();
    // The clip lasts 2, so it is still playing at 1.5 and has ended at 2.5, after the second wait.
    screen.wait(1.5);
    expect(once.isPlaying).toBe(true);
    screen.wait(1);
    expect([once.isPlaying, loop.isPlaying]).toEqual([false, true]);
    loop.node.destroy();
    expect(loop.isPlaying).toBe(false);
    // The component is no longer valid, so `play` returns before it asks the host for a voice.
    loop.play();
    expect(loop.isPlaying).toBe(false);
  });

  it('does nothing without a clip', () => {
    const source = newSource();
    source.play();
    source.playOneShot(null);
    expect(source.isPlaying).toBe(false);
  });
});
