import { config_default } from './settings.ts';

/** The language in which the person reads dates and times. */
export const timeLocale = (): string => config_default.get('timezone.timeLocale') || 'de-DE';
