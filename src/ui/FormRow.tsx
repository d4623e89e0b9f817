import type { ReactNode } from 'react';
import { cn } from './cn.ts';
import { FieldLabel, FieldMessage } from './fieldLook.tsx';

type FormRowProps = { label: string; required?: boolean; message?: string; className?: string; children: ReactNode };

/** A label over any control, which takes it as its name, and a message under it. */
export const FormRow = ({ label, required, message, className, children }: FormRowProps) => (
  <div className={cn('min-w-0', className)}>
    {/* biome-ignore lint/a11y/noLabelWithoutControl: the control is among the children */}
    <label>
      <FieldLabel required={required}>{label}</FieldLabel>
      {children}
    </label>
    {message && <FieldMessage>{message}</FieldMessage>}
  </div>
);
