import type { Announcements, UniqueIdentifier } from '@dnd-kit/core';

/** What a screen reader says while things are put in order. By itself the library reads out their ids. */
export function sayMoves(nameOf: (id: string) => string, placeOf: (id: string) => string): Announcements {
  const name = ({ id }: { id: UniqueIdentifier }) => nameOf(String(id));
  const place = (over: { id: UniqueIdentifier } | null) => (over ? placeOf(String(over.id)) : 'back');
  return {
    onDragStart: ({ active }) => `Picked up ${name(active)}.`,
    onDragOver: ({ active, over }) => `${name(active)} is ${place(over)}.`,
    onDragEnd: ({ active, over }) => `Put ${name(active)} ${place(over)}.`,
    onDragCancel: ({ active }) => `${name(active)} stays where it was.`,
  };
}

export const placeIn = (ids: readonly string[]) => (id: string) => `in place ${ids.indexOf(id) + 1} of ${ids.length}`;
