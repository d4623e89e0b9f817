import { NewSetupFormFields } from '../../setup/actions/NewSetupFormFields.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { Tabs } from '../../ui/Tabs.tsx';
import { EventSetupSelect } from './EventSetupSelect.tsx';
import { UserSetupSelect } from './UserSetupSelect.tsx';

const NEW = 'New Setup';

const searches = [
  { value: 'Event Setups', content: <EventSetupSelect /> },
  { value: 'User Setups', content: <UserSetupSelect /> },
  { value: 'Setup ID', content: <InputFormField name="setupID" placeholder="Paste car setup ID here" /> },
];
const newSetup = (
  <div className="flex flex-col gap-2">
    <NewSetupFormFields />
  </div>
);
const all = [...searches, { value: NEW, content: newSetup }];

interface CarSetupSearchProps {
  /** Only setups that exist. */
  disableCreateCarSetup?: boolean;
  /** Told whether the person describes a new setup (`title`, `chassisSpecID`) or looks for one (`setupID`). */
  setIsNew?: (isNew: boolean) => void;
}

/** Finds a setup, and writes it into `setupID` of the form around it. */
export function CarSetupSearch({ disableCreateCarSetup = false, setIsNew }: CarSetupSearchProps) {
  const { onChange } = useStatefulField('setupID');
  return (
    <Tabs
      label="Where to find a setup"
      className="[&_[role=tabpanel]]:pt-3 [&_[role=tablist]]:justify-center"
      tabs={disableCreateCarSetup ? searches : all}
      onValueChange={(tab) => {
        // What was chosen in another one is out of sight.
        onChange('');
        setIsNew?.(tab === NEW);
      }}
    />
  );
}
