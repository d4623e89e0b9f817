import { WarningMessage } from '../../ui/WarningMessage.tsx';

/** For a setup of a car model that nobody has described. */
export const UnknownCarModel = ({ setupSheetStyle }: { setupSheetStyle?: string | null }) => (
  <WarningMessage classNames="my-4">
    <p>
      Unable to retrieve the setup sheet for car type: <strong>{setupSheetStyle ?? 'undefined'}</strong>
      <br />
      Either the car type does not exist or the user interface for the setup sheet is unavailable.
    </p>
  </WarningMessage>
);
