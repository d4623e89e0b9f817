/*
 * Holds the two time tracking fields of the person form. Each reads its own switch from the form
 * state: one shows the approver while the person tracks time, the other objects when approver
 * rights are taken from somebody who is still needed.
 */
import { useGetTimeTrackerAdminsQuery } from '../../api/generated/operations/GetTimeTrackerAdmins.ts';
import { RecordOptions } from '../../records/RecordOptions.tsx';
import { FieldMessage } from '../../ui/fieldLook.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';

/** Who approves the person's time, while the person tracks any. */
export function TimeTrackerApproverSelect() {
  const isTimeTracker = useStatefulField('isTimeTracker').value;
  // Runs before the early return below, since hooks have to be called in the same order on each
  // render, whether the select is shown or not.
  const { data } = useGetTimeTrackerAdminsQuery();
  if (!isTimeTracker) return null;
  return (
    <InputFormField name="timeTrackerApprovalByPersonID" label="Time Tracker Approval By" as="select">
      <RecordOptions records={data?.people?.items} />
    </InputFormField>
  );
}

/** Stays on while the person approves the time of others, who are named. */
export function TimeTrackerAdminField({ approvees }: { approvees: readonly string[] }) {
  const name = 'isTimeTrackerAdmin';
  // Switching on is fine, and so is switching off with no approvees. Off with ["A", "B"] gives a
  // text of seven lines, with A and B on the fourth and fifth, so the reader knows whose approver
  // to change first.
  const { error } = useStatefulField(name, (isOn) =>
    isOn || !approvees.length
      ? undefined
      : [
          'This person is still an',
          'admin for these persons:',
          '',
          ...approvees,
          '',
          'remove the approval by first.',
        ].join('\n'),
  );
  // The message is drawn here with `whitespace-pre-line`, as its line breaks would otherwise
  // collapse into spaces.
  return (
    <div>
      <InputFormField
        name={name}
        label="Time Tracker Admin"
        as="checkbox"
        toolTip="Enables the user to be added as approver for other users time tracked."
      />
      {error && (
        <div className="whitespace-pre-line">
          <FieldMessage>{error}</FieldMessage>
        </div>
      )}
    </div>
  );
}
