/*
 * Edits one person, found by the id in the path. The outer component loads the record and shows a
 * state in its place until there is one; the inner one holds the form and is mounted only with a
 * person at hand. What the form opens with and what is read again for saving pass through the same
 * selection of fields. Saving goes through a merged write, which gets the opened values along with
 * the edited ones and may bring a question of its own.
 */
import { useParams } from 'react-router';
import { fetcher } from '../../api/fetcher.ts';
import { GetPersonInfoDocument, useGetPersonInfoQuery } from '../../api/generated/operations/GetPersonInfo.ts';
import { useGetPersonsWithTimeTrackingApprovedByQuery } from '../../api/generated/operations/GetPersonsWithTimeTrackingApprovedBy.ts';
import { useUpdatePersonMutation } from '../../api/generated/operations/UpdatePerson.ts';
import type { GetPersonInfoQuery } from '../../api/generated/types.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { namesOf } from '../../records/namesOf.ts';
import { RecordState } from '../../records/RecordState.tsx';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { useOpenRecord } from '../../records/useOpenRecord.ts';
import { ColorPickerFormField } from '../../ui/stateful-form/ColorPickerFormField.tsx';
import { FullPageForm } from '../../ui/stateful-form/FullPageForm.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useGoBack } from '../../ui/useGoBack.ts';
import { PasswordReset } from './PasswordReset.tsx';
import { PersonInfoField } from './PersonInfoField.tsx';
import { personsGrid } from './persons.ts';
import { TimeTrackerAdminField, TimeTrackerApproverSelect } from './TimeTrackerFields.tsx';
import { usePersonLists } from './usePersonLists.ts';
import { ContestantVisibilityTrees, VisibleEventsTree, VisibleSpecificationsTree } from './VisibilityTrees.tsx';

/**
 * The query may answer null for an unknown person; beyond the check in the page the type has no
 * null.
 */
type Person = NonNullable<GetPersonInfoQuery['person']>;

/** What this page edits; a person has more, which is the person's own. */
const valuesOf = (person: Person) => ({
  acronym: person.acronym,
  defaultRunSheetStyleID: person.defaultRunSheetStyleID,
  displayColor: person.displayColor,
  editableContestantIDs: person.editableContestantIDs,
  email: person.email,
  // They are hidden until somebody says that they aren't.
  hideKPIs: person.hideKPIs ?? true,
  isActive: person.isActive,
  isTimeTracker: person.isTimeTracker,
  isTimeTrackerAdmin: person.isTimeTrackerAdmin,
  name: person.name,
  role: person.role,
  specificationWhiteListIDs: person.specificationWhiteListIDs,
  teamID: person.teamID,
  timeTrackerApprovalByPersonID: person.timeTrackerApprovalByPersonID,
  username: person.username,
  visibleContestantIDs: person.visibleContestantIDs,
  visibleEventIDs: person.visibleEventIDs,
});

export function PersonEditPage() {
  const { id = '' } = useParams();
  // Unwrapped to the person, so that null from the server and undefined before an answer remain
  // distinct.
  const { data, isError } = useGetPersonInfoQuery({ id }, { select: ({ person }) => person });
  const person = useOpenRecord(id, data);
  // Both null and undefined end here. The value itself is passed on with the error flag, since the
  // two mean different things.
  if (!person) return <RecordState data={person} isError={isError} missing="Person not found." />;
  // The key makes React mount a new form when the path changes to another person; otherwise the
  // values entered for the first would stay in the form of the second.
  return <PersonForm key={id} person={person} />;
}

/**
 * A component of its own, so that its hooks can rely on a person being there.
 */
function PersonForm({ person }: { person: Person }) {
  const { _id: id } = person;
  const goBack = useGoBack();
  // The names of those whose time tracking this person approves; the person's own id is therefore
  // the approver's.
  const { data: approvees } = useGetPersonsWithTimeTrackingApprovedByQuery(
    { approverID: id },
    { select: ({ people }) => namesOf(people?.items) },
  );
  // Names that are still missing keep the form disabled, but an empty list counts as ready, since
  // an empty array is truthy.
  const isReady = !usePersonLists().isLoading && !!approvees;
  // The style is taken out of the record to tell two cases apart: undefined leaves the field out,
  // while null is sent as an empty text. So { name: 'Kim', defaultRunSheetStyleID: null } is sent
  // with '' for the style, and { name: 'Kim' } is sent without it.
  const { save, question } = useMergedWrite({
    // Requests the person anew rather than using the one on show, which may have been changed
    // elsewhere since the page was opened.
    read: async () => {
      const { person } = await fetcher(GetPersonInfoDocument, { id })();
      // The same selection as for the form gives both the same fields and defaults: a `hideKPIs`
      // of null reads as true on either side. A person who no longer exists is passed on as null.
      return person && valuesOf(person);
    },
    useMutation: useUpdatePersonMutation,
    // Alone among the fields, none is an empty text here.
    variables: ({ defaultRunSheetStyleID: styleID, ...record }) => ({
      id,
      record: styleID === undefined ? record : { ...record, defaultRunSheetStyleID: styleID ?? '' },
    }),
    done: 'Person updated',
    failed: 'Unable to update person',
    refresh: [
      'GetBasicPersonList',
      'GetPersonInfo',
      personsGrid,
      'GetPersonsWithTimeTrackingApprovedBy',
      'GetTimeTrackerAdmins',
    ],
  });
  // The form stays disabled until the lists are there. It hands over the edited values first and
  // the opened ones third, whereas `save` takes the opened ones first, so the order is swapped.
  // Saving and closing both go back. The password button needs the role ADMIN and a stored
  // username, since the reset names the person by it; it uses the loaded username, not one just
  // typed. The question of the merged write is drawn beside the form, not inside it.
  return (
    <>
      <FullPageForm
        title={`Edit Person Info for ${person.name ?? ''}`}
        className="max-w-160"
        validateOnBlur={false}
        denyNavigationWhenUnsavedChanges
        disabled={!isReady}
        initialValues={valuesOf(person)}
        onSubmit={(values, _form, opened) => save(opened, values)}
        onSaved={goBack}
        onClose={goBack}
      >
        <PersonInfoField isEdit isLoading={!isReady} />
        <VisibleEventsTree />
        <ContestantVisibilityTrees />
        <VisibleSpecificationsTree />
        <TimeTrackerApproverSelect />
        <div className="mt-2 flex flex-wrap items-start gap-4 whitespace-nowrap *:w-auto">
          <InputFormField name="isActive" label="Active User" as="checkbox" />
          <InputFormField name="hideKPIs" label="Hide KPIs" as="checkbox" />
          <InputFormField
            name="isTimeTracker"
            label="Time Tracker"
            as="checkbox"
            toolTip="Enables Time Tracker functionality for the user."
          />
          <TimeTrackerAdminField approvees={approvees ?? []} />
          <ColorPickerFormField name="displayColor" label="Display Color:" />
        </div>
        {hasRequiredRoles(['ADMIN']) && person.username && (
          <div>
            <PasswordReset username={person.username} />
          </div>
        )}
      </FullPageForm>
      {question}
    </>
  );
}
