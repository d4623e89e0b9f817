/*
 * Loads the pressure sheet of the selected event and contestant and shows its header and sessions.
 * The page deals with a missing selection, loading and errors; Sheet then owns the view state and
 * passes it down through PressureSheetProvider, while the header gets the setters. Units and open
 * sessions go through local storage, whereas the reference switch and the sort order last only as
 * long as Sheet is mounted.
 */
import { useState } from 'react';
import { useGetTyrePressureSheetQuery } from '../../api/generated/operations/GetTyrePressureSheet.ts';
import type { TyrePressureSheetVars } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { type Selection, useSelection } from '../../frame/SelectionContext.tsx';
import { SelectionHint } from '../../runs/selection/SelectionHint.tsx';
import { Button } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { PressureHeader } from './PressureHeader.tsx';
import { PressureSheetProvider } from './PressureSheet.tsx';
import { SessionPressures } from './SessionPressures.tsx';

/** Which cold pressures bring the tyres to their targets on track, and what each run says about them. */
export function TyrePressureCalculationPage() {
  const { selection } = useSelection();
  const { eventID, contestantID } = selection;
  // The query waits until both IDs are there, so the empty fallbacks merely satisfy its types.
  const { data, isError } = useGetTyrePressureSheetQuery(
    { eventID: eventID ?? '', contestantID: contestantID ?? '' },
    { enabled: !!eventID && !!contestantID },
  );
  if (!eventID || !contestantID) return <SelectionHint>Select an event and a contestant</SelectionHint>;
  if (!data?.tyrePressureSheet)
    return <DataState data={data?.tyrePressureSheet} isError={isError} missing="No pressure sheet found." />;
  // The key remounts Sheet for another event or contestant, so that the reference switch and sort
  // order start afresh. A refetch of the same sheet keeps them.
  return <Sheet key={`${eventID} ${contestantID}`} sheet={data.tyrePressureSheet} selection={selection} />;
}

/**
 * Each selection remembers its own open sessions. join writes a missing ID as nothing but keeps
 * its dash, so the positions stay distinct: a, b, c, none, d gives a-b-c--d.
 */
const keyOf = ({ raceSeriesID, seasonID, eventID, sessionID, contestantID }: Selection) =>
  `tyre-pressure-calculation-${[raceSeriesID, seasonID, eventID, sessionID, contestantID].join('-')}`;

/**
 * A constant outside the component, so the default is the same array on each render.
 */
const noneOpen: string[] = [];

function Sheet({ sheet, selection }: { sheet: TyrePressureSheetVars; selection: Selection }) {
  // The sheet's unit is just the default. The storage key names no event or contestant, so a
  // chosen unit applies across sheets.
  const [pressureUnit, setPressureUnit] = useLocalStorage(
    'tyrePressureCalculation.pressureUnit',
    sheet.pressureUnit ?? 'BAR',
  );
  const [temperatureUnit, setTemperatureUnit] = useLocalStorage(
    'tyrePressureCalculation.temperatureUnit',
    sheet.temperatureUnit ?? 'CELSIUS',
  );
  const [showsReference, setShowsReference] = useState(false);
  // Nothing is compared by date: the order of the sheet is taken as oldest first, and this flag
  // shows a reversed copy.
  const [isNewestFirst, setNewestFirst] = useState(false);
  const [open, setOpen] = useLocalStorage(keyOf(selection), noneOpen);

  const sessions = (sheet.sessions ?? []).filter(notNullish);
  return (
    <PressureSheetProvider
      sheet={sheet}
      pressureUnit={pressureUnit}
      temperatureUnit={temperatureUnit}
      showsReference={showsReference}
    >
      <div className="flex h-full flex-col gap-2 overflow-auto p-2 print:block print:h-auto print:overflow-visible">
        <PressureHeader
          setPressureUnit={setPressureUnit}
          setTemperatureUnit={setTemperatureUnit}
          setShowsReference={setShowsReference}
        />
        <Button className="self-start" onClick={() => setNewestFirst(!isNewestFirst)}>
          Sessions sorted from {isNewestFirst ? 'newest to oldest' : 'oldest to newest'}
        </Button>
        {(isNewestFirst ? sessions.toReversed() : sessions).map((session) => {
          // Opening or closing first drops the ID and then appends it if open, so it cannot be
          // listed twice: with a and b open, closing a leaves b, and opening b again still gives
          // a, b.
          const id = session.sessionID ?? '';
          return (
            <SessionPressures
              key={id}
              session={session}
              isOpen={open.includes(id)}
              setOpen={(isOpen) =>
                setOpen((before = []) => [...before.filter((one) => one !== id), ...(isOpen ? [id] : [])])
              }
            />
          );
        })}
      </div>
    </PressureSheetProvider>
  );
}
