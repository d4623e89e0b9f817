import { PlainInput } from '../../ui/form/PlainInput.tsx';

interface NotesTitleInputProps {
  value: string | null;
  onChange: (title: string) => void;
}

/** What stands over the notes of a page. */
export const NotesTitleInput = ({ value, onChange }: NotesTitleInputProps) => (
  <PlainInput label="Notes Title" className="w-36" value={value ?? 'Notes'} onChange={onChange} />
);
