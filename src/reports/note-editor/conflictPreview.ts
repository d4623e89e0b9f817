const LENGTH = 800;

/** The beginning of a text, for the choice between two. */
export function conflictPreview(text: string): string {
  const shown = text.trim();
  if (!shown) return '(empty)';
  return shown.length > LENGTH ? `${shown.slice(0, LENGTH)}…` : shown;
}
