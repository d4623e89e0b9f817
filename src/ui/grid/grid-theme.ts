/*
 * Sets the look of the grids on top of the library's Quartz theme: sizes are fixed numbers here,
 * while colours, font and shadows come from CSS variables of the page. The narrow theme is derived
 * from the general one, so a change to a shared parameter reaches both, except for row height and
 * cell padding, which it sets itself.
 */
import { themeQuartz } from 'ag-grid-community';

/**
 * `color('line')` gives `var(--color-line)`. The browser resolves it, so a changed variable shows
 * without a new theme.
 */
const color = (role: string) => `var(--color-${role})`;
/**
 * A border of 1 px. `as const` keeps `'solid'` a literal type; as a mere string it would not fit
 * the border parameters.
 */
const line = (role: string) => ({ style: 'solid', width: 1, color: color(role) }) as const;

/** One theme for both modes: every colour is a token, so the grid follows the page. */
export const gridTheme = themeQuartz.withParams({
  browserColorScheme: 'inherit',
  fontFamily: 'var(--font-sans)',
  fontSize: 13,
  spacing: 4,
  rowHeight: 28,
  headerHeight: 25,
  iconSize: 14,
  cellHorizontalPadding: 8,
  wrapperBorderRadius: 0,
  borderRadius: 2,

  backgroundColor: color('page'),
  foregroundColor: color('text'),
  accentColor: color('accent'),
  borderColor: color('line'),
  chromeBackgroundColor: color('surface'),
  wrapperBorder: line('line'),

  headerBackgroundColor: color('surface'),
  headerTextColor: color('muted'),
  headerFontSize: 12,
  headerFontWeight: 500,
  headerRowBorder: line('line'),
  headerColumnBorder: false,
  headerColumnResizeHandleColor: color('line'),
  headerColumnResizeHandleHeight: 12,
  headerColumnResizeHandleWidth: 1,

  rowBorder: line('line-soft'),
  pinnedColumnBorder: line('line'),
  rowHoverColor: color('hover'),
  selectedRowBackgroundColor: color('accent-soft'),

  inputHeight: 24,
  paginationPanelHeight: 32,
  inputBackgroundColor: color('field'),
  inputBorder: line('line'),
  inputFocusBorder: line('accent'),
  inputFocusShadow: `0 0 0 1px ${color('accent')}`,
  buttonBackgroundColor: color('surface'),
  buttonHoverBackgroundColor: color('hover'),
  checkboxBorderRadius: 2,
  checkboxBorderWidth: 1,
  checkboxUncheckedBorderColor: color('muted'),
  checkboxCheckedBackgroundColor: color('accent-fill'),
  checkboxCheckedBorderColor: color('accent-fill'),
  checkboxCheckedShapeColor: color('white'),

  menuBackgroundColor: color('raised'),
  menuBorder: line('line'),
  menuShadow: 'var(--shadow-float)',
  popupShadow: 'var(--shadow-float)',
});

/** Denser rows, for tables beside other things. */
export const narrowGridTheme = gridTheme.withParams({ rowHeight: 24, cellHorizontalPadding: 4 });
