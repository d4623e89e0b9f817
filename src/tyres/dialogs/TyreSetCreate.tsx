/*
 * Groups four existing tyres into a new set and assigns it to a contestant, and to an event if
 * there is one. The first tyre picked can fill the other three corners with tyres of matching
 * names. Saving runs two writes in order: one creates or updates the set, the other assigns it to
 * the season and then to the event. A ref remembers the created set while the dialog is mounted,
 * so that a second save after a failed assignment does not create it twice.
 */
import { isEqual } from 'es-toolkit';
import { useRef, useState } from 'react';
import { useFormContext } from 'react-hook-form';
import { fetcher } from '../../api/fetcher.ts';
import { AddTyreSetDocument } from '../../api/generated/operations/AddTyreSet.ts';
import { AddTyreSetsToContestantDocument } from '../../api/generated/operations/AddTyreSetsToContestant.ts';
import { AddTyreSetsToEventContestantDocument } from '../../api/generated/operations/AddTyreSetsToEventContestant.ts';
import { UpdateTyreSetDocument } from '../../api/generated/operations/UpdateTyreSet.ts';
import type { CreateOneTyreSetInput } from '../../api/generated/types.ts';
import { sendChange } from '../../api/sendChange.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { type Corner, corners } from '../../domain/corners.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { Button } from '../../ui/Button.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { invalidateTyreQueries } from '../invalidateTyreQueries.ts';
import { useTyresForEventContestantQuery } from '../useTyresForEventContestantQuery.ts';
import { findTyresNamed, type NamedTyre, namesOfSet, tyreNamed } from './offered-tyres.ts';
import { TyreCornerPicker } from './TyreCornerPicker.tsx';

interface TyreSetCreateProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  contestantID?: string | null;
  /** Without an event the set joins only the season pool. */
  eventID?: string | null;
}

/**
 * The corners hold whole tyres, since the picker needs the name as well as the id. Null is a
 * corner without a tyre.
 */
type Values = { name: string; comment: string } & Record<Corner, NamedTyre | null>;
const empty: Values = { name: '', comment: '', FL: null, FR: null, RL: null, RR: null };

/** One tyre can't be in two places of a car. */
function checkCorners(values: Values) {
  // Only the later corner is marked: the same tyre in FL and RR puts the error on RR alone. Two
  // empty corners are no repetition.
  const repeated = corners.filter((corner, index) =>
    corners.slice(0, index).some((other) => values[corner] && values[corner]?._id === values[other]?._id),
  );
  return Object.fromEntries(repeated.map((corner) => [corner, 'This tyre is in another corner already.']));
}

function titleOf({ contestantID, eventID }: TyreSetCreateProps) {
  if (!contestantID) return 'Add pool tyre set';
  return eventID ? 'Add event tyre set' : 'Add season tyre set';
}

/** Makes a set of four tyres that are there, for a contestant's season and the event. */
export function TyreSetCreate(props: TyreSetCreateProps) {
  const { open, setOpen, contestantID, eventID } = props;
  const save = useStoreSet(contestantID, eventID);
  return (
    <ModalForm
      title={titleOf(props)}
      open={open}
      setOpen={setOpen}
      modalGrowHorizontal
      modalClassNames="w-160"
      initialValues={empty}
      validate={checkCorners}
      disableSave={!contestantID}
      onSubmit={async (values) => {
        // `checkCorners` lets empty corners pass, so they are caught here before anything is sent.
        if (corners.some((corner) => !values[corner])) {
          showErrorNotification('At least one of the tyres was not selected.');
          return false;
        }
        await save(values);
        setOpen(false);
      }}
    >
      {!contestantID && <WarningMessage isFixed condensed text="Select a contestant first." />}
      <InputFormField name="name" label="Name" required pattern=".*\S.*" />
      <InputFormField name="comment" label="Comment" />
      <Corners contestantID={contestantID} eventID={eventID} />
    </ModalForm>
  );
}

function Corners({ contestantID, eventID }: Pick<TyreSetCreateProps, 'contestantID' | 'eventID'>) {
  // Without an event there is no shorter list to begin with, and the button for the mode is not
  // shown either.
  const [showsAll, setShowsAll] = useState(!eventID);
  const atEvent = useTyresForEventContestantQuery({ eventID, contestantID });
  // Undefined is what makes the pickers search the server in place of a given list.
  const offered = showsAll ? undefined : atEvent.data;
  const { getValues, setValue } = useFormContext<Values>();
  const put = (corner: Corner, tyre: NamedTyre) =>
    setValue(corner, tyre, { shouldDirty: true, shouldTouch: true, shouldValidate: true });

  async function pick(corner: Corner, tyre: NamedTyre) {
    // This has to be read before `put`, which fills the corner. Only the first pick fills the
    // others, so later changes of single corners stay as they were made.
    const isFirst = corners.every((other) => !getValues(other));
    put(corner, tyre);
    // "Set 07 FR" picked for FR gives "Set 07 FL", "Set 07 RL" and "Set 07 RR" for the others. A
    // name without its corner in it gives undefined, and nothing more is filled.
    const names = isFirst ? namesOfSet(tyre.name ?? '', corner) : undefined;
    if (!names) return;
    const others = corners.filter((other) => other !== corner);
    // Whom the search fails can still choose by hand.
    const found = offered ?? (await findTyresNamed(others.map((other) => names[other])).catch(() => []));
    for (const other of others) {
      const match = tyreNamed(found, names[other], tyre);
      // The search may have taken a while, so the corner is read again: what was chosen by hand in
      // the meantime is not overwritten.
      if (match && !getValues(other)) put(other, match);
    }
  }

  return (
    <>
      <div className="grid grid-cols-2 gap-x-4 gap-y-1">
        {corners.map((corner) => (
          <TyreCornerPicker key={corner} corner={corner} offered={offered} onPick={(tyre) => void pick(corner, tyre)} />
        ))}
      </div>
      {eventID && (
        <p className="flex items-center gap-2 text-muted">
          Current Mode: {showsAll ? 'Shows all tyres' : 'Shows only tyres of chosen contestant+event'}
          <Button ghost condensed className="text-accent" onClick={() => setShowsAll(!showsAll)}>
            Change Mode
          </Button>
        </p>
      )}
    </>
  );
}

/** After a failure half-way the next try goes on from the set that is there, in place of making another. */
function useStoreSet(contestantID?: string | null, eventID?: string | null) {
  // The record is kept beside the id to tell whether the form has changed since the set was last
  // stored.
  const made = useRef<{ id: string; record: CreateOneTyreSetInput }>(null);
  const create = useWrite({
    useMutation: inSteps(async (record: CreateOneTyreSetInput) => {
      // There are three cases: no set yet, so one is added; a set with other values, so it is
      // updated; a set with equal values, so nothing is sent and its id goes on to the assignment.
      if (!made.current) {
        const { addTyreSet } = await sendChange(AddTyreSetDocument, { record });
        if (!addTyreSet?.recordId) throw new Error('The server has not created the set.');
        // Set before the assignment begins, so the id is still known when that fails.
        made.current = { id: addTyreSet.recordId, record };
      } else if (!isEqual(made.current.record, record)) {
        await fetcher(UpdateTyreSetDocument, { id: made.current.id, record })();
        // This comes after the request: if the update fails, the old record stays and the next try
        // sends the update again.
        made.current.record = record;
      }
      return [made.current.id];
    }),
    failed: 'Unable to create the tyre set',
  });
  const assign = useWrite({
    useMutation: inSteps(async (tyreSetIDs: string[]) => {
      try {
        if (!contestantID) return;
        await fetcher(AddTyreSetsToContestantDocument, { contestantID, tyreSetIDs })();
        // The event comes second, so a failure at the season leaves it out, and the next try
        // repeats both.
        if (eventID) await fetcher(AddTyreSetsToEventContestantDocument, { contestantID, eventID, tyreSetIDs })();
      } finally {
        // Also after a failure, because by then the set exists and lists read earlier lack it.
        // Saving does not wait for the lists to be read again.
        void invalidateTyreQueries();
      }
    }),
    failed: 'The tyre set was created, but not assigned. Save again to assign it.',
  });
  return async ({ name, comment, ...tyres }: Values) => {
    const ids = Object.fromEntries(corners.map((corner) => [`tyreID${corner}`, tyres[corner]?._id]));
    // `assign` starts only when `create` has given the id. They are separate writes so that a
    // failure tells whether the set exists already.
    await assign(await create({ name: name.trim(), comment: comment || null, ...ids }));
  };
}
