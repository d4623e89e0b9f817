import type { Query, QueryClient } from '@tanstack/react-query';
import { debounce } from 'es-toolkit';
import type { CachedName } from '../query-names.ts';
import { type Edit, isSameField } from './edit.ts';
import type { EditQueue } from './edit-queue.ts';
import type { RecordKind } from './kinds.ts';
import { lay } from './record-path.ts';
import { withItem } from './withItem.ts';

/** Milliseconds from the last of several saves until the lists are read again: whoever fills in one row comes to the next. */
const PAUSE = 3_000;

interface Surroundings {
  client: QueryClient;
  kinds: Readonly<Record<string, RecordKind>>;
  queue: Pick<EditQueue, 'edits' | 'isOwn' | 'stateOf' | 'subscribe'>;
}

/**
 * Lays what is typed over the lists that show its record among others, until a reading of them has begun that knows it.
 * Then they are read once more, since other columns may follow from it.
 */
export function coverLists({ client, kinds, queue }: Surroundings) {
  const listsOf = ({ kind }: Edit): readonly string[] => kinds[kind]?.lists ?? [];
  const names = new Set(Object.values(kinds).flatMap(({ lists = [] }) => lists));
  const cache = client.getQueryCache();
  const isList = ({ queryKey: [name] }: Query) => names.has(name as CachedName);

  /** What lies over the lists, and since when the server has it. */
  const laid = new Map<Edit, number>();
  /** When the lists that are being read were asked for. */
  const askedAt = new Map<string, number>();

  function cover(query: Query, edits: readonly Edit[]) {
    const { data, dataUpdatedAt: updatedAt } = query.state;
    if (!data) return;
    const isShown = (edit: Edit) => listsOf(edit).includes(query.queryKey[0] as string);
    const now = edits.filter(isShown).reduce<unknown>(
      (answer, { id, path, value }) =>
        // A list may have less of a record.
        withItem(answer, id, (item) => (path[0] in item ? lay(item, path, value) : item)),
      data,
    );
    if (now !== data) client.setQueryData(query.queryKey, now, { updatedAt });
  }

  cache.subscribe((event) => {
    if (event.type !== 'updated' || !isList(event.query)) return;
    const { query, action } = event;
    if (action.type === 'fetch') askedAt.set(query.queryHash, performance.now());
    // What this machine had kept is older than all that was typed since.
    if (action.type === 'setState') cover(query, [...laid.keys()]);
    if (action.type !== 'success' || action.manual) return;
    const asked = askedAt.get(query.queryHash) ?? 0;
    cover(
      query,
      [...laid].filter(([, savedAt]) => savedAt > asked).map(([edit]) => edit),
    );
  });

  let lists = new Set<string>();
  const readAgain = () => {
    for (const name of lists) void client.invalidateQueries({ queryKey: [name] });
    lists = new Set();
  };
  const readSoon = debounce(readAgain, PAUSE);

  let added: Edit[] = [];
  function showLater(edit: Edit) {
    // The next field comes first: finding the records in long lists takes some milliseconds.
    if (!added.length)
      setTimeout(() => {
        const edits = added;
        added = [];
        for (const query of cache.findAll({ predicate: isList })) cover(query, edits);
      });
    added.push(edit);
  }

  function end(edit: Edit) {
    const isReplaced = [...laid.keys()].some((other) => other !== edit && isSameField(other, edit));
    const isRefused = !!edit.refusal;
    if (isReplaced || isRefused) laid.delete(edit);
    else laid.set(edit, performance.now());
    for (const name of listsOf(edit)) lists.add(name);
    if (isRefused) readAgain();
    else readSoon();
  }

  queue.subscribe(() => {
    const isOpen = (edit: Edit) => ['saving', 'waiting'].includes(queue.stateOf(edit));
    const open = new Set(queue.edits.filter((edit) => listsOf(edit).length && isOpen(edit)));
    for (const edit of open) {
      if (laid.get(edit) === Number.POSITIVE_INFINITY) continue;
      laid.set(edit, Number.POSITIVE_INFINITY);
      showLater(edit);
    }
    for (const [edit, savedAt] of laid) {
      // Whoever typed it has left, and the lists are another person's.
      if (!queue.isOwn(edit)) laid.delete(edit);
      else if (savedAt === Number.POSITIVE_INFINITY && !open.has(edit)) end(edit);
      else if (savedAt < performance.now() - 10 * PAUSE) laid.delete(edit);
    }
  });
}
