/**
 * Notices don't stack here, but the library brings the styles for it. One of them holds for all that lies in a part that
 * isn't the last of its parent, so for everything that is added at the end of anything the browser works out the styles of
 * all parts beside it anew: 0.1 s a time in a large table.
 */
export function dropStackedNotices() {
  for (const { sheet } of document.querySelectorAll('style'))
    for (let i = (sheet?.cssRules.length ?? 0) - 1; i >= 0; i--)
      if (sheet?.cssRules[i].cssText.startsWith('.Toastify__toast--stacked')) sheet.deleteRule(i);
}
