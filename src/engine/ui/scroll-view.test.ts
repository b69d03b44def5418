/*
 * Drives a scroll view through simulated fingers, raw host events and its own methods, then
 * compares its offset, its events and the place of its content. One screen serves all tests, but
 * the stage is emptied before each, so no list of an earlier test can catch a touch. World y
 * points up, and `offset.y` grows as the content moves up, so dragging 30 upwards adds 30. As the
 * window is 400 high, taller content can be scrolled by its height minus 400.
 */
import { beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { Finger } from '../host/node/finger';
import { openScreen, type Screen } from '../host/node/open-screen';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { clock } from '../time/clock';
import { ScrollView } from './scroll-view';

let screen: Screen;
let finger: Finger;

/**
 * Creates a scroll view of 200 × 400 in the middle of the screen. The parameters are the size of
 * its content.
 */
function list(width: number, height: number, parent = stage.root): ScrollView {
  const node = new Node('scroll').setSize(200, 400);
  const content = new Node('content').setSize(width, height);
  // The scroll view looks its content up by name when it is enabled, so the content is attached
  // before the list joins its parent.
  content.parent = node;
  const scroll = node.addComponent(ScrollView);
  node.parent = parent;
  // The window now spans 275 to 475 across and 600 to 1000 upwards, which the finger positions and
  // world bounds in the tests rely on.
  if (parent === stage.root) node.setPosition(375, 800);
  return scroll;
}

beforeAll(async () => {
  screen = await openScreen();
});

beforeEach(() => {
  stage.root.destroyAllChildren();
  finger = screen.finger;
});

describe('dragging', () => {
  it('follows the finger, glides on after a fling and comes to rest, with an event at the beginning and at the end', () => {
    const scroll = list(200, 4000);
    const calls: string[] = [];
    scroll.node.on('scroll-began', () => calls.push('began'));
    scroll.node.on('scroll-ended', () => calls.push('ended'));
    expect(scroll.content?.worldBounds).toMatchObject({ y: 1000 - 4000, height: 4000 });

    finger.press({ x: 375, y: 700 }).moveBy(0, 30).moveBy(0, 30);
    expect(scroll.offset.y).toBe(60);
    for (let i = 0; i < 8; i++) finger.moveBy(0, 30);
    finger.release();
    const left = scroll.offset.y;
    screen.wait(4);
    // A glide covers at most its speed divided by `FRICTION`, so more than 300 units need over 720
    // units a second at release.
    expect(scroll.offset.y).toBeGreaterThan(left + 300);
    expect(calls).toEqual(['began', 'ended']);
  });

  it('glides on after a flick that is over before the next frame', () => {
    const scroll = list(200, 4000);
    const { events } = screen.host;
    const now = vi.spyOn(clock, 'steadyTime').mockReturnValue(0);
    clock.runFrameAt(0);
    now.mockReturnValue(80);
    // Press, move and release share one time with no frame between them. Host events count y
    // downwards, so going from 900 to 700 drags the content up by 200.
    events.emit('pointer-down', 1, 375, 900);
    events.emit('pointer-move', 1, 375, 700);
    events.emit('pointer-up', 1, 375, 700);
    now.mockRestore();
    screen.wait(4);
    expect(scroll.offset.y).toBeGreaterThan(800);
  });

  it('stays where the finger rested before it was lifted', () => {
    const scroll = list(200, 4000);
    finger.press({ x: 375, y: 700 });
    for (let i = 0; i < 10; i++) finger.moveBy(0, 20);
    // These movements add up to 0, so an offset other than 200 at the end would come from a glide.
    for (const tremor of [1, -2, 1, 2, -2]) finger.moveBy(0, tremor);
    finger.release();
    screen.wait(1);
    expect(scroll.offset.y).toBe(200);
  });

  it('follows one finger, even while another one rests on it', () => {
    const scroll = list(200, 4000);
    const palm = new Finger(screen, 2).press({ x: 450, y: 650 });
    finger.press({ x: 375, y: 700 }).moveBy(0, 30).moveBy(0, 30);
    palm.moveBy(0, 50).release();
    expect(scroll.offset.y).toBe(60);
    finger.release();
  });

  it('follows the next finger if the hand that has dragged it now rests there', () => {
    const scroll = list(200, 4000);
    const palm = new Finger(screen, 2).press({ x: 450, y: 650 }).moveBy(0, 20);
    screen.wait(0.5);
    palm.moveBy(0, 1);
    finger.press({ x: 375, y: 700 }).moveBy(0, 30).moveBy(0, 30);
    // The palm's 20 and 1 count while it has the drag, and the finger that takes over adds 60.
    expect(scroll.offset.y).toBe(81);
    // A tremble of the hand doesn't take the drag back from the finger, even if the finger rested.
    screen.wait(0.5);
    palm.moveBy(0, -1);
    finger.moveBy(0, 30);
    palm.release();
    expect(scroll.offset.y).toBe(111);
    finger.release();
  });

  it('glides on if a hand that slipped during the drag only trembles afterwards', () => {
    const scroll = list(200, 4000);
    const palm = new Finger(screen, 2).press({ x: 450, y: 650 });
    finger.press({ x: 375, y: 700 });
    for (let i = 0; i < 8; i++) finger.moveBy(0, 30);
    palm.moveBy(0, 15);
    finger.moveBy(0, 30).release();
    const left = scroll.offset.y;
    // If this tremble grabbed the list again, `hold` would set the speed to 0 and end the glide.
    palm.moveBy(0, 1);
    screen.wait(1);
    expect(scroll.offset.y).toBeGreaterThan(left + 100);
    palm.release();
  });

  it('gives way beyond its ends, springs back, and reports that once', () => {
    const scroll = list(200, 1000);
    const sides: string[] = [];
    scroll.node.on('scroll-bounced', (side) => sides.push(side));
    // The pull of 200 beyond the top shows as 400 * 100 / (400 + 100) = 80, so the offset is about
    // -80. No bounce is reported until the finger lets go.
    finger.press({ x: 375, y: 800 }).moveBy(0, -100).moveBy(0, -100);
    expect(scroll.offset.y).toBeLessThan(-50);
    expect(scroll.offset.y).toBeGreaterThan(-100);
    finger.release();
    screen.wait(1.5);
    expect(scroll.offset.y).toBe(0);

    finger.drag({ x: 375, y: 700 }, { x: 375, y: 950 }, 0.05);
    screen.wait(4);
    expect(scroll.offset.y).toBe(600);
    expect(sides).toEqual(['top', 'bottom']);
  });

  it('runs against its end in the same way at any frame rate', () => {
    const places = (rate: number): number[] => {
      const scroll = list(200, 1000);
      finger.press({ x: 375, y: 700 });
      for (let i = 0; i < 8; i++) finger.moveBy(0, 30);
      finger.release();
      return Array.from({ length: 10 }, () => {
        // Ten samples are taken 0.1 seconds apart, after 12, 3 or 1 frames each. Only the glide
        // runs at the given rate; the drag before it is the same every time.
        for (let frame = 0; frame < rate / 10; frame++) clock.runFrame(1 / rate);
        return Math.round(scroll.offset.y);
      });
    };
    const smooth = places(120);
    // The list must really run past its end at 600, or the comparison wouldn't cover the change
    // from gliding to springing back within a frame.
    expect(Math.max(...smooth)).toBeGreaterThan(610);
    expect(smooth.at(-1)).toBe(600);
    expect([30, 10].map(places)).toEqual([smooth, smooth]);
  });

  it('claims the finger from the button under it, and a tap that stops a fling clicks nothing', () => {
    const scroll = list(200, 4000);
    // The row is nearly as long as the content, so it is still under the finger after the fling.
    const row = new Node('row').setSize(200, 3900);
    const heard: string[] = [];
    for (const name of ['touch-start', 'touch-end', 'touch-cancel'] as const) {
      row.on(name, () => heard.push(name));
    }
    row.parent = scroll.content;
    finger.tap({ x: 375, y: 700 });
    finger.drag({ x: 375, y: 700 }, { x: 375, y: 900 }, 0.1);
    expect(heard.splice(0)).toEqual(['touch-start', 'touch-end', 'touch-start', 'touch-cancel']);
    // The list is still gliding here. This tap must stop it without the row hearing even a
    // `touch-start`.
    finger.tap({ x: 375, y: 700 });
    expect(heard).toEqual([]);
    const { y } = scroll.offset;
    screen.wait(1);
    expect(scroll.offset.y).toBe(y);
  });

  it('stays in place while a finger swipes across it and wobbles', () => {
    const scroll = list(200, 2000);
    // The second step alone goes more upwards than sideways, but the whole way is then 48 across
    // and 12 up, which a vertical list refuses.
    finger.press(scroll.node).moveBy(40, 0).moveBy(8, 12).moveBy(40, 0).moveBy(8, 12).release();
    expect(scroll.offset.y).toBe(0);
  });

  it('leaves drags along the other axis to the list around it', () => {
    const outer = list(2000, 400);
    outer.horizontal = true;
    outer.vertical = false;
    const inner = list(200, 2000, outer.content as Node);
    inner.node.setPosition(-900, 0);
    // The first step goes mainly sideways, so the outer list gets the drag and keeps it. The 50
    // upwards that follow move neither list.
    finger.press(inner.node).moveBy(-40, 20).moveBy(0, 50);
    screen.wait(0.5);
    finger.release();
    expect([outer.offset.x, inner.offset.y]).toEqual([40, 0]);
    screen.wait(0.2);
    finger.press(outer.node).moveBy(20, 40).moveBy(50, 0);
    expect(inner.offset.y).toBe(40);
  });
});

describe('scrolling by code', () => {
  it('goes to offsets, ends and nodes, at once or in a given time', () => {
    const scroll = list(200, 1400);
    const row = new Node('row').setSize(200, 100).setPosition(0, 0);
    row.parent = scroll.content;
    let ended = 0;
    scroll.node.on('scroll-ended', () => ended++);
    scroll.scrollTo({ y: 250 });
    // A jump ends at once, so it reports `scroll-ended` without a wait.
    expect([scroll.offset.y, ended]).toEqual([250, 1]);
    scroll.scrollToBottom(0.3);
    screen.wait(0.1);
    expect(ended).toBe(1);
    screen.wait(0.25);
    expect([scroll.offset.y, ended]).toEqual([1000, 2]);
    scroll.scrollToNode(row);
    // The row's middle is 700 below the top of the content and the window's middle is 200 below
    // its own top, which leaves 500.
    expect(scroll.offset.y).toBe(500);
  });

  it('continues from where code has placed the content, and stays within content that has become shorter', () => {
    const scroll = list(200, 1400);
    const content = scroll.content as Node;
    content.setAnchor(0.5, 1).y += 300;
    // Reading `offset` takes over the node's new position, so no frame has to run first.
    expect(scroll.offset.y).toBe(300);
    content.height = 500;
    expect(scroll.offset.y).toBe(100);
    content.height = 100;
    expect([scroll.offset.y, content.worldBounds.y]).toEqual([0, 900]);

    content.height = 1400;
    scroll.scrollToBottom(0.3);
    screen.wait(0.1);
    // The goal was 1000, but the content now ends at 100. The running movement must clamp its goal
    // on the way.
    content.height = 500;
    screen.wait(0.3);
    expect(scroll.offset.y).toBe(100);
  });

  it('keeps its content at the upper left of a window that grows', () => {
    const scroll = list(200, 300);
    const content = scroll.content as Node;
    const view = new Node('view').setSize(100, 100);
    view.parent = scroll.node;
    content.parent = view;
    // Setting null starts a new search, which now finds "view/content". The view thereby becomes
    // the window whose size is watched.
    scroll.content = null;
    view.setSize(200, 400);
    expect(content.worldBounds).toMatchObject({ x: 275, y: 700 });
  });

  it('moves with the wheel', () => {
    const scroll = list(200, 1400);
    screen.host.events.emit('wheel', 375, 824, 0, 100);
    // The second turn adds to the goal of the first, 100, and not to the offset, which is still 0.
    // Otherwise the list would stop at 100.
    screen.host.events.emit('wheel', 375, 824, 0, 100);
    screen.wait(0.5);
    expect(scroll.offset.y).toBe(200);
  });

  it("moves sideways with the wheel if it can't move up and down", () => {
    const scroll = list(200, 1400);
    Object.assign(scroll, { horizontal: true, vertical: false });
    // At its old width of 200, the content would have no room to move sideways.
    if (scroll.content) scroll.content.width = 3000;
    screen.host.events.emit('wheel', 375, 824, 0, 100);
    screen.wait(0.5);
    expect(scroll.offset).toMatchObject({ x: 100, y: 0 });
  });
});
