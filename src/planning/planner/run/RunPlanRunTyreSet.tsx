/*
 * Shows the tyre set that a run is planned on and the mileage of the tyres at its start and end. A
 * folded run has the name and the planned figures; an open one has a select and also the figures
 * from the run sheet. The sets on offer come from the event's mileage context, while the run
 * carries its own planned set, which fills in when the offer lacks it. Choosing a set writes the
 * set and its single tyres in one save.
 */
import { sortBy } from 'es-toolkit';
import { memo, useMemo } from 'react';
import { corners } from '../../../domain/corners.ts';
import { readOfferedTyres } from '../../../runs/data/readOfferedTyres.ts';
import { CustomTooltipWrapper } from '../../../ui/CustomTooltipWrapper.tsx';
import { StyledSelectSmall } from '../../../ui/StyledSelectSmall.tsx';
import {
  useLatestEventTyreMileage,
  useRunPlanEventTyreMileageContext,
} from '../../tyre-mileage/RunPlanEventTyreMileageContext.tsx';
import { useIsEditable, usePlannedRun, useRunPlannerContext } from '../RunPlannerContext.tsx';
import { RunWarning } from './RunPlanRunDriver.tsx';
import { useChosen } from './useChosen.ts';
import { useSaveRun } from './useSaveRun.ts';

/**
 * Turns metres into kilometres with two decimals: 12500 becomes "12.50".
 */
const kilometres = (metres: number) => (metres / 1000).toFixed(2);

/** On which tyres the run goes, and how far these will have run. */
export const RunPlanRunTyreSet = memo(({ runID, isOpen }: { runID: string; isOpen: boolean }) => (
  <div className="flex min-w-0 flex-col gap-1">
    {isOpen ? (
      <>
        <TyreSetSelect runID={runID} />
        <Planned runID={runID} />
        <Actual runID={runID} />
      </>
    ) : (
      <>
        <TyreSetName runID={runID} />
        <Planned runID={runID} />
      </>
    )}
  </div>
));

function TyreSetSelect({ runID }: { runID: string }) {
  const tyreSetID = usePlannedRun(runID, ({ tyreSetID }) => tyreSetID);
  const known = usePlannedRun(runID, ({ tyreSet }) => tyreSet);
  // The set of the run just before this one in the planner's order. For the first run the index is
  // -1, which finds nothing and gives undefined.
  const before = useRunPlannerContext(({ runs }) => runs[runs.findIndex(({ _id }) => _id === runID) - 1]?.tyreSetID);
  // A run without a number counts as the first, so it is not marked as changed against a run
  // before it.
  const hasBefore = usePlannedRun(runID, ({ NRun }) => (NRun ?? 1) > 1);
  const available = useRunPlanEventTyreMileageContext(({ availableTyreSets }) => availableTyreSets);
  const sets = useMemo(() => {
    // Also true while no sets have been loaded, so the planned set is then the only one in the
    // list besides the blank option.
    const isMissing = known?._id && !available?.some(({ _id }) => _id === known._id);
    // Sorts without regard to case and outer spaces, so " Soft 2" stands where "soft 2" would.
    return sortBy([...(available ?? []), ...(isMissing ? [known] : [])], [({ name }) => name?.trim().toLowerCase()]);
  }, [available, known]);
  // Gives the handler the sets as they are at the moment of choosing, while the memo above holds
  // those of the last render.
  const latest = useLatestEventTyreMileage();
  const isEditable = useIsEditable();
  const save = useSaveRun(runID);
  const chosen = useChosen(runID, 'tyreSetID', tyreSetID);

  function choose(id: string) {
    const set = latest().availableTyreSets?.find(({ _id }) => _id === id);
    // Builds one pair for each corner, so a corner X gives tyreXID with the ID of that tyre. A
    // corner without a tyre gets null, which keeps a tyre of the previous set from staying behind.
    const tyres = corners.map((corner) => [`tyre${corner}ID`, set?.[`tyre${corner}`]?._id ?? null]);
    // The blank option matches no set, so it saves null for the set and for all corners.
    const change = { tyreSetID: set?._id ?? null, ...Object.fromEntries(tyres) };
    save(change, { label: 'Tyre set', text: set?.name ?? '' });
  }
  return (
    <StyledSelectSmall
      aria-label="Tyre set"
      disabled={!isEditable}
      hasChanged={hasBefore && !!tyreSetID && tyreSetID !== before}
      state={chosen.state}
      tooltip={chosen.refusal}
      value={chosen.value ?? ''}
      onFocus={() => void readOfferedTyres()}
      onChange={() => {}}
      onChoose={choose}
    >
      <option value="">-Select a Tyre Set-</option>
      {sets.map(({ _id, name }) => (
        <option key={_id} value={_id ?? ''}>
          {name}
        </option>
      ))}
    </StyledSelectSmall>
  );
}

/** Shown unless the run was driven on the planned set. */
function TyreSetWarning({ runID }: { runID: string }) {
  const planned = usePlannedRun(runID, ({ tyreSetID }) => tyreSetID);
  const driven = usePlannedRun(runID, ({ resolvedRunSheet }) => resolvedRunSheet?.tyreSet?._id);
  const name = usePlannedRun(runID, ({ resolvedRunSheet }) => resolvedRunSheet?.tyreSet?.name);
  if (driven && planned === driven) return null;
  // Names the driven set if there is one that differs from the plan; the other text is for a run
  // without a set on its run sheet.
  return <RunWarning text={driven ? `Tyre set does not match run (${name ?? ''})` : 'Run has no tyre set assigned!'} />;
}

function TyreSetName({ runID }: { runID: string }) {
  const tyreSetID = usePlannedRun(runID, ({ tyreSetID }) => tyreSetID);
  // The record on the run counts only if it belongs to the stored ID; otherwise the name of
  // another set could appear.
  const known = usePlannedRun(runID, ({ tyreSet }) => (tyreSet?._id === tyreSetID ? tyreSet?.name : undefined));
  // This name goes before the one on the run, which is used only when the set is not on offer.
  const offered = useRunPlanEventTyreMileageContext(
    ({ availableTyreSets }) => availableTyreSets?.find(({ _id }) => _id === tyreSetID)?.name,
  );
  return (
    <span className="flex items-center justify-between gap-1">
      {tyreSetID ? <span className="truncate">{offered ?? known}</span> : <i>no tyre set assigned</i>}
      <TyreSetWarning runID={runID} />
    </span>
  );
}

function Planned({ runID }: { runID: string }) {
  const start = usePlannedRun(runID, ({ plannedTyreMileageRunStart }) => plannedTyreMileageRunStart);
  const end = usePlannedRun(runID, ({ plannedTyreMileageRunEnd }) => plannedTyreMileageRunEnd);
  return <Mileages label="Plan:" toolTip="Planned tyre mileage" start={start} end={end} />;
}

/**
 * Carries the tyre set warning in an open run, as the name does in a folded one, so either form
 * shows it once.
 */
function Actual({ runID }: { runID: string }) {
  const start = usePlannedRun(runID, ({ actualTyreMileageRunStart }) => actualTyreMileageRunStart);
  const end = usePlannedRun(runID, ({ actualTyreMileageRunEnd }) => actualTyreMileageRunEnd);
  return (
    <span className="flex items-center justify-between gap-1">
      <Mileages label="Act:" toolTip="Tyre mileage from runsheet" start={start} end={end} />
      <TyreSetWarning runID={runID} />
    </span>
  );
}

/**
 * Start and end are in metres and are divided only when shown.
 */
interface MileagesProps {
  label: string;
  toolTip: string;
  start: number;
  end: number;
}

const Mileages = ({ label, toolTip, start, end }: MileagesProps) => (
  <CustomTooltipWrapper content={toolTip} className="flex flex-1 flex-wrap justify-between gap-x-2 whitespace-nowrap">
    <span className="text-xs text-muted">{label}</span>
    <span className="ml-auto">
      {kilometres(start)} / {kilometres(end)} <span className="text-xs text-muted">km</span>
    </span>
  </CustomTooltipWrapper>
);
