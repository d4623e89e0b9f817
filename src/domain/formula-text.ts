/**
 * What a spreadsheet would calculate, or send elsewhere, when it opens a CSV file. Numbers, times and lone signs are what
 * they look like.
 */
export const formulaText = /^(?![+-](?:[\d.,:]*\d(?:e[+-]?\d+)?%?)?$)[=+\-@\t\r]/i;
