/**
 * A thin vertical line for toolbars, hidden from assistive technology.
 */
export const ToolbarSeparator = () => <span aria-hidden className="mx-3 inline-block h-5 w-px shrink-0 bg-line" />;
