/**
 * The columns for each page: as many as have room for their longest words, each time with that of the names, so that one
 * sees whose figures they are.
 */
export function pagesOfColumns(widths: readonly number[], room: number, names: number): number[][] {
  const pages: number[][] = [];
  let left = 0;
  widths.forEach((width, column) => {
    if (column === names) return;
    if (!pages.length || width > left) {
      pages.push([names]);
      left = room - widths[names];
    }
    pages[pages.length - 1].push(column);
    left -= width;
  });
  return pages.map((columns) => columns.sort((a, b) => a - b));
}
