/**
 * Whether a form has a field below `place` that can't be saved as it stands. The field then says why. Ask before it
 * leaves the screen: out of sight nobody checks it any more, and it would be saved as nothing.
 */
export function isUnfinished(place: Element | null): boolean {
  const fields = place?.querySelectorAll<HTMLInputElement>('input, select, textarea') ?? [];
  const wrong = [...fields].find(
    (field) => field.form && (!field.checkValidity() || field.getAttribute('aria-invalid') === 'true'),
  );
  wrong?.focus();
  wrong?.reportValidity();
  return !!wrong;
}
