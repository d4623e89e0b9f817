/** The run that the person has just added. Its card takes the focus when it comes, unless they have gone on by then. */
const added = { id: '' };

export function expectRun(id: string) {
  added.id = id;
  const forget = () => {
    if (added.id === id) added.id = '';
  };
  for (const move of ['keydown', 'pointerdown']) addEventListener(move, forget, { once: true, capture: true });
}

/** Is it this one? Only the first who asks is told so. */
export function isAddedRun(id: string) {
  const isIt = added.id === id;
  if (isIt) added.id = '';
  return isIt;
}
