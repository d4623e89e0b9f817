/*
 * Shows a modal form that asks for an event and then for a target, which is either a run or a
 * session together with a contestant. The chosen event drives the query for its sessions and
 * contestants, and its session ids in turn drive the query for the runs. The two kinds of target
 * exclude each other: a value in one disables the fields of the other until it is cleared.
 * Submitting calls one of the two functions of `useInsertRun` and then closes the dialog.
 */
import { useMemo } from 'react';
import { useForm } from 'react-hook-form';
import { useGetEventInfoForRunInsertModalQuery } from '../../api/generated/operations/GetEventInfoForRunInsertModal.ts';
import { useGetRunSheetListForEventSelectionContextQuery } from '../../api/generated/operations/GetRunSheetListForEventSelectionContext.ts';
import type { ChoiceChain } from '../../domain/choice-chain.ts';
import { notNullish } from '../../domain/guards.ts';
import { useFetchAndPrepareEventData } from '../../ui/domain/useFetchAndPrepareEventData.ts';
import { ModalFormRHC } from '../../ui/form/ModalFormRHC.tsx';
import { PlainButton } from '../../ui/form/PlainButton.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import type { SelectOption } from '../../ui/form/selectOptions.ts';
import { useDependentFields } from '../../ui/form/useDependentFields.ts';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { runOptions } from './run-options.ts';
import { useInsertRun } from './useInsertRun.ts';

const nothing = { eventID: '', runSheetID: '', sessionID: '', contestantID: '' };
/**
 * Run, session and contestant take their options from the chosen event, so a choice made for one
 * event means nothing in another.
 */
const chain: ChoiceChain<typeof nothing> = {
  nothing,
  below: { eventID: ['runSheetID', 'sessionID', 'contestantID'] },
};
/**
 * One array for all renders, so the select gets the same reference while the events are loading.
 */
const none: SelectOption[] = [];

interface SendRunToSessionDialogProps {
  title: string;
  /** The run to copy. */
  runSheetID: string;
  onClose: () => void;
}

/**
 * Copies a run to another place: after a run that is there, or to the end of a contestant's session. The page goes on
 * showing the run that it shows.
 */
export function SendRunToSessionDialog(props: SendRunToSessionDialogProps) {
  const { title, runSheetID: sourceRunSheetID, onClose } = props;
  const form = useForm({ defaultValues: nothing });
  const { control, handleSubmit, watch, formState } = form;
  const clearBelow = useDependentFields(form, chain);
  // Called without a name, `watch` renders the component again at each change of a field, and the
  // queries and `disabled` flags below follow the values.
  const { eventID, runSheetID, sessionID, contestantID } = watch();
  const { insertRun, insertRunIntoSession } = useInsertRun();

  const series = useFetchAndPrepareEventData();
  const event = useGetEventInfoForRunInsertModalQuery({ id: eventID }, { enabled: !!eventID }).data?.event;
  // Stays empty until the event has come, which keeps the query for the runs from starting.
  const sessionIDs = event?.sessionIDs?.filter(notNullish) ?? [];
  const runs = useGetRunSheetListForEventSelectionContextQuery({ sessionIDs }, { enabled: sessionIDs.length > 0 });
  // Grouped again only when the query brings new data, not at each change of a field.
  const ofRuns = useMemo(() => runOptions(runs.data?.runSheets?.items?.filter(notNullish) ?? []), [runs.data]);
  // `name` is the field that serves as label: with 'startNumber', a record with `_id` 'a' and
  // number 7 becomes value 'a' and label '7'. A record without that field gets an empty label.
  const options = (records: readonly ({ _id: string } | null)[] | null | undefined, name: string): SelectOption[] =>
    (records ?? []).filter(notNullish).map((record) => ({
      value: record._id,
      label: String((record as Record<string, unknown>)[name] ?? ''),
    }));

  const submit = handleSubmit(async () => {
    // A chosen run decides. The other branch counts on session and contestant both being set, as
    // the condition of the confirm button demands.
    if (runSheetID) await insertRun({ insertAfterRunSheetID: runSheetID, sourceRunSheetID });
    else await insertRunIntoSession({ contestantID, sessionID, sourceRunSheetID });
    onClose();
  });
  return (
    <ModalFormRHC
      title={title}
      open
      onClose={onClose}
      onSubmit={submit}
      isDirty={formState.isDirty}
      formDefaultProps={{ loading: formState.isSubmitting }}
      confirmButtonDisabled={!runSheetID && !(sessionID && contestantID)}
      className="w-120"
    >
      <SelectFieldSingle control={control} name="eventID" label="Select Event" options={series.data ?? none} />
      {series.isLoading && <LoadingIndicator inline text="Loading events" />}
      {eventID && (
        <>
          <SelectFieldSingle
            control={control}
            name="runSheetID"
            label="Select Run"
            options={ofRuns}
            disabled={!!sessionID || !!contestantID}
          />
          {runs.isLoading && <LoadingIndicator inline text="Loading runs" />}
          <SelectFieldSingle
            control={control}
            name="sessionID"
            label="Select Session"
            options={options(event?.sessions, 'name')}
            disabled={!!runSheetID}
          />
          <SelectFieldSingle
            control={control}
            name="contestantID"
            label="Select Contestant"
            options={options(event?.season?.contestants, 'startNumber')}
            disabled={!!runSheetID}
          />
          <PlainButton type="button" onClick={() => clearBelow('eventID')}>
            Clear
          </PlainButton>
        </>
      )}
      {formState.isSubmitting && <LoadingIndicator inline text="Saving" />}
    </ModalFormRHC>
  );
}
