/** The run that somebody has just added. Its card takes the focus when it comes, while they are still waiting for it. */
let added: { id: string; isWaiting: () => boolean } | undefined;

export function expectRun(id: string, isWaiting: () => boolean) {
  if (isWaiting()) added = { id, isWaiting };
}

/** Is it this one? Only the first who asks is told so. */
export function isAddedRun(id: string) {
  const isIt = added?.id === id && added.isWaiting();
  if (isIt) added = undefined;
  return isIt;
}
