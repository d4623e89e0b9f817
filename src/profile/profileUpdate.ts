import type { GetPersonInfoForProfilePageQuery, UpdateMeInput } from '../api/generated/types.ts';
import { arrayOfAll } from '../domain/records.ts';

export type ProfilePerson = NonNullable<GetPersonInfoForProfilePageQuery['person']>;

/** All that the server lets a person change about themselves. */
export const profileUpdateKeys = arrayOfAll<keyof UpdateMeInput>()([
  'acronym',
  'behaviour',
  'birthday',
  'canopyCredentials',
  'carUpdateMethod',
  'defaultFlexLayoutConfigs',
  'defaultRunSheetCompareStyleID',
  'defaultRunSheetStyleID',
  'defaultRunSheetStylePhoneID',
  'defaultTyreReferenceTemperature',
  'defaultTyreSetNameFormat',
  'displayColor',
  'dynoConfigID',
  'editableContestantIDs',
  'email',
  'emailNotificationConfig',
  'isTimeTracker',
  'isTimeTrackerAdmin',
  'lapSequenceTemplateIDs',
  'localConnections',
  'mileageUnit',
  'name',
  'passportNumber',
  'passportPicture',
  'plotPageConfigIDs',
  'privateMobile',
  'privatePhone',
  'setupOverviewConfigIDs',
  'ssoRefs',
  'timeTrackerApprovalByPersonID',
  'userSetupIDs',
  'userSimulationSettings',
  'viewConfig',
  'visibleTeamIDs',
  'workMobile',
  'workPhone',
]);

/** An administrator gives them. Sent back as they were loaded, they would undo what was changed since. */
const rights: (keyof UpdateMeInput)[] = ['isTimeTracker', 'isTimeTrackerAdmin', 'timeTrackerApprovalByPersonID'];

/** Of a record what a save of the profile may send. Null, 0 and an empty text are values too. */
export const pickProfileUpdate = (record: Record<string, unknown>): UpdateMeInput =>
  Object.fromEntries(
    profileUpdateKeys
      .filter((key) => record[key] !== undefined && !rights.includes(key))
      .map((key) => [key, record[key]]),
  );

/** What a number field holds: the text that was typed, or the number that was there. */
const numberOf = (value: unknown) => (value === '' || value === null || value === undefined ? null : Number(value));
/** Of a choice the empty one. */
const chosen = <Value>(value: Value) => (value === '' ? null : value);

/** The form's values in the shape that the server takes. */
export function profileUpdate(values: ProfilePerson): UpdateMeInput {
  const { canopyCredentials: canopy, localConnections, behaviour } = values;
  return pickProfileUpdate({
    ...values,
    behaviour: behaviour && { ...behaviour, timezoneSelect: chosen(behaviour.timezoneSelect) },
    carUpdateMethod: chosen(values.carUpdateMethod),
    mileageUnit: chosen(values.mileageUnit),
    defaultRunSheetStyleID: chosen(values.defaultRunSheetStyleID),
    defaultRunSheetCompareStyleID: chosen(values.defaultRunSheetCompareStyleID),
    defaultTyreReferenceTemperature: numberOf(values.defaultTyreReferenceTemperature),
    canopyCredentials: {
      clientID: canopy?.clientID ?? '',
      username: canopy?.username ?? '',
      ...(canopy?.password != null && { password: canopy.password }),
      ...(canopy?.clientSecret != null && { clientSecret: canopy.clientSecret }),
    },
    localConnections: localConnections?.map((connection) => ({
      // People paste whole addresses.
      host: connection?.host?.trim().replace(/^https?:\/\/|\/+$/gi, ''),
      outputFolder: connection?.outputFolder,
      port: numberOf(connection?.port),
      useSSL: /^\s*https:/i.test(connection?.host ?? '') || connection?.useSSL,
    })),
  });
}

const marks: Record<string, string> = { x: 'Car01', i: 'INFO', s: '1', p: 'FL' };

/** What a format makes of a tyre set's name. A set has one number and one position, so only the first of each is filled in. */
export function tyreSetNamePreview(format: string) {
  const seen = new Set<string>();
  const preview = [...format].map((character) => {
    const letter = character.toLowerCase();
    const isRepeated = seen.has(letter) && 'sp'.includes(letter);
    seen.add(letter);
    return isRepeated ? character : (marks[letter] ?? character);
  });
  return `Tyre Set Name Format: (x=Chassis, i=Info, s=SetNumber, p=Position) - Preview: ${preview.join('')}`;
}
