/*
 * Checks the pattern that names exported files and supplies sample values to show one with. The
 * check stops at the first fault: blank, without tokens, or with unknown ones.
 */
import { type FilenameValues, filenamePatternTokens } from '../preview/resolveReportFilename.ts';

/** Why a pattern for file names won't do; nothing for one that does. */
export function validateFilenamePattern(pattern: string): string | undefined {
  if (!pattern.trim()) return 'Filename pattern is required';
  // Braces around anything but word characters don't count as a token, so "{event-name}" alone is
  // reported as having none.
  const tokens = Array.from(pattern.matchAll(/\{(\w+)\}/g), ([, token]) => token);
  if (!tokens.length) return 'Pattern must contain at least one token, e.g. {series}';
  const unknown = tokens.filter((token) => !filenamePatternTokens.some((known) => known === token));
  return unknown.length ? `Unknown tokens: ${unknown.join(', ')}` : undefined;
}

export const filenamePatternSampleValues: FilenameValues = {
  series: 'Series',
  season: '2026',
  event: 'Round 1',
  title: 'Event Report',
  track: 'Track Name',
  eventType: 'Race',
};
