/*
 * Lets one open a file of runs, pick a run and plot values of its laps in four charts. Text from
 * the file is checked by readCdsFile, becomes the list of runs and is kept on this machine, from
 * where the next mount reads it back. Choosing a run puts its laps into the panel's state, and the
 * four plots draw from those same laps, each with a channel of its own.
 */
import { useEffect, useMemo, useState } from 'react';
import { reasonOf } from '../../api/reasonOf.ts';
import { pathReader } from '../../domain/paths.ts';
import type { PlotConfig } from '../../domain/plot/plot-config.ts';
import { buildKeyTree } from '../../domain/record-key-tree.ts';
import { logger } from '../../frame/base/log.ts';
import { showFailure } from '../../frame/base/notifications.tsx';
import { ANY_VERSION, ownData } from '../../frame/ownData.ts';
import { TracePlot } from '../../ui/domain/TracePlot.tsx';
import { Empty } from '../../ui/Empty.tsx';
import { FoldButton } from '../../ui/FoldButton.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { ImportFromFileButton } from '../../ui/upload/ImportFromFileButton.tsx';
import { type CdsLap, type CdsRun, lapsOfRun, parseCdsRuns, readCdsFile } from './cds-file.ts';

const ownFile = () => ownData('jsonAnalyser', ANY_VERSION);

/** Runs with the KPIs of their laps from a file of this machine, which remembers the last one. */
export function CdsFileViewerPanel() {
  const [runs, setRuns] = useState<readonly CdsRun[]>([]);
  // Missing until a run is chosen. It holds the very array inside the run, not a copy, because the
  // list below finds the chosen entry by comparing references.
  const [laps, setLaps] = useState<readonly CdsLap[]>();
  // Runs once, on mount. The record arrives later, perhaps after somebody has opened a file, hence
  // the look at the current runs inside the setter.
  useEffect(() => {
    const take = (data: unknown) => {
      // Who has chosen a file meanwhile wants that.
      if (data) setRuns((chosen) => (chosen.length > 0 ? chosen : parseCdsRuns(data)));
    };
    ownFile()
      .readRecord('file', 'last')
      .then(take)
      .catch((error) => logger.error('The last file of runs could not be read', error));
  }, []);

  // Reading comes first and throws on a bad file, so that neither the runs on screen nor the kept
  // record change then. The write isn't awaited and has its own catch: if it fails, the runs are
  // already shown and only the log hears of it.
  function open(text: string, name: string) {
    try {
      const data = readCdsFile(text);
      setRuns(data);
      ownFile()
        .writeRecords(({ put }) => put('file', 'last', data))
        .catch((error) => logger.error('The file of runs could not be kept', error));
    } catch (error) {
      showFailure(`"${name}" is not a file of runs`, reasonOf(error));
    }
  }
  return (
    <div className="flex h-full">
      <div className="flex w-48 shrink-0 flex-col gap-2 overflow-y-auto border-r border-line p-2">
        <ImportFromFileButton onReaderLoad={({ target }, file) => open(String(target?.result ?? ''), file.name)} />
        <h3 className="text-xs text-muted">Available runs:</h3>
        {runs.map((run, place) => (
          <CdsFileRunEntry
            key={`${place} ${run.runInfo.runname}`}
            run={run}
            isChosen={!!laps && laps === lapsOfRun(run)}
            choose={() => setLaps(lapsOfRun(run))}
          />
        ))}
      </div>
      <div className="grid min-w-0 flex-1 auto-rows-[minmax(220px,1fr)] grid-cols-[repeat(auto-fit,minmax(min(100%,320px),1fr))] gap-2 overflow-y-auto p-2">
        {['1', '2', '3', '4'].map((name) => (
          <CdsFilePlot key={name} label={`Channel ${name}`} laps={laps} />
        ))}
      </div>
    </div>
  );
}

type CdsFileRunEntryProps = { run: CdsRun; isChosen: boolean; choose: () => void };

function CdsFileRunEntry({ run, isChosen, choose }: CdsFileRunEntryProps) {
  const [isOpen, setIsOpen] = useState(false);
  // The run is chosen whichever way the entry folds, so shutting one also brings its laps to the
  // plots.
  const toggle = (next: boolean) => {
    choose();
    setIsOpen(next);
  };
  return (
    <div aria-current={isChosen || undefined}>
      <FoldButton isOpen={isOpen} setOpen={toggle} className={isChosen ? 'font-medium text-accent' : undefined}>
        {run.runInfo.runname}
      </FoldButton>
      {isOpen &&
        lapsOfRun(run).map(({ lapname }, place) => (
          <div key={place} className="pl-6">
            {lapname}
          </div>
        ))}
    </div>
  );
}

/**
 * Stands outside the component so that all plots get the same object on each render.
 */
const config: PlotConfig = {
  xAxis: { title: 'Time' },
  yAxis: { title: 'Force' },
  xScale: { method: 'FULL' },
  yScale: { method: 'FULL' },
};

/**
 * Each plot keeps its own channel, also when another run is chosen, so runs can be compared by
 * clicking through them.
 */
function CdsFilePlot({ label, laps }: { label: string; laps?: readonly CdsLap[] }) {
  // Only a start value: where the laps have no such channel, the traces below stay empty.
  const [channel, setChannel] = useState<string | null>('pTireFL.Lap.Max');
  // The first lap stands for all of them: its keys are the channels on offer. Without laps this
  // still runs, with undefined, because hooks may not be skipped.
  const channels = useMemo(() => buildKeyTree(laps?.[0]), [laps]);
  // One point for each lap. If the channel reads 2.1, nothing and 2.3 on laps 1 to 3, x is [1, 2,
  // 3] and y is [2.1, null, 2.3]: the null holds the place, so that later values stay with their
  // laps.
  const traces = useMemo(() => {
    if (!laps?.length || !channel) return [];
    const read = pathReader(channel);
    const y = laps.map((lap) => read(lap) ?? null);
    // Axes of the last run without a line say nothing.
    if (y.every((value) => value === null)) return [];
    return [{ x: laps.map(({ NLap }) => NLap ?? null), y, name: channel, type: 'scatter', mode: 'lines' }];
  }, [laps, channel]);
  // Must stay below the hooks, since React needs the same ones in the same order on each render.
  if (!laps?.length) return <Empty text="No data" />;
  return (
    <div className="flex min-h-0 min-w-0 flex-col">
      <PlainCustomSelect
        select="single"
        aria-label={label}
        options={channels}
        value={channel}
        onChange={setChannel}
        selectionDisplayLabel="selecteds-and-ancestors"
        valuesNotInOptions="show-value-as-label"
      />
      <div className="min-h-0 flex-1">
        <TracePlot plotData={traces} config={config} noDataMessage="No data" />
      </div>
    </div>
  );
}
