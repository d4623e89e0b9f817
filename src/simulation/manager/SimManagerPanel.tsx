/*
 * Shows the server's simulation results one page at a time, with a pager below that steps or jumps
 * to a typed number. The panel owns the page number and hands it to both the list and the pager,
 * while the pager itself keeps nothing but the text being typed. The number of pages comes from a
 * query of its own, which is read for its total alone.
 */
import { useState } from 'react';
import { useGetAllSimResultsPerPageQuery } from '../../api/generated/operations/GetAllSimResultsPerPage.ts';
import { queryClient } from '../../api/queryClient.ts';
import { IconButton } from '../../ui/Button.tsx';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { ChevronLeft, ChevronRight } from '../../ui/icons.ts';
import { SimManagerList } from './SimManagerList.tsx';

/** Results on one page, as the server counts them */
const PAGE_SIZE = 24;

/**
 * A query key matches by its beginning, so this reaches the cached pages whatever variables follow
 * the name, and the total with them.
 */
const refresh = () => void queryClient.invalidateQueries({ queryKey: ['GetAllSimResultsPerPage'] });

/** All simulation results that the server has, page by page */
export function SimManagerPanel() {
  const [page, setPage] = useState(1);
  // Page 1 is asked for whichever page is open, because the total doesn't depend on it.
  const { data } = useGetAllSimResultsPerPageQuery({ page: 1 }, { select: ({ simResults }) => simResults?.count ?? 0 });
  // 49 results give ceil(49 / 24) = 3 pages; before the answer is there, the count is 0.
  const pageCount = Math.ceil((data ?? 0) / PAGE_SIZE);
  const [lastCount, setLastCount] = useState(pageCount);
  // Setting state while rendering makes React render again before the children do. On page 3 of 3,
  // when the count falls to 2, 3 > 2 and 3 <= 3 hold, so page 2 opens. With no results left, the
  // page is 1, not 0.
  if (pageCount !== lastCount) {
    setLastCount(pageCount);
    // Its last results were deleted.
    if (page > pageCount && page <= lastCount) setPage(Math.max(1, pageCount));
  }
  return (
    <div className="flex h-full flex-col gap-2 overflow-auto p-2">
      <h2 className="text-center text-lg font-semibold text-strong">Sim Manager</h2>
      <h3 className="font-semibold text-strong">Search Results</h3>
      {/* What was ticked on one page is ticked on no other. */}
      <SimManagerList key={page} page={page} refresh={refresh} />
      <Pager page={page} pageCount={pageCount} setPage={setPage} />
    </div>
  );
}

type PagerProps = { page: number; pageCount: number; setPage: (page: number) => void };

function Pager({ page, pageCount, setPage }: PagerProps) {
  const [typed, setTyped] = useState('');
  // Empty text parses to NaN, which fails both checks, so leaving the field after Enter has
  // cleared it changes nothing. A refused number stays in the field.
  const open = (isWithin: (number: number) => boolean) => {
    const number = Number.parseInt(typed, 10);
    if (!isWithin(number)) return;
    setPage(number);
    setTyped('');
  };
  return (
    <nav aria-label="Pages" className="flex items-center justify-center gap-2">
      {page > 1 && <IconButton icon={ChevronLeft} label="Previous page" onClick={() => setPage(page - 1)} />}
      Page
      <PlainInput
        size="sm"
        spacing="tight"
        aria-label="Page"
        type="number"
        className="w-14"
        placeholder={`${page}`}
        min={1}
        max={pageCount}
        value={typed}
        onChange={setTyped}
        onKeyDown={(event) => event.key === 'Enter' && open((number) => number >= 1 && number <= pageCount)}
        onBlur={() => open((number) => number > 0 && number !== page)}
      />
      of {pageCount}
      {page < pageCount && <IconButton icon={ChevronRight} label="Next page" onClick={() => setPage(page + 1)} />}
    </nav>
  );
}
