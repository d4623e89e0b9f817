const own = 'new-';
let count = 0;

/** New parts need a name while they are edited; the server gives its own. */
export const newID = () => `${own}${++count}`;

export const isOwnID = (id: unknown) => typeof id === 'string' && id.startsWith(own);

/** Names parts so that each can be told from all others, wherever they come from: by its own id, or by a new one. */
export function distinctIDs() {
  const known = new Set<string>();
  return ({ _id }: { _id?: string | null }): string => {
    const id = _id && !known.has(_id) ? _id : newID();
    known.add(id);
    return id;
  };
}
