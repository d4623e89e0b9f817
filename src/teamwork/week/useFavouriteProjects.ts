import { useLocalStorage } from '../../frame/base/storage.ts';

const none: string[] = [];

/** The projects that one books on every day, on this machine. */
export function useFavouriteProjects() {
  const [favourites, store] = useLocalStorage('favouriteTimetrackerProjects', none);
  const toggle = (id: string) =>
    store((ids = []) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]));
  return { favourites, toggle };
}
