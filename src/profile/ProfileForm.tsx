/*
 * Shows the logged-in person's profile as one long form and saves it. `ProfilePage` renders it
 * once the person is loaded, and the person's data becomes the form's initial values. The section
 * components take no values of their own from here; they name form fields by path, such as
 * `behaviour.timeLocale`, so one submit covers them. On submit the values pass through
 * `profileUpdate`, which reduces them to what the server takes, and then to the update mutation.
 * Theme, password and logout work apart from that save.
 */
import { useNavigate } from 'react-router';
import { fetcher } from '../api/fetcher.ts';
import { GetPersonInfoForProfilePageDocument } from '../api/generated/operations/GetPersonInfoForProfilePage.ts';
import { useUpdateMeMutation } from '../api/generated/operations/UpdateMe.ts';
import { reasonOf } from '../api/reasonOf.ts';
import { authPaths } from '../frame/base/paths.ts';
import { useMergedWrite } from '../records/useMergedWrite.ts';
import { Button } from '../ui/Button.tsx';
import { useOpening } from '../ui/dialog/useOpening.ts';
import { SkeletonLoader } from '../ui/LoadingIndicator.tsx';
import { lazily } from '../ui/lazily.tsx';
import { FullPageForm } from '../ui/stateful-form/FullPageForm.tsx';
import { InputFormField } from '../ui/stateful-form/InputFormField.tsx';
import { WarningMessage } from '../ui/WarningMessage.tsx';
import { CanopyFields } from './CanopyFields.tsx';
import { ChangePasswordDialog } from './ChangePasswordDialog.tsx';
import { LocalConnectionsFields } from './LocalConnectionsFields.tsx';
import { ProfileSection } from './ProfileSection.tsx';
import { type ProfilePerson, profileUpdate } from './profileUpdate.ts';
import { RunSheetPreferences } from './RunSheetPreferences.tsx';
import { ThemeChooser } from './ThemeChooser.tsx';
import { TimeZonePreference } from './TimeZonePreference.tsx';
import { TyreCreationFields } from './TyreCreationFields.tsx';
import { UnitFields } from './UnitFields.tsx';

// The grid is the largest thing on the page, and the last.
const MySetupsTable = lazily(() => import('./MySetupsTable.tsx'), 'MySetupsTable', <SkeletonLoader />);

/**
 * Each row is field, label and tooltip, in that order, because the rendering destructures by
 * position. The field is the last part of a form path: `jobAssigned` becomes
 * `emailNotificationConfig.jobAssigned`, so it must match the key in the person's record.
 */
const notifications = [
  ['jobAssigned', 'Job Assigned', 'Receive notifications when a job is assigned to you'],
  ['jobCommentedOn', 'Job Commented On', 'Receive notifications when a job you are assigned to is commented on'],
  [
    'jobStatusChanged',
    'Job Status Changed',
    'Receive notifications when your jobs are acknowledged, closed, or reopened',
  ],
];

/**
 * `person` has to be complete, including the canopy secret if there are credentials, since a save
 * sends the credentials as one object built from the form's values. `ProfilePage` checks this
 * before it renders the form.
 */
export function ProfileForm({ id, person }: { id: string; person: ProfilePerson }) {
  const navigate = useNavigate();
  // `save` takes `opened` first and the current values second, whereas the form's submit handler
  // receives the values first and `opened` third; keep the two orders apart. `refresh` lists the
  // queries that show data of this person, so a new query that reads profile fields belongs there
  // too. Entries with `{ id }` concern this person, and the bare name carries no variables.
  const { save, error, question } = useMergedWrite({
    // Fetches the person directly instead of through the query hook that `ProfilePage` uses. The
    // answer has the shape of the form's values, so `toRecord` can be applied to either.
    read: async () => (await fetcher(GetPersonInfoForProfilePageDocument, { id })()).person,
    useMutation: useUpdateMeMutation,
    toRecord: profileUpdate,
    // Only the record goes into the mutation, without the id; `id` serves the read and the refresh
    // keys.
    variables: (record) => ({ record }),
    done: 'All changes saved!',
    failed: 'Unable to save!',
    isReasonShown: true,
    refresh: [
      ['GetPersonInfo', { id }],
      ['GetPersonInfoForProfilePage', { id }],
      ['GetLocalConnectionsForFlexSetupSheet', { id }],
      'GetBasicPersonList',
    ],
  });
  const { isOpen: changesPassword, setOpen: setChangesPassword } = useOpening();

  // The question and the password dialog are siblings of the form, not children, so their content
  // is not part of the profile form's layout or fields. A failed save shows its reason at the end
  // of the form.
  return (
    <>
      <FullPageForm
        title="Profile"
        initialValues={person}
        onSubmit={(values, _form, opened) => save(opened, values)}
        denyNavigationWhenUnsavedChanges
        stickyFooter
        className="flex max-w-300 flex-col gap-4"
      >
        <ProfileSection title="Account">
          <InputFormField name="name" label="Name" />
          <InputFormField name="email" label="Email" />
          <Line text="Password: ****">
            <Button onClick={() => setChangesPassword(true)}>Change Password</Button>
          </Line>
          <Line text="You are currently logged in.">
            <Button onClick={() => navigate(authPaths.getLogoutPath())}>Logout</Button>
          </Line>
        </ProfileSection>
        <ProfileSection title="Email Notifications">
          {notifications.map(([field, label, toolTip]) => (
            <InputFormField
              key={field}
              as="checkbox"
              name={`emailNotificationConfig.${field}`}
              label={label}
              toolTip={toolTip}
            />
          ))}
        </ProfileSection>
        <ProfileSection title="Time Zone" subtitle="Select preference">
          <TimeZonePreference />
        </ProfileSection>
        <ProfileSection title="Appearance">
          <ThemeChooser />
        </ProfileSection>
        <ProfileSection title="Run Sheet">
          <RunSheetPreferences />
        </ProfileSection>
        <ProfileSection title="Tyre Creation">
          <TyreCreationFields stored={person.defaultTyreSetNameFormat} />
        </ProfileSection>
        <ProfileSection title="Unit Settings">
          <UnitFields />
        </ProfileSection>
        <ProfileSection title="Canopy Credentials">
          <CanopyFields />
        </ProfileSection>
        <ProfileSection title="Local Connections">
          <LocalConnectionsFields />
        </ProfileSection>
        <ProfileSection title="My Setups">
          <MySetupsTable setups={person.userSetups ?? []} owner={{ id }} />
        </ProfileSection>
        {error && <WarningMessage isFullWidth>{reasonOf(error)}</WarningMessage>}
      </FullPageForm>
      {question}
      <ChangePasswordDialog open={changesPassword} setOpen={setChangesPassword} person={person} />
    </>
  );
}

/**
 * Sets a text on the left against its control on the right, for account rows that have no form
 * field.
 */
const Line = ({ text, children }: { text: string; children: React.ReactNode }) => (
  <div className="flex items-center justify-between gap-4">
    {text}
    {children}
  </div>
);
