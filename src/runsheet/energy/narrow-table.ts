/**
 * For a table of few columns, which has no room for its rows' names beside them where the block is narrow: there they stand
 * above, and the columns share the width that each row gives them as a grid.
 */
export const narrowTable =
  '@max-3xs:block @max-3xs:w-full @max-3xs:[&_tr]:grid @max-3xs:[&_tr]:h-auto @max-3xs:[&>tbody]:block @max-3xs:[&>thead]:block';
export const rowName = '@max-3xs:col-span-full';
