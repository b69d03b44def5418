/*
 * Builds the grounds of buttons and of the level badge as pictures, by stacking SVG layers from
 * the shadow up. `roundButton` is the base of the small named buttons: they pass it a finished
 * drawing, which becomes its top layer. That drawing is not scaled, so its coordinates must suit
 * the button's size.
 */
import { glaze, glazedPlate, highlight, shadow, shadowOverhang, shine } from './light';
import { colors, type RoleName, roles } from './palette';
import type { Picture } from './picture';
import { box, disc, line, oval, radial } from './svg';

/** A round button. Windows show it 72 to 124 wide, with an icon of 62 to 70% of that width. */
export function roundButton(role: RoleName, size = 104, sign = ''): Picture {
  const radius = size / 2;
  const lip = size * 0.08;
  // The face is smaller than the button, to leave room for the lip below. At size 104 the lip is
  // 8.32 and the face radius 47.84: the face covers 0 to 95.68, and the edge disc 8.32 to 104.
  const face = radius - lip / 2;
  const { light, base, edge } = roles[role];
  // The centre lies above the middle, so the light gathers at the lower rim. The bottom is at 100%
  // of the radius, but the top only at 61%, before the first stop at 78%.
  const reflected = radial(
    [
      [0.78, light, 0],
      [1, light, 0.5],
    ],
    0.5,
    0.38,
    0.62,
  );
  return {
    width: size,
    height: size,
    overhang: shadowOverhang('button'),
    svg: [
      shadow(box(0, 0, size, size), radius, 'button'),
      disc(radius, radius + lip / 2, face, edge),
      disc(radius, face, face, base),
      disc(radius, face, face, glaze(role)),
      disc(radius, face, face - 2, reflected),
      oval(radius, radius * 0.56, radius * 0.74, radius * 0.42, shine),
      highlight(radius * 0.36, radius * 0.28, size / 90),
      sign,
    ].join(''),
  };
}

/** Draws the lines of a sign in white, on wider lines in the edge colour of the role. */
function sign(role: RoleName, path: string, size: number): string {
  // At size 72 the lines are 14.4 and 9 wide, which leaves a rim of 2.7, a little thicker below
  // because of the shift.
  return (
    line(path, roles[role].edge, size * 0.2, { transform: `translate(0 ${size * 0.015})` }) +
    line(path, colors.white, size * 0.125)
  );
}

/**
 * The cross is centred on 38, 35, the middle of the raised face, not on 38, 38, the middle of the
 * button.
 */
export function closeButton(): Picture {
  return roundButton('rose', 76, sign('rose', 'M25 22l26 26m0-26l-26 26', 76));
}

export function plusButton(): Picture {
  return roundButton('jade', 44, line('M13 20.5h18m-9-9v18', colors.white, 7));
}

export function backButton(): Picture {
  return roundButton('sky', 72, sign('sky', 'M50 33H24M34 21.5L22.5 33 34 44.5', 72));
}

export function menuButton(): Picture {
  return roundButton('mute', 72, sign('mute', 'M23 22h26M23 33.5h26M23 45h26', 72));
}

export function infoButton(): Picture {
  return roundButton('sky', 72, sign('sky', 'M36 32v15M36 19v.5', 72));
}

export function helpButton(): Picture {
  const hook = 'M27 26a9.2 9.2 0 1 1 13.6 8.2c-3 1.8-4.4 3-4.4 5.2M36.2 50v.4';
  return roundButton('sky', 72, sign('sky', hook, 72));
}

/** Square button at the start of the order strip, with an icon above its name. */
export function orderStripButton(role: RoleName): Picture {
  // Holds only the shadow and the plate; the icon and the name are not part of this picture.
  const area = box(0, 0, 92, 100);
  return {
    width: area.width,
    height: area.height,
    overhang: shadowOverhang('button'),
    svg: shadow(area, 30, 'button') + glazedPlate(area, 30, role, 8),
  };
}

/** Ground for the player's level: a sky-blue disc in a white flower. */
export function levelBadge(): Picture {
  const middle = 39;
  // Ten petals stand 36° apart and overlap. The first reaches 83.5, which is 5.5 beyond the 78
  // wide picture, hence the 6 added to the overhang.
  const petals = Array.from({ length: 10 }, (_, index) => {
    const turn = (index * Math.PI) / 5;
    return [middle + 32 * Math.cos(turn), middle + 32 * Math.sin(turn)] as const;
  });
  const flower = (down: number, color: string) =>
    petals.map(([x, y]) => disc(x, y + down, 12.5, color)).join('');
  return {
    width: 78,
    height: 78,
    overhang: shadowOverhang('card').map((room) => room + 6) as [number, number, number, number],
    svg: [
      shadow(box(-4, -4, 86, 86), 43, 'card'),
      flower(3, colors.lip),
      flower(0, colors.white),
      disc(middle, middle, 34, roles.sky.edge),
      disc(middle, middle - 2, 32, glaze('sky')),
      oval(middle, 21, 22, 12, shine),
      highlight(20, 13, 0.7),
    ].join(''),
  };
}
