import { assertUnreachable } from './guards.ts';

const runColors = Object.freeze([
  '#0077ff',
  '#f39900',
  '#66ff33',
  '#ff3344',
  '#fed700',
  '#cc33ff',
  '#00ffc7',
  '#6734ff',
  '#fc5300',
] as const);
const furtherRunColors = Object.freeze(runColors.slice(2));

export const returnColormap = (): readonly string[] => runColors;
export const returnRunColormap = (): readonly string[] => furtherRunColors;
export const primaryRunColor = runColors[0];
export const secondaryRunColor = runColors[1];

const trackingHighlights = {
  warning: { backgroundColor: '#fbbf24', color: '#374151' },
  critical: { backgroundColor: '#ef4444', color: '#ffffff' },
  change: { backgroundColor: '#fef08a', color: '#374151' },
} as const;
type TrackingHighlight = keyof typeof trackingHighlights;

export const getTrackingHighlightStyle = (kind?: TrackingHighlight | null) =>
  kind ? trackingHighlights[kind] : undefined;

const shares = { soft: { black: 7, white: 10 }, softer: { black: 15, white: 20 } } as const;

/** The colour of text that stays readable on a ground of the given colour ("#" and six digits). */
export function getContrastYIQ(color: string, mode: 'hard' | 'soft' | 'softer' = 'soft'): string {
  const start = color.startsWith('#') ? 1 : 0;
  const channel = (index: number) => Number.parseInt(color.slice(start + 2 * index, start + 2 * index + 2), 16);
  const brightness = (299 * channel(0) + 587 * channel(1) + 114 * channel(2)) / 1000;
  const text = brightness >= 128 ? 'black' : 'white';
  if (mode === 'hard') return text;
  if (mode !== 'soft' && mode !== 'softer') return assertUnreachable(mode);
  return `color-mix(in lch, ${text}, ${color} ${shares[mode][text]}%)`;
}
