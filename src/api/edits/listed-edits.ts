import type { Query, QueryClient } from '@tanstack/react-query';
import { debounce, pickBy } from 'es-toolkit';
import type { CachedName } from '../query-names.ts';
import { type Edit, isSameField } from './edit.ts';
import type { EditQueue } from './edit-queue.ts';
import type { RecordKind } from './kinds.ts';
import { type Fields, isSame, lay, type Path, type Value, valueAt, wholeOf } from './record-path.ts';
import { withItem } from './withItem.ts';

/** Milliseconds from the last of several saves until the lists are read again: whoever fills in one row comes to the next. */
const PAUSE = 3_000;

/** An answer may have less of a record. */
function laidOver(item: Fields, path: Path, value: Value): Fields {
  if (valueAt(item, wholeOf(path)) === undefined || isSame(valueAt(item, path), value)) return item;
  return lay(item, path, value);
}

interface Surroundings {
  client: QueryClient;
  kinds: Readonly<Record<string, RecordKind>>;
  queue: Pick<EditQueue, 'edits' | 'isOwn' | 'stateOf' | 'subscribe' | 'receive'>;
}

/**
 * Lays what is typed over the answers that show its record among others, until a reading of them has begun that knows it.
 * Then lists are read once more, since other columns may follow from it.
 */
export function coverLists({ client, kinds, queue }: Surroundings) {
  const listsOf = ({ kind }: Edit): readonly string[] => kinds[kind]?.lists ?? [];
  const copiesOf = ({ kind }: Edit): readonly string[] => kinds[kind]?.copies ?? [];
  const coveredBy = (edit: Edit) => [...listsOf(edit), ...copiesOf(edit)];
  const names = new Set(Object.values(kinds).flatMap(({ lists = [], copies = [] }) => [...lists, ...copies]));
  /** Other records that the queue edits, too, may show this one within them: a setup has its run. */
  const viewed = new Map(
    Object.entries(kinds).flatMap(([kind, { views, field }]) =>
      Object.keys(views).map((name) => [name, { kind, field }] as const),
    ),
  );
  const cache = client.getQueryCache();
  const isList = ({ queryKey: [name] }: Query) => names.has(name as CachedName);

  /** What lies over the lists, and since when the server has it. */
  const laid = new Map<Edit, number>();
  /** When the lists that are being read were asked for. */
  const askedAt = new Map<string, number>();

  function cover(query: Query, edits: readonly Edit[]) {
    const { data, dataUpdatedAt: updatedAt } = query.state;
    if (!data) return;
    const name = query.queryKey[0] as string;
    const now = edits
      .filter((edit) => coveredBy(edit).includes(name))
      .reduce<unknown>(
        (answer, { id, path, value }) => withItem(answer, id, (item) => laidOver(item, path, value)),
        data,
      );
    if (now === data) return;
    const record = viewed.get(name);
    if (!record) return void client.setQueryData(query.queryKey, now, { updatedAt });
    const [before, after] = [data, now].map((answer) => (answer as Fields)[record.field]);
    const changed = pickBy(after, (value, name) => value !== before[name]);
    queue.receive(record.kind, { _id: after._id, updatedAt: after.updatedAt, ...changed }, name);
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
    // Nobody has told the others that the server holds something else.
    for (const name of isRefused ? coveredBy(edit) : listsOf(edit)) lists.add(name);
    if (isRefused) readAgain();
    else readSoon();
  }

  queue.subscribe(() => {
    const isOpen = (edit: Edit) => ['saving', 'waiting'].includes(queue.stateOf(edit));
    const open = new Set(queue.edits.filter((edit) => coveredBy(edit).length && isOpen(edit)));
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
