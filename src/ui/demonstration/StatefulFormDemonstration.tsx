/*
 * Shows the buttons, building blocks, self-saving values, compact controls, form fields, pickers
 * and dialogs in sections of their own. Lists of names and props drive the repeated parts, so a
 * new case is mostly a new entry. Saving is played with timers: a value goes to a local state
 * after a second and comes back as the server's. The same form fields and starting values serve
 * the form on the page and the one in a dialog.
 */
import { type ReactNode, useState } from 'react';
import { BackButton } from '../BackButton.tsx';
import { Button, IconButton } from '../Button.tsx';
import { ColorPicker } from '../ColorPicker.tsx';
import { BasicModal } from '../dialog/BasicModal.tsx';
import { Modal } from '../dialog/Modal.tsx';
import { ModalConfirm } from '../dialog/ModalConfirm.tsx';
import { FoldButton } from '../FoldButton.tsx';
import { HeaderCard } from '../HeaderCard.tsx';
import { Icon } from '../Icon.tsx';
import { Bell, Copy, Info, MapIcon, Menu as MenuGlyph, Pencil, Plus, Timer, Trash2 } from '../icons.ts';
import { Labelled } from '../Labelled.tsx';
import { LoadingIndicator, SkeletonLoader } from '../LoadingIndicator.tsx';
import { BaseFieldErrorBoundary } from '../live-field/BaseFieldErrorBoundary.tsx';
import type { RawBaseFieldProps } from '../live-field/RawBaseField.tsx';
import { Menu } from '../Menu.tsx';
import { NonEditableValueField } from '../NonEditableValueField.tsx';
import { SearchSelect } from '../SearchSelect.tsx';
import { SelectBox } from '../SelectBox.tsx';
import { SortableList } from '../SortableList.tsx';
import { CheckBoxWithLabel, StyledCheckBox } from '../StyledCheckBox.tsx';
import { StyledInputSmall } from '../StyledInputSmall.tsx';
import { StyledSelectSmall } from '../StyledSelectSmall.tsx';
import { StyledTextAreaSmall } from '../StyledTextAreaSmall.tsx';
import { ColorPickerFormField } from '../stateful-form/ColorPickerFormField.tsx';
import { DateTimeFormField } from '../stateful-form/DateTimeFormField.tsx';
import { InputFormField } from '../stateful-form/InputFormField.tsx';
import { InputFormFieldSmall } from '../stateful-form/InputFormFieldSmall.tsx';
import { ModalForm } from '../stateful-form/ModalForm.tsx';
import { StatefulForm } from '../stateful-form/StatefulForm.tsx';
import { StyledInput } from '../stateful-form/StyledInput.tsx';
import { StyledSelect } from '../stateful-form/StyledSelect.tsx';
import { Tabs } from '../Tabs.tsx';

/**
 * A className replaces the default layout and is not added to it: a section that passes only a
 * width, such as the one with the form fields, loses the wrapping row and its gaps.
 */
const Section = ({ title, children, className }: { title: string; children: ReactNode; className?: string }) => (
  <section className="border border-line-soft p-4">
    <h3 className="mb-3 text-md font-semibold text-strong">{title}</h3>
    <div className={className ?? 'flex flex-wrap items-center gap-2'}>{children}</div>
  </section>
);

/**
 * Everything but the name is spread into Button as props, so a key added here reaches each of the
 * five variants of its row.
 */
const buttonKinds = [
  { name: 'Plain' },
  { name: 'Primary', primary: true },
  { name: 'Destructive', destructive: true },
  { name: 'Ghost', ghost: true },
  { name: 'Ghost destructive', ghost: true, destructive: true },
];

/**
 * A kind is one row of five buttons. The div around them has "contents" and so no box of its own,
 * which makes the buttons cells of the grid. A sixth variant needs a sixth column, or the rows run
 * into each other.
 */
const Buttons = () => (
  <Section title="Buttons" className="grid w-fit grid-cols-5 items-center justify-items-start gap-2">
    {buttonKinds.map(({ name, ...look }) => (
      <div key={name} className="contents">
        <Button {...look} toolTip={`${name} button`}>
          {name}
        </Button>
        <Button {...look} icon={Plus}>
          With icon
        </Button>
        <Button {...look} condensed>
          Condensed
        </Button>
        <Button {...look} isLoading>
          Loading
        </Button>
        <Button {...look} disabled toolTip="Says why it can't be pressed">
          Disabled
        </Button>
      </div>
    ))}
  </Section>
);

function Blocks() {
  // Used by the fold button alone: it shows its two looks, and nothing in the section folds with
  // it.
  const [opened, setOpened] = useState(true);
  return (
    <Section title="Building blocks">
      <BackButton onClickAction={() => {}} isDirty />
      <IconButton icon={Pencil} label="edit item" />
      <IconButton icon={Copy} label="copy item" disabled />
      <IconButton icon={Trash2} label="delete item" small />
      <Icon icon={Info} content={'Two lines\nof plain <b>text</b>'} className="text-muted" />
      <Menu
        trigger={<Button icon={MenuGlyph}>Menu</Button>}
        entries={[
          { title: 'Edit', icon: Pencil },
          { title: 'Chosen', active: true },
          { title: 'Not now', disabled: true },
          { title: 'Further', first: true, entries: [{ title: 'One' }, { title: 'Two' }] },
        ]}
      />
      <FoldButton isOpen={opened} setOpen={setOpened}>
        Fold
      </FoldButton>
      <HeaderCard>A header card</HeaderCard>
      <LoadingIndicator />
      <LoadingIndicator inline />
      <LoadingIndicator inline size="tiny" hideText />
      <div className="w-48">
        <SkeletonLoader />
      </div>
      <Tabs label="Tabs" tabs={[{ value: 'Laps' }, { value: 'Setup' }, { value: 'Notes', disabled: true }]} />
      <Tabs label="Condensed tabs" size="condensed" tabs={[{ value: 'First' }, { value: 'Second' }]} />
    </Section>
  );
}

/**
 * How the pretended server treats a new value. The last two are tested for by name, and what is
 * left is accepted.
 */
type Answer = 'accepts' | 'refuses' | 'never answers';

/** A value on a server of its own, which answers after a second. */
function ServerValue({ answer = 'accepts', ...props }: Partial<RawBaseFieldProps> & { answer?: Answer }) {
  // The prop is only the starting value. From then on the state plays the server, and a later
  // change of the prop has no effect.
  const [value, setValue] = useState(props.currentServerValue);
  // The order of the props counts. The source id stands before the spread and can be replaced by
  // an entry; the value and the update function stand after it, so an entry can't get past the
  // pretended server.
  return (
    <BaseFieldErrorBoundary
      valueSourceId="demonstration"
      {...props}
      currentServerValue={value}
      updateValueOnServer={(next, { onSuccess, onError }) => {
        // Neither callback is called, so the field is left waiting for as long as it is mounted.
        if (answer === 'never answers') return;
        // Each update has a timer of its own with the same delay, so two quick ones are answered
        // in the order in which they were sent, and the later value stays.
        setTimeout(() => {
          // Returning here leaves the state untouched: the server's value is still the old one
          // after the error.
          if (answer === 'refuses') return onError(new Error('The server refuses every value of this field'));
          // The new value is stored before success is reported, so that the field does not hear of
          // a success while the old value is still the latest one set.
          setValue(next);
          onSuccess();
        }, 1000);
      }}
    />
  );
}

/**
 * As const keeps type and unit as literals; without it they would widen to string. Server values,
 * the computed value and the length field of the form share this object.
 */
const millimetres = { type: 'LENGTH', unit: 'MILLIMETRES' } as const;
const bar = { type: 'PRESSURE', unit: 'BAR' } as const;
/**
 * One fragment for several selects: React elements are not changed by rendering, so it can stand
 * in many places. A select that starts with "soft" or "medium" relies on these values.
 */
const options = (
  <>
    <option value="">None</option>
    <option value="soft">Soft</option>
    <option value="medium">Medium</option>
  </>
);

/**
 * The name is both the label and the React key, so it must not occur twice. "Empty" leaves out the
 * value and so starts as undefined, with just a placeholder. "Fallback" has the same number as
 * value and as fallback. "Broken" passes a type that the props don't allow, which takes the cast
 * to never.
 */
const serverValues: { name: string; props: Partial<RawBaseFieldProps> & { answer?: Answer } }[] = [
  { name: 'Text', props: { currentServerValue: 'FP1 run 3' } },
  { name: 'Number in mm', props: { type: 'number', typedUnit: millimetres, currentServerValue: 0.0325 } },
  { name: 'Tyre pressure', props: { typedUnit: bar, tyrePressureShorthand: true, currentServerValue: 185_000 } },
  { name: 'Percent', props: { type: 'percent', suffix: '%', currentServerValue: 0.525 } },
  { name: 'Lap time', props: { type: 'time', currentServerValue: 83.456 } },
  { name: 'Date and time', props: { type: 'datetime-local', currentServerValue: '2024-05-01T10:30:00.000Z' } },
  { name: 'Select', props: { type: 'select', currentServerValue: 'medium', children: options } },
  { name: 'Check box', props: { type: 'checkbox', currentServerValue: true } },
  { name: 'Empty', props: { type: 'number', typedUnit: millimetres, placeholder: 0.03 } },
  { name: 'Fallback', props: { type: 'number', currentServerValue: 4, fallbackValue: 4 } },
  { name: 'Changed', props: { currentServerValue: '12', hasChanged: true, suffix: 'clicks' } },
  { name: 'Coloured', props: { currentServerValue: 'Wet', backgroundColour: '#1976d2' } },
  { name: 'Locked', props: { currentServerValue: '12', locked: true, suffix: 'clicks' } },
  { name: 'Disabled', props: { currentServerValue: '12', disabled: true } },
  { name: 'Read-only', props: { currentServerValue: '12', readOnly: true } },
  { name: 'Never answers', props: { currentServerValue: 'edit me', answer: 'never answers' } },
  { name: 'Refuses', props: { currentServerValue: 'edit me', answer: 'refuses' } },
  { name: 'Broken', props: { currentServerValue: 1, type: 'unknown' as never } },
];

/**
 * The text area is written out after the list, since its label needs a className to span two
 * columns and two rows, and the entries have none. The computed value has no server behind it.
 */
const ServerValues = () => (
  <Section title="Values that save themselves" className="grid grid-cols-[repeat(auto-fill,minmax(9rem,1fr))] gap-2">
    {serverValues.map(({ name, props }) => (
      <Labelled key={name} label={name}>
        <ServerValue {...props} />
      </Labelled>
    ))}
    <Labelled label="Text area, merges" className="col-span-2 row-span-2">
      <ServerValue type="textarea" rows={3} allowMultiUserEdit currentServerValue={'Understeer in T4\nFront wing +1'} />
    </Labelled>
    <Labelled label="Computed">
      <NonEditableValueField value={0.0015} typedUnit={millimetres} />
    </Labelled>
  </Section>
);

/**
 * As const gives each entry its literal type, which a plain array of strings would lose on the way
 * to the state prop.
 */
const states = ['idle', 'editing', 'inprogress', 'error'] as const;

/**
 * Four states fill the four columns; the eight single controls after them make two more rows.
 * Starting values are given as defaults, so the controls can be edited without handlers here. The
 * check box starts unticked for "idle" and ticked for the other three.
 */
const CompactControls = () => (
  <Section title="Compact controls, by state" className="grid grid-cols-4 gap-2">
    {states.map((state) => (
      <div key={state} className="flex min-w-0 flex-col gap-2">
        <StyledInputSmall label={state} state={state} defaultValue="23.5" suffix="°C" />
        <StyledSelectSmall aria-label={`${state} select`} state={state} defaultValue="soft">
          {options}
        </StyledSelectSmall>
        <StyledTextAreaSmall aria-label={`${state} text area`} state={state} defaultValue="Two lines of a comment" />
        <StyledCheckBox label="Check box" state={state} defaultChecked={state !== 'idle'} />
      </div>
    ))}
    <StyledInputSmall aria-label="changed" hasChanged defaultValue="changed" prefix="Δ" suffix="mm" />
    <StyledSelectSmall aria-label="changed select" hasChanged defaultValue="soft">
      {options}
    </StyledSelectSmall>
    <StyledTextAreaSmall aria-label="changed text area" hasChanged defaultValue="changed" />
    <CheckBoxWithLabel label="changed" hasChanged defaultChecked />
    <StyledInputSmall aria-label="locked" locked defaultValue="locked" />
    <StyledSelectSmall aria-label="locked select" locked defaultValue="soft">
      {options}
    </StyledSelectSmall>
    <StyledInputSmall aria-label="disabled" disabled defaultValue="disabled" />
    <StyledCheckBox label="disabled" disabled defaultChecked />
  </Section>
);

/**
 * The inputs get default values and keep what is typed, while the selects get a fixed value and an
 * empty handler. The value comes once as a list and once as a plain string.
 */
const FormControls = () => (
  <Section title="Form controls" className="grid grid-cols-4 gap-x-2 gap-y-3">
    <StyledInput label="Name" name="demo-name" required defaultValue="Car 12" />
    <StyledInput label="Mass" name="demo-mass" suffix="kg" defaultValue="1245" />
    <StyledInput label="Refused" name="demo-refused" defaultValue="x" errorMessage="Only numbers" />
    <StyledInput label="Disabled" name="demo-disabled" disabled defaultValue="Car 12" />
    <StyledSelect label="Compound" name="demo-compound" required value={['medium']} onChange={() => {}}>
      {options}
    </StyledSelect>
    <StyledSelect label="Disabled" name="demo-compound-off" disabled value="soft" onChange={() => {}}>
      {options}
    </StyledSelect>
  </Section>
);

/**
 * The keys must match the names in FormFields, which is how a field finds its value; a renamed key
 * needs the same change there. The kind must be one of the shared options. The start is in UTC:
 * 10:30 there is 06:30 in New York on that day, in summer time.
 */
const initialValues = {
  title: 'Spring 120 N/mm',
  kind: 'soft',
  comment: 'As in the last race',
  json: '{"a": 1}',
  isActive: true,
  colour: '#1976d2',
  length: 0.125,
  start: '2024-05-01T10:30:00.000Z',
};

/**
 * The fields carry names but neither values nor change handlers, so they need a form around them
 * that supplies both. A validate function returns a message, or undefined where the text is fine:
 * an empty title gives "Required".
 */
const FormFields = () => (
  <>
    <InputFormField name="title" label="Title" required validate={(text) => (text ? undefined : 'Required')} />
    <InputFormField name="kind" as="select" label="Kind">
      {options}
    </InputFormField>
    <InputFormField name="comment" as="textarea" label="Comment" autoScaleHeight toolTip="Shown in the overview" />
    <InputFormField name="json" as="textarea" label="JSON" isJSON rows={2} />
    <InputFormFieldSmall name="length" label="Length" type="number" typedUnit={millimetres} suffix="mm" />
    <ColorPickerFormField name="colour" label="Colour" />
    <InputFormField name="isActive" as="checkbox" label="Active" />
    <DateTimeFormField name="start" label="Start" timeZone="America/New_York" />
  </>
);

/**
 * The picker's state holds the _id, not the whole entry: "a" stands for Monza. Which key holds the
 * visible text is told by nameVariable.
 */
const events = [
  { _id: 'a', name: 'Monza', icon: MapIcon, isLive: true },
  { _id: 'b', name: 'Spa-Francorchamps', icon: MapIcon },
];
/**
 * Label and value are the same text, so "Tyres" becomes an entry with "Tyres" for both.
 */
const teams = ['Engineering', 'Mechanics', 'Tyres', 'Management'].map((label) => ({ label, value: label }));

function Pickers() {
  const [event, setEvent] = useState('a');
  // Here the state holds the whole entry, or null for no choice. Two pickers show it and a third,
  // "Refused", only sets it: its own value is fixed at null, so a choice made there appears in the
  // other two.
  const [team, setTeam] = useState<(typeof teams)[0] | null>(teams[0]);
  // Starts with Engineering and Mechanics. The slice is a new list, so teams itself is left alone.
  const [chosen, setChosen] = useState(teams.slice(0, 2));
  const [colour, setColour] = useState<string | null>('#43a047');
  // Each name also serves as the id of its item, so the list must not hold the same name twice.
  const [order, setOrder] = useState(['Out lap', 'Push', 'Cool down']);
  // The pickers hand over an object, but the state keeps the text of its hex key. No colour stays
  // null instead of becoming undefined.
  const setHex = (color: { hex: string } | null) => setColour(color?.hex ?? null);
  // The three event boxes with an empty value show loading, an error and a missing list of
  // options, in that order.
  return (
    <Section title="Pickers" className="flex flex-wrap items-start gap-4">
      <SelectBox label="Event" options={events} value={event} onChange={setEvent} nameVariable="name" />
      <SelectBox isLoading value="" onChange={() => {}} nameVariable="name" />
      <SelectBox isError value="" onChange={() => {}} nameVariable="name" />
      <SelectBox value="" onChange={() => {}} nameVariable="name" />
      <SearchSelect aria-label="Team" options={teams} value={team} onChange={setTeam} width={160} />
      <SearchSelect
        aria-label="Changed"
        condensed
        hasChanged
        options={teams}
        value={team}
        onChange={setTeam}
        width={140}
      />
      <SearchSelect aria-label="Refused" state="error" options={teams} value={null} onChange={setTeam} width={140} />
      <SearchSelect aria-label="Teams" isMulti options={teams} value={chosen} onChange={setChosen} width={280} />
      <ColorPicker label="Colour" currentColor={colour} canBeNullOrUndefined updateFunction={setHex} />
      <ColorPicker mini hideReset currentColor={colour} updateFunction={setHex} />
      <SortableList
        className="w-48 gap-1"
        itemClassName="border border-line-soft"
        items={order}
        getId={(name) => name}
        getName={(name) => name}
        onReorder={setOrder}
        renderItem={(name) => name}
      />
    </Section>
  );
}

/**
 * Each name is the text of a button and the value that a dialog below compares with. A name added
 * here without such a dialog gives a button that opens nothing.
 */
const dialogs = ['Modal', 'Confirm delete', 'Confirm', 'Basic', 'Form'] as const;

function Dialogs() {
  // One state for the five dialogs: opening one closes the one before, and undefined means that
  // none is open.
  const [open, setOpen] = useState<(typeof dialogs)[number]>();
  // Also passed as setOpen, where it ignores its argument: whatever a dialog calls it with, the
  // dialog closes.
  const close = () => setOpen(undefined);
  // The delete dialog and the form return a promise that closes them after one second, so their
  // waiting state can be seen. The other confirmation closes at once. The values submitted from
  // the form are dropped.
  return (
    <Section title="Dialogs">
      {dialogs.map((name) => (
        <Button key={name} onClick={() => setOpen(name)}>
          {name}
        </Button>
      ))}
      <Modal open={open === 'Modal'} onClose={close} label="A dialog" showCloseButton testid="demo">
        A dialog without title and buttons.
      </Modal>
      <ModalConfirm
        title="Delete this run sheet?"
        open={open === 'Confirm delete'}
        setOpen={close}
        onConfirm={() => new Promise((resolve) => setTimeout(resolve, 1000)).then(close)}
        confirmButtonLabel="Delete"
      >
        Its laps and tyre readings go with it.
      </ModalConfirm>
      <ModalConfirm title="Send run sheet" primaryButton open={open === 'Confirm'} setOpen={close} onConfirm={close}>
        Everybody in the garage sees it at once.
      </ModalConfirm>
      <BasicModal title="Columns" customButtons modalWidth="w-120" open={open === 'Basic'} setOpen={close}>
        Edited in place.
      </BasicModal>
      <ModalForm
        title="Edit spring"
        open={open === 'Form'}
        setOpen={close}
        initialValues={initialValues}
        onSubmit={() => new Promise((resolve) => setTimeout(resolve, 1000)).then(close)}
      >
        <FormFields />
      </ModalForm>
    </Section>
  );
}

/** Every control of `StatefulForm` in all its states. */
export const StatefulFormDemonstration = () => (
  <div className="flex flex-col gap-2">
    <Buttons />
    <Blocks />
    <ServerValues />
    <CompactControls />
    <FormControls />
    <Section title="Fields of a form" className="max-w-144">
      <StatefulForm initialValues={initialValues} onSubmit={async () => {}} className="flex flex-col gap-2">
        <FormFields />
        <Button type="submit" primary icon={Timer} className="self-start">
          Save
        </Button>
      </StatefulForm>
    </Section>
    <Pickers />
    <Dialogs />
    <p className="text-xs text-muted">
      <Bell size={12} className="mr-1 inline" aria-hidden />
      Values that save themselves answer after one second.
    </p>
  </div>
);
