import { type ReactNode, useState } from 'react';
import { ModalFormRHC } from '../../ui/form/ModalFormRHC.tsx';
import { PlainInput } from '../../ui/form/PlainInput.tsx';

interface NameDialogProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  title: string;
  label: string;
  initial?: string;
  /** What is wrong with a name; nothing for a good one. */
  validate?: (name: string) => string | undefined;
  confirmButtonLabel: string;
  /** The dialog closes when this is done, and stays when it fails. */
  onSubmit: (name: string) => unknown;
  /** Above the field. */
  children?: ReactNode;
  /** Below it. */
  hint?: (name: string) => ReactNode;
}

/** Asks for a name before something is stored under it. */
export function NameDialog(props: NameDialogProps) {
  const { initial = '', validate, hint, open, setOpen, onSubmit } = props;
  const [name, setName] = useState(initial);
  const [isSending, setSending] = useState(false);
  const fault = validate?.(name);
  // Nobody has done anything wrong yet.
  const shownFault = name === initial ? undefined : fault;
  const submit = async () => {
    setSending(true);
    try {
      await onSubmit(name);
      setOpen(false);
    } catch {
      // Whoever sends it has said why.
    }
    setSending(false);
  };
  return (
    <ModalFormRHC
      title={props.title}
      open={open}
      onClose={() => setOpen(false)}
      onSubmit={(event) => {
        event.preventDefault();
        if (!fault) void submit();
      }}
      formDefaultProps={{ loading: isSending }}
      isDirty={name !== initial}
      confirmButtonLabel={props.confirmButtonLabel}
      confirmButtonDisabled={!!fault}
      className="w-120"
    >
      {props.children}
      <PlainInput
        label={props.label}
        value={name}
        onChange={setName}
        isRequired={!!validate}
        status={shownFault ? 'error' : 'normal'}
        error={shownFault}
        autoFocus
      />
      {hint && <p className="text-muted">{hint(name)}</p>}
    </ModalFormRHC>
  );
}
