/*
 * Lays out the fields of a timing configuration, grouped in three sections, inside a form that
 * holds their values. The fields find their values in that form by name, so little is passed down
 * by props. While the service runs, a notice appears and every field is locked through the same
 * flag. The timing URL has a component of its own, which cleans the input and reports its validity
 * up to the parent, where it decides whether the form can be saved.
 */
import { useEffect } from 'react';
import { Section } from '../../records/Section.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { StyledInput } from '../../ui/stateful-form/StyledInput.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { EventFormField } from '../forms/EventFormField.tsx';
import { FollowedCarsField } from './FollowedCarsField.tsx';
import { isValidTimingURL } from './timing-config-form.ts';

type TimingServiceConfigFieldsProps = {
  isRunning: boolean;
  /**
   * Called once the fields are mounted and again whenever the validity changes. It should be the
   * same function from render to render, such as a state setter, because a new one makes the
   * effect in TimingURLField run again.
   */
  onHostChange: (isValid: boolean) => void;
};

export function TimingServiceConfigFields({ isRunning, onHostChange }: TimingServiceConfigFieldsProps) {
  // Read from the form instead of the saved config, so the season numbers beside the followed cars
  // change as soon as another event is chosen.
  const { value: eventID } = useStatefulField('eventID');
  // The names of the fields are the keys of the form's values; renaming one here means renaming it
  // in the initial values and in the conversion to a record too. The port is limited to 1 to
  // 65535, the range of TCP ports without 0.
  return (
    <>
      {isRunning && (
        <WarningMessage level="yellow">
          <p>
            <b>Chronalis is running!</b> Configuration changes are only possible if the Timing service is stopped.
            <br /> Please stop the service to modify the configuration.
          </p>
        </WarningMessage>
      )}
      <Section title="General">
        <InputFormField name="name" label="Config name" required disabled={isRunning} />
        <EventFormField name="eventID" isReadOnly={isRunning} />
        <InputFormField
          name="writeData"
          as="checkbox"
          label="Write Data to Event"
          toolTip="If disabled no data will be send to the API. Useful for simulations."
          disabled={isRunning}
        />
      </Section>
      <Section title="Timing Options">
        <TimingURLField disabled={isRunning} onHostChange={onHostChange} />
        <InputFormField
          name="timingPort"
          as="number"
          step="any"
          min={1}
          max={65535}
          required
          label="Chronalis port"
          toolTip="Port of the Chronalis data stream."
          disabled={isRunning}
        />
        <InputFormField
          name="timingRaceSeries"
          label="Race series"
          toolTip="Race series to follow as per Chronalis data stream. Can be read from the Chronalis title bar."
          disabled={isRunning}
        />
        <FollowedCarsField eventID={eventID} disabled={isRunning} />
        <InputFormField
          name="fallbackTimedSectorsCount"
          as="number"
          step="any"
          min={0}
          label="Number of Sectors"
          toolTip="Number of timed sectors at track. This is used as a fallback value in case the Chronalis data stream would not provide it."
          disabled={isRunning}
        />
        <InputFormField
          name="liveStandingsActive"
          as="checkbox"
          label="Activate Live Standings"
          toolTip="Use to activate the live championship standings feature"
          disabled={isRunning}
        />
      </Section>
      <Section title="Session Name Matching">
        <p className="text-muted">
          By default, sequence-based session name matching between API event's session names and the Chronalis data
          stream is used. This mechanism calculates a similarity ratio between the names and accepts the session if the
          similarity is above a certain threshold. The matching is case insensitive.
        </p>
        <p className="text-muted">
          In cases where multiple sessions in an event have very similar names it may be useful to enable the following
          options:
        </p>
        <InputFormField
          name="strictSessionNameMatching"
          as="checkbox"
          label="Strict name matching"
          toolTip="If enabled the default sequence based matching is ignored. Instead a session name is only accepted if the API event session name and the Chronalis stream session name are equal. Use strict session name if the timing service should match the session name literally. This will not work for linked sessions."
          disabled={isRunning}
        />
      </Section>
    </>
  );
}

/**
 * The callback is only passed through from the fields above.
 */
type TimingURLFieldProps = { disabled: boolean; onHostChange: (isValid: boolean) => void };

/** Blanks, which come along when an address is pasted, fall out at once. */
function TimingURLField({ disabled, onHostChange }: TimingURLFieldProps) {
  // The field is wired by hand because its text is changed on the way into the form: 'a. b' is
  // stored as 'a.b'. Tabs and line breaks count as blanks too, and those inside the text go as
  // well as those at its ends.
  const { value, error, ref, onChange, onBlur } = useStatefulField('timingURL');
  // Worked out on every render from the current text, so the parent learns of a bad address while
  // it's being typed and not only on submit.
  const isValid = isValidTimingURL(value);
  // Reporting waits for an effect because it sets state in the parent, which React doesn't allow
  // while a child renders. The short arrow also returns what the callback returns, and React would
  // take that for a cleanup, so the callback must return nothing.
  useEffect(() => onHostChange(isValid), [onHostChange, isValid]);
  return (
    <CustomTooltipWrapper content="URL of the Chronalis data stream." className="block w-full cursor-auto">
      <StyledInput
        ref={ref}
        name="timingURL"
        label="Chronalis URL"
        data-testid="inputformfield-timingURL"
        value={value ?? ''}
        errorMessage={error}
        canFail
        disabled={disabled}
        onBlur={onBlur}
        onChange={({ currentTarget }) => onChange(currentTarget.value.replaceAll(/\s/g, ''))}
      />
    </CustomTooltipWrapper>
  );
}
