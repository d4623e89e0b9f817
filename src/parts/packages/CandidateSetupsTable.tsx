/*
 * Shows the setups of the chosen events together with those already ticked, and lets the user tick
 * the ones that fit the package. Setups come from a query by event, while the ticked ones belong
 * to the page and are passed in whole, so they can be shown even when their event is no longer
 * selected. The rule for fitting is exported, since the page applies it again before it writes.
 */
import { versionText } from '../../domain/version-text.ts';
import { DataState } from '../../ui/DataState.tsx';
import { Empty } from '../../ui/Empty.tsx';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { type CandidateSetup, useCandidateSetups } from './useCandidateSetups.ts';

interface CandidateSetupsTableProps {
  eventIDs: string[];
  /** Of the chassis specification that the package is made for. */
  versions: readonly string[];
  ticked: readonly CandidateSetup[];
  setTicked: (ticked: CandidateSetup[]) => void;
}

/**
 * A setup without a chassis specification fits nothing, and as long as versions is empty no setup
 * fits.
 */
export const fits = ({ chassisSpec }: CandidateSetup, versions: readonly string[]) =>
  !!chassisSpec && versions.includes(chassisSpec._id);

/** The setups that can get the package. One that was ticked stays in sight, whatever event is chosen next. */
export function CandidateSetupsTable({ eventIDs, versions, ticked, setTicked }: CandidateSetupsTableProps) {
  const { data, isError } = useCandidateSetups(eventIDs);
  // Without events nothing is listed, even if the hook still returns data.
  const listed = eventIDs.length ? (data ?? []) : [];
  const isListed = new Set(listed.map(({ _id }) => _id));
  // With A and B listed and B and C ticked, the rows are A, B, C: B appears once, which keeps the
  // row keys unique.
  const setups = [...listed, ...ticked.filter(({ _id }) => !isListed.has(_id))];
  return (
    <div className="flex flex-col gap-2">
      {!eventIDs.length && <WarningMessage text="Please Select Events" />}
      {eventIDs.length > 0 && !data && <DataState data={undefined} isError={isError} loading="Loading" />}
      {data && !setups.length && <Empty text="These events have no run with a setup yet." />}
      {setups.length > 0 && (
        <GridStyledTable
          tableTitle="Candidate Setups"
          headerItems={[
            { label: 'Name' },
            { label: 'Session' },
            { label: 'Apply package to these setups', columnWidth: 'w-48' },
          ]}
          rowKeys={setups.map(({ _id }) => _id)}
          rowItems={setups.map((setup) => {
            const isTicked = ticked.some(({ _id }) => _id === setup._id);
            const { runSheet, chassisSpec, title } = setup;
            // A setup that doesn't fit can't be ticked, but one that is ticked already can still
            // be unticked, as after a change of package. The label then names the chassis that it
            // has instead.
            const isFitting = fits(setup, versions);
            return [
              { value: title },
              {
                value: (
                  <>
                    {runSheet?.session?.shortName}{' '}
                    <span className="text-muted">
                      #{runSheet?.contestant?.startNumber} Run {runSheet?.NRun}
                    </span>
                  </>
                ),
              },
              {
                value: (
                  <StyledCheckBox
                    aria-label={`Apply to ${title ?? ''}`}
                    checked={isTicked}
                    disabled={!isFitting && !isTicked}
                    label={isFitting ? undefined : `${chassisSpec?.name ?? 'No chassis'} ${versionText(chassisSpec)}`}
                    onChange={() =>
                      setTicked(isTicked ? ticked.filter(({ _id }) => _id !== setup._id) : [...ticked, setup])
                    }
                  />
                ),
              },
            ];
          })}
        />
      )}
    </div>
  );
}
