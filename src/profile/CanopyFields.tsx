/*
 * Shows or hides four credential fields with one button. Their dotted names all lie under
 * `canopyCredentials`, so they belong inside a form that holds such an object.
 */
import { useState } from 'react';
import { deployment } from '../frame/deployment.ts';
import { IconButton } from '../ui/Button.tsx';
import { Eye, EyeOff } from '../ui/icons.ts';
import { InputFormField } from '../ui/stateful-form/InputFormField.tsx';

/** The person's account at the outside simulation service. */
export function CanopyFields() {
  // Starts out hidden each time the component is mounted. Hiding takes the fields off the page
  // altogether, whereas the password and the client secret have a password field even while they
  // are shown.
  const [isShown, setIsShown] = useState(false);
  return (
    <>
      <IconButton
        icon={isShown ? EyeOff : Eye}
        label={isShown ? 'Hide credentials' : 'Show credentials'}
        aria-expanded={isShown}
        onClick={() => setIsShown(!isShown)}
      />
      {isShown && (
        <>
          <InputFormField name="canopyCredentials.username" label="Username" />
          <InputFormField name="canopyCredentials.clientID" label="Company (Client ID)" />
          <InputFormField as="password" name="canopyCredentials.password" label="Password" />
          <InputFormField
            as="password"
            name="canopyCredentials.clientSecret"
            label="Client secret (special string)"
            toolTip={`Provided by canopy. See ${deployment.canopyHelpAddress}`}
          />
        </>
      )}
    </>
  );
}
