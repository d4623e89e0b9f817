import { CancelledError, hashKey, type QueryKey } from '@tanstack/react-query';
import { range } from 'es-toolkit';
import { getHttpUrl } from '../../api/endpoints.ts';
import { FilterErrorException, fetcher } from '../../api/fetcher.ts';
import type { AnyOperation } from '../../api/operation.ts';
import { queryClient } from '../../api/queryClient.ts';
import { retryLost } from '../../api/retryLost.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';

const pageSize = 20;
/** All grids together keep 10,000 rows. */
const maxPages = 10_000 / pageSize;
/** ms for which a page that is already here does when its rows come into view again; others may edit them meanwhile. */
const reuseTime = 60_000;

/** The kept pages as entries of the query cache, by their hash, least recently used first. */
const serverRowCache = new Set<string>();

function keepPage(hash: string) {
  serverRowCache.delete(hash);
  serverRowCache.add(hash);
  const cache = queryClient.getQueryCache();
  for (const oldest of serverRowCache) {
    if (serverRowCache.size <= maxPages) return;
    serverRowCache.delete(oldest);
    const query = cache.get(oldest);
    if (query) cache.remove(query);
  }
}

/** Rows belong to a server and a person, so nobody sees what another one was allowed to read. */
const owner = () => `${getHttpUrl()} ${getUserID()}`;

export interface PagedQuery {
  queryKey: string;
  queryDoc: AnyOperation;
  /** `filter` and the screen's own variables; the order comes with each request for rows */
  gqlVars: object;
  /** ms for which a fetched page counts as fresh */
  staleTime?: number;
}

type Page<Row> = Record<string, { items?: Row[] | null; count?: number | null } | null>;

/**
 * Answers a grid's blocks of rows from the server's pages. The pages lie in the query cache, which also knows when they
 * are outdated.
 */
export class ServerPagedRowSource<Row> {
  /** how many rows match, as the server last told */
  serverEntryCount?: number;
  readonly #query: PagedQuery;
  #hasServerRows = false;
  #sort?: string;
  /** Raised when everything that is here or on its way is outdated. */
  #edition = 0;

  constructor(query: PagedQuery) {
    this.#query = query;
  }

  /**
   * The rows from index `start` up to, but not including, `end`. Fails with a `CancelledError` when they are outdated on
   * arrival.
   */
  async getRows(start: number, end: number, sort?: string): Promise<{ rows: Row[]; count?: number }> {
    const edition = this.#edition;
    if (sort !== this.#sort) this.#hasServerRows = false;
    this.#sort = sort;
    // The first block of a newly opened or sorted list is always asked for again.
    const staleTime = this.#hasServerRows ? Math.max(reuseTime, this.#query.staleTime ?? 0) : this.#query.staleTime;
    const fetchPage = (first: number) => this.#fetchPage(first / pageSize + 1, sort, staleTime);
    const pages = range(start - (start % pageSize), end, pageSize);
    // Pages that are there for certain are asked for at once, others when the one before has told the count.
    const asked = new Map(
      pages.filter((first) => first < (this.serverEntryCount ?? 0)).map((first) => [first, fetchPage(first)]),
    );
    void Promise.allSettled(asked.values());
    const rows: Row[] = [];
    for (const first of pages) {
      if (this.serverEntryCount !== undefined && first >= this.serverEntryCount) break;
      const { items, count } = await (asked.get(first) ?? fetchPage(first));
      if (edition !== this.#edition) throw new CancelledError();
      this.#hasServerRows = true;
      this.serverEntryCount = count ?? this.serverEntryCount;
      rows.push(...(items ?? []).slice(Math.max(0, start - first), end - first));
    }
    return { rows, count: this.serverEntryCount };
  }

  /** The same rows as they are on the server now. What the grid asks for next has them, too. */
  async readAgain(start: number, end: number): Promise<Row[]> {
    const edition = this.#edition;
    const firsts = range(start - (start % pageSize), Math.min(end, this.serverEntryCount ?? 0), pageSize);
    const pages = await Promise.all(firsts.map((first) => this.#fetchPage(first / pageSize + 1, this.#sort, 0)));
    return edition === this.#edition ? pages.flatMap(({ items }) => items ?? []) : [];
  }

  async #fetchPage(page: number, sort?: string, staleTime?: number) {
    const { queryKey, queryDoc, gqlVars } = this.#query;
    const variables = { ...gqlVars, sort, page, perPage: pageSize };
    const key: QueryKey = [queryKey, variables, owner()];
    const hash = hashKey(key);
    keepPage(hash);
    try {
      const data = await queryClient.fetchQuery({
        queryKey: key,
        queryFn: ({ signal }) => fetcher(queryDoc, variables, { signal })() as Promise<Page<Row>>,
        staleTime,
        retry: (failures, error) => !(error instanceof FilterErrorException) && retryLost(failures, error),
        // A list asks anew after a restart, so its pages needn't be kept on the disk.
        meta: { isNotStored: true },
      });
      return Object.values(data)[0] ?? {};
    } catch (error) {
      // A failed entry counts as invalidated, and would not tell when it is invalidated again.
      queryClient.getQueryCache().get(hash)?.reset();
      throw error;
    }
  }

  /** Calls back whenever the query is invalidated, once for many pages. Gives what ends the watch. */
  watch(onInvalidated: () => void): () => void {
    const { queryKey } = this.#query;
    let isWaiting = false;
    const forget = async () => {
      if (isWaiting) return;
      isWaiting = true;
      this.#edition++;
      this.#hasServerRows = false;
      this.serverEntryCount = undefined;
      // Answers under way may be older than the edit. Only those of grids: a screen's own queries go on.
      await queryClient.cancelQueries({ queryKey: [queryKey], predicate: isPage });
      isWaiting = false;
      if (stop) onInvalidated();
    };
    let stop: (() => void) | undefined = queryClient.getQueryCache().subscribe((event) => {
      if (event.query.queryKey[0] !== queryKey) return;
      const isInvalidated = event.type === 'updated' && event.action.type === 'invalidate';
      // The whole cache is emptied when the server changes, and at sign-out, when nobody is left to ask for.
      const isEmptied = event.type === 'removed' && isPage(event.query) && !!getUserID();
      if (isInvalidated || isEmptied) forget();
    });
    return () => {
      stop?.();
      stop = undefined;
    };
  }
}

const isPage = ({ queryHash }: { queryHash: string }) => serverRowCache.has(queryHash);
