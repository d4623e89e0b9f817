type TextField = HTMLInputElement | HTMLTextAreaElement;
const isTextField = (target: EventTarget | null): target is TextField =>
  target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;

/** What stood in a field before it was last typed in, and how it reads since that ended. */
const entries = new WeakMap<TextField, { before: string; after?: string }>();
/** The field that is being typed in. There the browser undoes as it always does. */
let typing: TextField | undefined;
/** While more than one step is undone: the field they belong to. */
let whole: TextField | undefined;
let isElsewhere = false;

function begin(event: InputEvent) {
  const { target, inputType } = event;
  if (!isTextField(target)) return;
  if (inputType.startsWith('history')) {
    // Who undoes in a dialog means nothing behind it.
    if (target.closest('[aria-hidden=true], [inert]')) event.preventDefault();
  } else if (typing !== target) {
    typing = target;
    entries.set(target, { before: target.value });
  }
}

function end() {
  const field = typing;
  const entry = field && entries.get(field);
  typing = undefined;
  // By then it is written anew: "2,5" has become "2.50". No later: the next key may be Ctrl+Z.
  if (entry) queueMicrotask(() => (entry.after = field.value));
}

function goOn(event: InputEvent) {
  const { target: field, inputType } = event;
  if (whole) {
    isElsewhere = field !== whole;
    event.stopImmediatePropagation();
    return;
  }
  const isUndo = inputType === 'historyUndo';
  if (!(isUndo || inputType === 'historyRedo') || !isTextField(field) || field === typing) return;
  const { before, after } = entries.get(field) ?? {};
  const meant = isUndo ? before : after;
  if (meant === undefined) return;

  // Nobody hears of half a figure.
  event.stopImmediatePropagation();
  if (isUndo && field.value === after) {
    // As the browser does: React would find no change in what it was told of.
    const { prototype } = field instanceof HTMLInputElement ? HTMLInputElement : HTMLTextAreaElement;
    Object.getOwnPropertyDescriptor(prototype, 'value')?.set?.call(field, meant);
  }
  const [step, back] = isUndo ? ['undo', 'redo'] : ['redo', 'undo'];
  whole = field;
  isElsewhere = false;
  for (let text: string | undefined; ![meant, text].includes(field.value) && !isElsewhere; ) {
    text = field.value;
    document.execCommand(step);
  }
  if (isElsewhere) document.execCommand(back);
  whole = undefined;
  field.dispatchEvent(new InputEvent('input', { bubbles: true }));
  if (field.value === meant) field.focus();
}

/**
 * Ctrl+Z after Tab gives back all that stood in the field before, and a field that saves itself stores it at once. The
 * browser breaks up what was typed at every change of the page, such as a clock's, and gives nothing back where the field
 * has written the text anew.
 */
export function undoWhole() {
  window.addEventListener('beforeinput', begin, true);
  window.addEventListener('input', (event) => goOn(event as InputEvent), true);
  // After the field itself has heard of these two.
  window.addEventListener('focusout', end);
  window.addEventListener('keydown', ({ key, target }) => {
    if (key === 'Enter' && target instanceof HTMLInputElement) end();
  });
}
