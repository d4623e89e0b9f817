/*
 * Shows a button for each kind of assignment and a popup that asks one question after another
 * until a contestant is picked, then writes the assignment. All progress is in `picked`: undefined
 * means closed, and `stepOf` works out from it which step is shown and which field the next choice
 * fills. A choice that fills no field is the contestant, and starts the write.
 */
import { useRef, useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { AddTyreSetsToContestantDocument } from '../../api/generated/operations/AddTyreSetsToContestant.ts';
import { AddTyreSetsToEventContestantDocument } from '../../api/generated/operations/AddTyreSetsToEventContestant.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';
import { StyledPopup } from '../../ui/form/StyledPopup.tsx';
import { ArrowLeft, Plus } from '../../ui/icons.ts';
import { tyreQueries } from '../invalidateTyreQueries.ts';
import { type Picked, stepBack, stepOf } from './picker-steps.tsx';

const kinds = [
  ['season', 'Season'],
  ['event', 'Event'],
] as const;

interface Receiver {
  contestantID: string;
  /** Without an event the set joins the pool of the season. */
  eventID?: string;
  tyreSetIDs: string[];
}

/**
 * The event decides which mutation is sent. Since `eventID` is taken out of `ids`, the one for the
 * season gets just the contestant and the sets.
 */
const assign = ({ eventID, ...ids }: Receiver): Promise<unknown> =>
  eventID
    ? fetcher(AddTyreSetsToEventContestantDocument, { eventID, ...ids })()
    : fetcher(AddTyreSetsToContestantDocument, ids)();

/** Leads step by step to the car that gets the set, for a season or for one event. */
export function TyreSetAssignPicker({ tyreSetID }: { tyreSetID: string }) {
  const [picked, setPicked] = useState<Picked>();
  const opener = useRef<HTMLButtonElement>(null);
  const save = useWrite({
    useMutation: inSteps(assign),
    done: 'Tyre set assigned',
    failed: (reason) => reason || 'Unable to update tyre set assignment',
    log: 'Unable to update tyre set assignment',
    refresh: tyreQueries,
  });
  const close = () => setPicked(undefined);

  const step = picked && stepOf(picked);
  function pick(id: string) {
    // Choices made while a write is pending are ignored, so the popup can't start another one
    // meanwhile.
    if (!picked || !step || save.isPending) return;
    // With series a chosen, picking season b gives `{ kind, seriesId: 'a', seasonId: 'b' }`, and
    // the next render shows the step after it. When the write fails, `picked` stays as it is, so
    // the popup remains open at the contestants for another try.
    if (step.chooses) setPicked({ ...picked, [step.chooses]: id });
    else save({ contestantID: id, eventID: picked.eventId, tyreSetIDs: [tyreSetID] }).then(close, () => {});
  }

  return (
    <div className="flex h-6.5 items-center gap-1">
      {kinds.map(([kind, label]) => (
        <Button
          key={kind}
          condensed
          icon={Plus}
          aria-expanded={picked?.kind === kind}
          addsOne
          onClick={({ currentTarget }) => {
            // The buttons share one popup, so the ref moves to the clicked button before the popup
            // is placed.
            opener.current = currentTarget;
            // A click on the open kind closes the popup. The other kind begins again at the
            // series, as the new object holds nothing but the kind.
            setPicked(picked?.kind === kind ? undefined : { kind });
          }}
        >
          {label}
        </Button>
      ))}
      {picked && step && (
        <StyledPopup
          open
          key={picked.kind}
          floatingPositionRef={opener}
          placement="bottom-end"
          title={step.title}
          onClose={close}
          className="w-96"
        >
          {picked.seriesId && (
            <Button condensed icon={ArrowLeft} className="mb-2" onClick={() => setPicked(stepBack(picked))}>
              Back
            </Button>
          )}
          <step.Step id={step.id} onPick={pick} />
        </StyledPopup>
      )}
    </div>
  );
}
