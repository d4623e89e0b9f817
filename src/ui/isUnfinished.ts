const typedIn = new WeakSet<EventTarget>();
document.addEventListener('input', ({ target }) => target && typedIn.add(target), true);

/** It was empty before somebody came, and holds nothing that could get lost. */
const isUntouched = (field: HTMLInputElement) => !field.value && !field.validity.badInput && !typedIn.has(field);

/**
 * Whether a form has a field below `place` that can't be saved as it stands. The field then says why. Ask before it
 * leaves the screen: out of sight nobody checks it any more, and it would be saved as nothing.
 */
export function isUnfinished(place: Element | null): boolean {
  const fields = place?.querySelectorAll<HTMLInputElement>('input, select, textarea') ?? [];
  const wrong = [...fields].find(
    (field) =>
      field.form && !isUntouched(field) && (!field.checkValidity() || field.getAttribute('aria-invalid') === 'true'),
  );
  wrong?.focus();
  wrong?.reportValidity();
  return !!wrong;
}
