/** Puts the focus into a field so that what is typed or scanned next takes the place of its text. */
export function enterField(field?: HTMLElement | null) {
  field?.focus();
  if (field instanceof HTMLInputElement) field.select();
}
