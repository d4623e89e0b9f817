/*
 * Renders the fields that describe a session, bound by name to the form around: names, start and
 * end, type, two flags and a JSON payload. The duration is computed from the watched start and
 * end, so it changes while they are edited. The values type declared here is the shared part,
 * which the edit form extends with fields of its own. Nothing is saved here; that is up to the
 * form that provides the context.
 */
import type { ReactNode } from 'react';
import { useFormContext, useWatch } from 'react-hook-form';
import { EnumSessionType } from '../../api/generated/enumerations/EnumSessionType.ts';
import { millisecondsOf } from '../../domain/zones.ts';
import { CheckboxField } from '../../ui/form/CheckboxField.tsx';
import { ownOptions } from '../../ui/form/ownOptions.ts';
import { PlainButton } from '../../ui/form/PlainButton.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextareaField } from '../../ui/form/TextareaField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { durationText } from './duration.ts';
import { EventSessionDatePicker } from './EventSessionDatePicker.tsx';

/**
 * Taken from the enumeration, so a type added there needs no second entry here.
 */
export const sessionTypeOptions = ownOptions(Object.values(EnumSessionType));

/**
 * The keys are the names of the inputs below and, as toRecord spreads the values, also the keys of
 * the record that is sent. Renaming one therefore changes both.
 */
export interface SessionFormValues {
  /**
   * Null is allowed because toFormValues copies a loaded session's value as it is.
   */
  name: string | null;
  shortName: string | null;
  sessionType: EnumSessionType | null;
  /**
   * Listed in mergeRules as a pair with tSessionEnd.
   */
  tSessionStart: string | null;
  tSessionEnd: string | null;
  isLinkedSession: boolean | null;
  disableForwardPropagation: boolean | null;
  /** JSON text, empty without a payload. */
  customSimulationPayload: string;
}

/**
 * Without bopCallBacks there is no BoP button; the edit page passes one that opens its dialog. The
 * eventID goes to the date picker, which needs it for the track's zone.
 */
type SessionFormFieldsProps = { eventID?: string | null; bopCallBacks?: { onEditBop: () => void } };

/** What describes a session, in the form around. */
export function SessionFormFields({ eventID, bopCallBacks }: SessionFormFieldsProps) {
  const { control } = useFormContext<SessionFormValues>();
  // Subscribes to these two fields, so that the duration and the warning follow an edit before it
  // is saved.
  const [start, end] = useWatch({ control, name: ['tSessionStart', 'tSessionEnd'] });
  // Empty without a positive length, which hides the box. From 10:00 to 11:30 are 90 minutes, read
  // as "1 hrs 30 min"; an end before the start gives '', as do 20 seconds, which round to 0
  // minutes.
  const duration = durationText(start, end);
  // The payload is plain text in the form and is parsed by payloadOf on saving, which throws on
  // text that isn't JSON. The isJSON check on its field must therefore stay.
  return (
    <>
      <div className="grid grid-cols-2 gap-2">
        <TextField control={control} name="name" label="Name" />
        <TextField control={control} name="shortName" label="Short Name" />
      </div>
      {duration && (
        <p className="w-fit rounded-sm border border-line bg-surface px-2 py-1">
          Session Duration: <b className="font-medium text-strong">{duration}</b>
        </p>
      )}
      <EventSessionDatePicker name={{ start: 'tSessionStart', end: 'tSessionEnd' }} eventID={eventID} />
      {millisecondsOf(end) < millisecondsOf(start) && <Hint>The 'End Time' is before the 'Start Time'</Hint>}
      <div className="grid grid-cols-[minmax(160px,1fr)_2fr] items-start gap-2">
        <SelectFieldSingle control={control} name="sessionType" label="Session Type" options={sessionTypeOptions} />
        <div className="flex flex-col gap-2">
          <Hint>
            The following session types will appear in the dropdown in the protocol section: Free Practice, Qualifying,
            Race, Setup, Simulation, Test, DiL. Other session types will not.
          </Hint>
          <Hint level="yellow">
            The session type is used by the laptime service for robustness. If you want to create session which should
            pick up live timing, make sure the session type corresponds to what timing is sending. This is usually 'Free
            Practice', 'Qualifying' or 'Race'.
          </Hint>
        </div>
      </div>
      <div className="flex flex-wrap items-center gap-x-6 gap-y-2">
        <CheckboxField
          control={control}
          name="isLinkedSession"
          label="Is Linked Session (Draft!)"
          labelPosition="before"
          className="w-auto"
          toolTipText="Check if this session should span multiple timing sessions (e.g. FE Qualifying Groups and duels)"
        />
        <CheckboxField
          control={control}
          name="disableForwardPropagation"
          label="Disable forward propagation"
          labelPosition="before"
          className="w-auto"
          toolTipText="Check if updating setups in this session should never forward propagate - regardless of the user settings"
        />
        {bopCallBacks && (
          <PlainButton skipBase isBesideField className="w-fit" onClick={bopCallBacks.onEditBop}>
            Add/Edit BoP
          </PlainButton>
        )}
      </div>
      <TextareaField
        control={control}
        name="customSimulationPayload"
        label="Custom simulation payload"
        rows={8}
        isJSON
        toolTipText="Add Custom Simulation Payload"
      />
    </>
  );
}

/**
 * Used above its definition, which works because it is read when the component renders, after the
 * module has loaded.
 */
const Hint = ({ level = 'neutral', children }: { level?: 'neutral' | 'yellow'; children: ReactNode }) => (
  <WarningMessage isFixed level={level} condensed text={children} textSize="text-xs" classNames="mx-0 text-left" />
);
