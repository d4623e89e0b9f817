/** The look that all controls in this folder share; other parts of the kit use it to look the same. */
export const plainBaseClasses = {
  backgroundColorDeep: 'bg-page',
  backgroundColor: 'bg-control',
  backgroundColorSoft: 'bg-surface',
  backgroundHighlight: 'bg-strip',
  borderColor: 'border-line',
  borderColorSoft: 'border-line-soft',
  textColor: 'text-text',
  textColorSoft: 'text-muted',
  spacing: {
    loose: 'px-2 py-1.5',
    normal: 'px-2 py-1',
    tight: 'px-1.5 py-0.5',
    /** a control that sits inside another control of the kit */
    _internal_only_none: 'p-0',
  },
  size: { normal: 'text-md', sm: 'text-xs' },
  /** The element keeps the height of one text line while it is empty. */
  keepHeightWhenEmpty: 'empty:before:invisible empty:before:content-["."]',
  /** An element whose content isn't text gets the height of one text line. */
  keepHeightWhenNotEmpty: 'before:invisible before:w-0 before:content-["."]',
} as const;

export type PlainSize = keyof typeof plainBaseClasses.size;
export type PlainSpacing = keyof typeof plainBaseClasses.spacing;
export type PlainStatus = 'normal' | 'error' | 'warning';

export const plainBaseDefaults = { labelPosition: 'above', size: 'normal', spacing: 'normal' } as const;
