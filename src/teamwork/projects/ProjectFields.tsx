/*
 * The form fields of a project, shared by adding and editing one.
 */
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';

export const ProjectFields = () => (
  <>
    <InputFormField name="name" label="Name" required />
    <InputFormField name="description" label="Description" />
  </>
);
