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

/** For plots with many runs: each as far as possible from all before it, and to be seen on light and dark grounds. */
const manyRunColors = [
  ...furtherRunColors,
  '#008040 #80a0e0 #806020 #ff80a0 #4060a0 #40c080 #a02080 #00e000 #00ff60 #ff00a0 #a0c000',
  '#40a000 #c0a060 #20c0ff #a060c0 #ff00ff #00a0c0 #e040a0 #00c040 #c080ff #c06060 #ff60ff',
  '#60a040 #c04020 #ff0020 #c000e0 #008080 #c08020 #4080e0 #40c0c0 #ff8040 #60e000 #8060ff',
].flatMap((colors) => colors.split(' '));

/** The colour of a run by its place among those that have none of their own. The first forty all differ. */
export const runColorAt = (place: number): string => manyRunColors[place % manyRunColors.length];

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
