/*
 * Lets the user choose one package, select events and tick setups, then sends the ids of the
 * fitting setups in a single mutation. All choices live in the state of this page and go down to
 * the tables, which report changes back. The chosen package decides which chassis versions count,
 * and these decide which ticked setups are written.
 */
import { useMemo, useState } from 'react';
import { useApplyPackageMutation } from '../../api/generated/operations/ApplyPackage.ts';
import { useWrite } from '../../api/useWrite.ts';
import { useVersionsOfChassis } from '../../specifications/version/useVersionsOfChassis.ts';
import { EventTreeView } from '../../ui/domain/EventTreeView.tsx';
import type { SelectedEntry } from '../../ui/form/treeViewSelection.ts';
import { FullPageForm } from '../../ui/stateful-form/FullPageForm.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { type AvailablePackage, AvailablePackagesTable } from './AvailablePackagesTable.tsx';
import { CandidateSetupsTable, fits } from './CandidateSetupsTable.tsx';
import type { CandidateSetup } from './useCandidateSetups.ts';

/**
 * The choices aren't form fields, so the form begins with nothing. One constant object keeps its
 * identity from render to render.
 */
const noValues = {};

/** Writes the values of one package into many setups. */
export function PackageApplyPage() {
  const [chosen, setChosen] = useState<AvailablePackage>();
  const [selectedEvents, setSelectedEvents] = useState<SelectedEntry[]>([]);
  const [ticked, setTicked] = useState<CandidateSetup[]>([]);
  // The array stays the same object until the selection changes.
  const eventIDs = useMemo(() => selectedEvents.map(({ value }) => value), [selectedEvents]);
  const versions = useVersionsOfChassis(chosen?.chassisSpecID ?? '');
  // Derived anew instead of removing ticks, so a setup that doesn't fit now counts again once a
  // package for its chassis is chosen. With 5 ticked and 3 fitting, the status reports 2 of
  // another specification, and only 3 ids are sent.
  const fitting = ticked.filter((setup) => fits(setup, versions));
  const apply = useWrite({
    useMutation: useApplyPackageMutation,
    done: 'Package applied',
    failed: 'Unable to apply the package',
    refresh: ['GetCarSetup', 'GetCarSetupForSetupSheetFlex'],
  });
  return (
    <FullPageForm
      title="Apply Packages"
      className="max-w-240"
      stickyFooter
      initialValues={noValues}
      disabled={!chosen || !fitting.length}
      disabledTooltip="Choose a package and the setups that get it"
      status={
        <>
          {ticked.length} {ticked.length === 1 ? 'setup' : 'setups'} ticked
          {chosen && ticked.length > fitting.length && (
            <span className="text-warning">
              , {ticked.length - fitting.length} of another chassis specification, which the package leaves as they are
            </span>
          )}
        </>
      }
      onSubmit={async () => chosen && apply({ packageID: chosen._id, carSetupIDs: fitting.map((setup) => setup._id) })}
    >
      <AvailablePackagesTable chosen={chosen} setChosen={setChosen} />
      <section aria-labelledby="package-events">
        <h2 id="package-events" className="mb-1 text-xs text-muted">
          Select Events:
        </h2>
        <EventTreeView context={{ selectedEvents, setSelectedEvents }} />
      </section>
      {chosen ? (
        <CandidateSetupsTable eventIDs={eventIDs} versions={versions} ticked={ticked} setTicked={setTicked} />
      ) : (
        <WarningMessage text="Select a package and an event to view available setups" />
      )}
    </FullPageForm>
  );
}
