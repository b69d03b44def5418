import { beforeAll, describe, expect, it } from 'vitest';
import { openScreen, type Screen } from '../host/node/open-screen';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { AudioClip } from './audio-clip';
import { AudioSource } from './audio-source';

let screen: Screen;
const music = new AudioClip('music', { duration: 2 });
const ding = new AudioClip('ding', { duration: 0.5 });

beforeAll(async () => {
  screen = await openScreen();
});

function newSource(): AudioSource {
  const node = new Node('source');
  node.parent = stage.root;
  return node.addComponent(AudioSource);
}

describe('AudioSource', () => {
  it('ends with its clip, and goes on for ever when it loops', () => {
    const [once, loop] = [newSource(), newSource()];
    for (const source of [once, loop]) source.clip = music;
    loop.loop = true;
    once.play();
    loop.play();
    screen.wait(1.5);
    expect(once.playing).toBe(true);
    screen.wait(1);
    expect([once.playing, loop.playing]).toEqual([false, true]);
    loop.node.destroy();
    expect(loop.playing).toBe(false);
    loop.play();
    expect(loop.playing).toBe(false);
  });

  it('goes on where it was paused', () => {
    const source = newSource();
    source.clip = music;
    source.play();
    screen.wait(1.5);
    source.pause();
    screen.wait(3);
    expect(source.playing).toBe(false);
    source.resume();
    screen.wait(0.4);
    expect(source.playing).toBe(true);
    screen.wait(0.2);
    expect(source.playing).toBe(false);
  });

  it('fades its clip, not the short sounds beside it, and is at full level again', () => {
    const source = newSource();
    source.clip = music;
    source.loop = true;
    source.volume = 3;
    source.play();
    source.fade(0, 1);
    screen.wait(0.5);
    source.playOneShot(ding);
    expect(source.volume).toBe(1);
    expect(source.level).toBeCloseTo(0.5, 1);
    screen.wait(0.6);
    expect(source.playing).toBe(false);
    source.play();
    expect(source.level).toBe(1);
  });

  it('takes a missing clip in silence', () => {
    const source = newSource();
    source.play();
    source.playOneShot(null);
    expect(source.playing).toBe(false);
  });
});
