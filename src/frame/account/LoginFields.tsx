import { FormRow } from '../../ui/FormRow.tsx';
import { Input } from '../../ui/Input.tsx';

/** "username" and "password" of a form. The focus is where something is missing. */
export const LoginFields = ({ username }: { username: string }) => (
  <>
    <FormRow label="Username" required>
      <Input
        name="username"
        required
        autoComplete="username"
        spellCheck={false}
        defaultValue={username}
        autoFocus={!username}
      />
    </FormRow>
    <FormRow label="Password" required>
      <Input name="password" type="password" required autoComplete="current-password" autoFocus={!!username} />
    </FormRow>
  </>
);
