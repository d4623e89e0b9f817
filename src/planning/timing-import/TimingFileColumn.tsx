/*
 * Takes a timing file and its format from the user, has them loaded and lists the cars found. The
 * cars themselves are held by the parent's hook; kept here are the file, the format, the loading
 * state and the filter. Choosing a file reads nothing yet, only the button does. Connecting a car
 * and reordering its runs are passed on to the parent through the cards.
 */
import { sumBy } from 'es-toolkit';
import { useState } from 'react';
import { Button } from '../../ui/Button.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { ImportedCarCard } from './ImportedCarCard.tsx';
import { timingImportFormats } from './timingImportFormats.ts';
import type { useImportedCars } from './useImportedCars.ts';

/**
 * The options carry the format objects themselves as values, so the chosen one can be used for
 * reading without a lookup. Built once outside the component, they also keep their identity.
 */
const formats = timingImportFormats.map((format) => ({ label: format.title, value: format }));

/**
 * Derived from the hook's return type, so the page can spread the hook's result here. The
 * untouched import is left out, as only the page compares against it.
 */
interface TimingFileColumnProps extends Omit<ReturnType<typeof useImportedCars>, 'imported'> {
  connected?: string;
  onConnect: (startNumber: string) => void;
  /** The filter has changed, and what was connected by hand counts no more. */
  onFilter: () => void;
}

/** Chooses a timing file and shows its cars. */
export function TimingFileColumn({ cars, load, changeRuns, connected, onConnect, onFilter }: TimingFileColumnProps) {
  const [file, setFile] = useState<File>();
  // Begins with the first format, but the select can be emptied. Null then disables the button,
  // just as a missing file does.
  const [format, setFormat] = useState<(typeof timingImportFormats)[number] | null>(timingImportFormats[0]);
  const [isLoading, setLoading] = useState(false);
  const [filter, setFilter] = useState<string | null>(null);

  // Repeats the button's condition, which also tells TypeScript that both values are set. The
  // loading state disables the button meanwhile, so it can't start a second read next to the
  // first.
  async function read() {
    if (!file || !format) return;
    setLoading(true);
    await load(file, format.importFcn);
    setLoading(false);
  }

  const found = cars?.filter(({ startNumber }) => startNumber === filter);
  // Falls back to all cars when the filter matches none. That is so for "All contestants", whose
  // null equals no start number, and also when the filter is 44 and a newly loaded file has no car
  // 44, since the filter outlives a load. Before the first load both lists are undefined and
  // nothing is drawn.
  const shown = found?.length ? found : cars;
  // Adds up over all cars, whatever the filter shows. Counts of 2, none and 1 give 3, and a sum of
  // 0 hides the note.
  const repeated = sumBy(cars ?? [], (car) => car.repeated ?? 0);
  return (
    <section aria-labelledby="timing-data" className="flex flex-col gap-3">
      <h2 id="timing-data" className="text-lg font-semibold text-strong">
        Import timing data
      </h2>
      <PlainInput
        type="file"
        aria-label="Timing file"
        onChange={(_, event) => setFile(event.currentTarget.files?.[0])}
      />
      <PlainCustomSelect
        select="single"
        nullable
        label="Select Format:"
        options={formats}
        value={format}
        onChange={setFormat}
      />
      <Button
        primary={!cars}
        className="w-fit"
        isLoading={isLoading}
        disabled={!file || !format || isLoading}
        onClick={() => void read()}
      >
        Load File
      </Button>
      {repeated > 0 && (
        <p className="text-muted">
          {repeated === 1 ? '1 line stands twice in the file and was' : `${repeated} lines repeat others and were`} left
          out.
        </p>
      )}
      {cars && (
        <PlainCustomSelect
          select="single"
          label="Contestant:"
          options={[
            { label: 'All contestants', value: null },
            ...cars.map(({ startNumber }) => ({ label: `#${startNumber}`, value: startNumber })),
          ]}
          value={filter}
          onChoose={(startNumber) => {
            // The parent is told at each choice, also when the same entry is picked again. It then
            // drops the connection made by hand, so the connected car is worked out anew.
            setFilter(startNumber);
            onFilter();
          }}
        />
      )}
      <ul className="flex flex-col gap-2">
        {shown?.map((car) => (
          <ImportedCarCard
            key={car.startNumber}
            car={car}
            isConnected={car.startNumber === connected}
            onConnect={onConnect}
            changeRuns={changeRuns}
          />
        ))}
      </ul>
    </section>
  );
}
