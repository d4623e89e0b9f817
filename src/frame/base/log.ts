/*
 * Sends each log call to the shell's bridge where there is one, else to the console of a
 * development build; any other build without a bridge logs nothing, and a failing log call never
 * throws.
 */
import { shellBridge } from './settings.ts';

const LEVELS = ['debug', 'error', 'info', 'log', 'silly', 'verbose', 'warn'] as const;
export type Logger = Record<(typeof LEVELS)[number], (...values: unknown[]) => void>;

/** Only in a development build. */
export const isDev = () => import.meta.env.DEV;

function write(level: (typeof LEVELS)[number], values: unknown[]) {
  try {
    if (shellBridge) shellBridge.log[level](...values);
    else if (isDev()) console[level === 'silly' || level === 'verbose' ? 'debug' : level](...values);
  } catch {
    // Who logs must not fail for it.
  }
}

export const logger = Object.fromEntries(
  LEVELS.map((level) => [level, (...values: unknown[]) => write(level, values)]),
) as Logger;
