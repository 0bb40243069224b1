import type { SheetPlan } from '../sheets';
import type { Pen } from './brush';

const TURN = Math.PI * 2;

function glow(pen: Pen, x: number, y: number, radius: number, color: string, alpha: number): void {
  const light = pen.createRadialGradient(x, y, 0, x, y, Math.max(radius, 0.5));
  light.addColorStop(0, color.replace('A', `${alpha}`));
  light.addColorStop(1, color.replace('A', '0'));
  pen.fillStyle = light;
  pen.beginPath();
  pen.arc(x, y, Math.max(radius, 0.5), 0, TURN);
  pen.fill();
}

function ring(pen: Pen, radius: number, flat: number, color: string, width: number): void {
  pen.beginPath();
  pen.ellipse(0, 0, Math.max(radius, 0.5), Math.max(radius * flat, 0.5), 0, 0, TURN);
  pen.strokeStyle = color;
  pen.lineWidth = width;
  pen.stroke();
}

/** Sparks that rise out of a circle. */
function sparks(pen: Pen, t: number, count: number, reach: number, height: number, color: string): void {
  for (let i = 0; i < count; i++) {
    const angle = (i / count) * TURN + i * 1.7;
    const age = (t + i * 0.37) % 1;
    const x = Math.cos(angle) * reach * (0.6 + 0.4 * Math.sin(i * 5));
    const y = Math.sin(angle) * reach * 0.4 - age * height;
    glow(pen, x, y, 3.2 * (1 - age) + 0.6, color, 0.9 * (1 - age));
  }
}

const room = (size: number, up = size): SheetPlan['room'] => [size, up, size, size];

const effect = (
  path: string,
  frames: number,
  interval: number,
  space: SheetPlan['room'],
  paint: (pen: Pen, t: number) => void,
): SheetPlan => ({
  path,
  frames,
  interval,
  room: space,
  paint: (pen, frame) => paint(pen, frame / frames),
});

/** Lights and marks on the ground, around figures and in windows. */
export function effectSheets(): SheetPlan[] {
  const portal = (pen: Pen, t: number) => {
    glow(pen, 0, -4, 70, 'rgba(90,190,255,A)', 0.45);
    for (let i = 0; i < 3; i++)
      ring(pen, 26 + ((t + i / 3) % 1) * 34, 0.42, `rgba(170,230,255,${0.9 * (1 - ((t + i / 3) % 1))})`, 2.5);
    sparks(pen, t, 16, 40, 110, 'rgba(190,240,255,A)');
  };
  const hit = (color: string) => (pen: Pen, t: number) => {
    glow(pen, 0, -46, 14 + t * 36, color, 0.85 * (1 - t));
    for (let i = 0; i < 9; i++) {
      const angle = (i / 9) * TURN + 0.3;
      const from = 6 + t * 26;
      pen.beginPath();
      pen.moveTo(Math.cos(angle) * from, -46 + Math.sin(angle) * from);
      pen.lineTo(Math.cos(angle) * (from + 16 * (1 - t)), -46 + Math.sin(angle) * (from + 16 * (1 - t)));
      pen.strokeStyle = color.replace('A', `${1 - t}`);
      pen.lineWidth = 3 * (1 - t) + 0.5;
      pen.lineCap = 'round';
      pen.stroke();
    }
  };
  const aura = (color: string) => (pen: Pen, t: number) => {
    glow(pen, 0, -150, 240, color, 0.28 + 0.08 * Math.sin(t * TURN));
    ring(pen, 130 + 8 * Math.sin(t * TURN), 0.3, color.replace('A', '0.6'), 3);
    pen.scale(2.4, 2.4);
    sparks(pen, t, 22, 62, 150, color);
  };
  return [
    effect('npc/100/100', 10, 90, room(90, 160), portal),
    effect('effect/13/13', 8, 120, room(40, 60), (pen, t) => {
      glow(pen, 0, 22, 22, 'rgba(120,220,255,A)', 0.3 + 0.12 * Math.sin(t * TURN));
      sparks(pen, t, 4, 16, 44, 'rgba(160,230,255,A)');
    }),
    effect('effect/21/21', 7, 60, room(44), (pen, t) => {
      ring(pen, 6 + t * 26, 0.5, `rgba(255,225,130,${1 - t})`, 3);
      ring(pen, 2 + t * 14, 0.5, `rgba(255,250,220,${1 - t})`, 2);
    }),
    effect('effect/15/15', 10, 80, room(90, 200), (pen, t) => {
      glow(pen, 0, -50, 70, 'rgba(255,220,120,A)', 0.5 * (1 - t));
      sparks(pen, t, 20, 40, 150, 'rgba(255,230,150,A)');
    }),
    effect('effect/100/100', 8, 70, room(60, 120), hit('rgba(255,190,90,A)')),
    effect('effect/111/111', 8, 100, room(50), (pen, t) => {
      ring(pen, 34 + 2 * Math.sin(t * TURN), 0.46, 'rgba(255,80,60,0.9)', 2.5);
      ring(pen, 28, 0.46, 'rgba(255,170,120,0.5)', 1.5);
    }),
    effect('effect/112/112', 8, 100, room(50), (pen, t) => {
      ring(pen, 34 + 2 * Math.sin(t * TURN), 0.46, 'rgba(110,220,110,0.9)', 2.5);
      ring(pen, 28, 0.46, 'rgba(190,255,180,0.5)', 1.5);
    }),
    effect('effect/131/131', 8, 110, room(50, 80), (pen, t) => {
      pen.fillStyle = '#3f7a35';
      for (let i = -2; i <= 2; i++) {
        pen.beginPath();
        pen.ellipse(i * 7, -12 - Math.abs(i) * -2, 4, 15, i * 0.35 + Math.sin(t * TURN) * 0.04, 0, TURN);
        pen.fill();
      }
      for (const [x, y] of [
        [0, -28],
        [-12, -20],
        [12, -21],
      ]) {
        glow(pen, x, y, 9, 'rgba(255,190,240,A)', 0.55 + 0.25 * Math.sin(t * TURN));
        pen.fillStyle = '#ff9ed2';
        pen.beginPath();
        pen.arc(x, y, 4, 0, TURN);
        pen.fill();
      }
    }),
    effect('effect/600/600', 8, 70, room(60, 120), hit('rgba(255,110,80,A)')),
    effect('skill/1/1', 8, 60, room(60, 120), hit('rgba(150,210,255,A)')),
    effect('uieff/11001/11001', 12, 90, room(330, 420), aura('rgba(255,150,80,A)')),
    effect('uieff/11002/11002', 12, 90, room(330, 420), aura('rgba(110,180,255,A)')),
    effect('uieff/11003/11003', 12, 90, room(330, 420), aura('rgba(140,240,150,A)')),
  ];
}
