import { debounce } from 'es-toolkit';
import { useEffect, useMemo, useState } from 'react';

const PAUSE = 200;

/** What the server is asked to look for: the typed text, after each pause in typing. */
export function useSearchText() {
  const [text, setText] = useState('');
  const search = useMemo(() => debounce(setText, PAUSE), []);
  useEffect(() => () => search.cancel(), [search]);
  return [text, search] as const;
}
