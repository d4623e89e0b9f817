/*
 * Shows the wear markers of the four mounted tyres and opens a modal to edit them. The row queries
 * the measurements of these tyres, groups them by tyre and hands each corner its own list, from
 * which shownDepth picks the record of this run. The modal takes the ungrouped answer of the same
 * query, so it can open only once that has arrived.
 */
import { useGetTyreWearForRunSheetQuery } from '../../api/generated/operations/GetTyreWearForRunSheet.ts';
import { type Corner, corners, isLeft } from '../../domain/corners.ts';
import { suffixForTypedUnit } from '../../domain/display-units.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { isRunSheetEditableByPermission } from '../../runs/data/run-sheet-rights.ts';
import { cn } from '../../ui/cn.ts';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import { useKeptLook } from '../blocks/KeptLook.tsx';
import { TyreRowFrame } from './TyreRow.tsx';
import { TyreWearEditModal } from './TyreWearEditModal.tsx';
import type { TyreFormat } from './tyre-formats.ts';
import type { TyreRowViewProps } from './tyre-rows.ts';
import { markersOf, shownDepth, type TyreWear, wearsByTyre } from './tyre-wear.ts';
import { useMountedTyres } from './useMountedTyres.ts';

/**
 * Abs shows the tread that is left, Delta what has gone since the tyre's first measurement: with 8
 * mm at first and 6 mm at this run, that is 6 and 2.
 */
const modes = ['Delta', 'Abs'] as const;

/** The tread of the four tyres as it was measured at this run. */
export function TyreWearRow({ formats }: TyreRowViewProps) {
  const [mode, setMode] = useKeptLook<(typeof modes)[number]>('wear', 'Delta');
  const { isOpen: isEditing, setOpen: setIsEditing } = useOpening();
  const mayEdit = useRunSheetContext(({ runSheet }) => isRunSheetEditableByPermission(runSheet));
  // Holds one place per corner, in the order of corners, with a falsy ID where no tyre is mounted.
  // The grid below looks tyres up by place, so only the query may get the filtered list.
  const tyreIDs = useMountedTyres();
  // With no tyre mounted the query isn't sent. As long as there is no data, the edit button stays
  // disabled.
  const { data, isError } = useGetTyreWearForRunSheetQuery(
    { tyreIDs: tyreIDs.filter(Boolean) },
    { enabled: tyreIDs.some(Boolean) },
  );
  const wears = data && wearsByTyre(data);
  // The unit stands in the title because the fields below hide theirs.
  const title = `Tyre Wear [${suffixForTypedUnit(formats.wear.typedUnit)}]`;
  return (
    <TyreRowFrame
      label={`${title}:`}
      buttons={isError && <span className="text-error">Unable to load it</span>}
      className="col-span-full"
    >
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <div className="flex flex-col items-start">
          <div role="radiogroup" aria-label="Tyre wear" className="flex gap-2">
            {modes.map((one) => (
              <label key={one} className="flex h-6 items-center gap-1">
                <input
                  type="radio"
                  checked={mode === one}
                  onChange={() => setMode(one)}
                  className="accent-accent-fill"
                />
                {one}
              </label>
            ))}
          </div>
          <button
            type="button"
            disabled={!mayEdit || !data}
            onClick={() => setIsEditing(true)}
            className="h-6 underline enabled:hover:text-strong disabled:opacity-50 print:hidden"
          >
            Edit Wear
          </button>
        </div>
        <div className="grid max-w-90 flex-1 basis-60 grid-cols-2">
          {corners.map((corner, place) => (
            <CornerWear
              key={corner}
              corner={corner}
              wears={wears?.[tyreIDs[place]]}
              isDelta={mode === 'Delta'}
              format={formats.wear}
            />
          ))}
        </div>
      </div>
      {isEditing && data && (
        <TyreWearEditModal title={title} open setOpen={setIsEditing} answer={data} typedUnit={formats.wear.typedUnit} />
      )}
    </TyreRowFrame>
  );
}

interface CornerWearProps {
  corner: Corner;
  /**
   * The measurements of this tyre at other runs too, since Delta counts from the first of them.
   * Undefined without data or without a tyre in this corner.
   */
  wears?: readonly TyreWear[];
  isDelta: boolean;
  format: TyreFormat;
}

function CornerWear({ corner, wears, isDelta, format }: CornerWearProps) {
  const runSheetID = useRunSheetContext(({ runSheet }) => runSheet?._id) ?? '';
  // The right border of the left tyres and the bottom border of the front ones together draw a
  // cross between the four cells.
  return (
    <div className={cn('flex border-muted', isLeft(corner) && 'border-r-2', corner.startsWith('F') && 'border-b-2')}>
      {markersOf(corner).map((marker) => (
        <NonEditableValueField
          key={marker}
          value={shownDepth(wears, runSheetID, marker, isDelta)}
          {...format}
          hideUnits
          textAlign="center"
          className="flex-1 px-0"
        />
      ))}
    </div>
  );
}
