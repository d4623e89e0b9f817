/*
 * Lays out the tyres block of a run sheet from its configured rows. Two providers stand around the
 * rows, the tyres of the run before and, inside it, the event's pressures, so that any row can
 * read both without having them passed down. The formats are worked out once per block and handed
 * to each row.
 */
import { type ReactNode, useMemo } from 'react';
import { NothingChosen } from '../blocks/NothingChosen.tsx';
import { RunSheetBlockContainer } from '../blocks/RunSheetBlockContainer.tsx';
import type { BlockOf } from '../blocks/run-sheet-style.ts';
import { usePreviousRun } from '../energy/useOtherRuns.ts';
import { TyreEventDefaultsProvider } from './TyreEventDefaultsProvider.tsx';
import { TyreTableFieldRow } from './TyreTableFieldRow.tsx';
import { PreviousTyresProvider, tyresOfRun } from './tyre-comparison.ts';
import { tyreFormats } from './tyre-formats.ts';
import { goOnInTyres } from './tyre-keys.ts';

interface TyreTableBlockProps {
  block: BlockOf<'TyreTableBlock'>;
}

export const TyreTableBlockView = ({ block }: TyreTableBlockProps) => (
  <RunSheetBlockContainer title="Tyres" defaultOpenState={block.defaultOpenState}>
    <PreviousTyres>
      <TyreEventDefaultsProvider>
        <Rows block={block} />
      </TyreEventDefaultsProvider>
    </PreviousTyres>
  </RunSheetBlockContainer>
);

function PreviousTyres({ children }: { children: ReactNode }) {
  const { data: run } = usePreviousRun(tyresOfRun);
  // The wrapper object changes only with the run; a new one on every render would look like a new
  // view to those who read it.
  const view = useMemo(() => ({ run }), [run]);
  return <PreviousTyresProvider view={view}>{children}</PreviousTyresProvider>;
}

function Rows({ block }: TyreTableBlockProps) {
  const formats = useMemo(() => tyreFormats(block), [block]);
  // A missing list and an empty one both get this note. Within a list, an entry that is null or
  // has no field is skipped.
  if (!block.tyreTableRows?.length) return <NothingChosen what="rows" />;
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: its fields take the keys, and this leads from one to the next
    <div
      data-testid="tyre-block"
      onKeyDown={goOnInTyres}
      className="grid grid-cols-[repeat(auto-fill,110px)] items-start gap-x-3.5 gap-y-1.5 px-2 pb-2"
    >
      {block.tyreTableRows.map(
        (row, place) =>
          row?.field && <TyreTableFieldRow key={place} field={row.field} row={row} block={block} formats={formats} />,
      )}
    </div>
  );
}
