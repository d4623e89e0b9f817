import { type ReactNode, useId, useLayoutEffect, useRef } from 'react';
import { cn } from './cn.ts';

type LabelledProps = { label: ReactNode; action?: ReactNode; className?: string; children: ReactNode };

/**
 * A small muted label over a value. It names the first control inside; a label around the control would take its unit
 * into the name.
 */
export function Labelled({ label, action, className, children }: LabelledProps) {
  const id = useId();
  const text = useRef<HTMLLabelElement>(null);
  const content = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const control = content.current?.querySelector(':is(input, select, textarea, button)');
    if (!text.current || !control) return;
    control.id ||= id;
    text.current.htmlFor = control.id;
  });
  return (
    <div className={cn('min-w-0', className)}>
      <div className="flex h-4 items-center justify-between gap-1 text-2xs whitespace-nowrap text-muted">
        {/* biome-ignore lint/a11y/noLabelWithoutControl: it is told above which control it names */}
        <label ref={text}>{label}</label>
        {action}
      </div>
      <div ref={content}>{children}</div>
    </div>
  );
}
