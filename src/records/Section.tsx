/*
 * Groups related fields in a bordered fieldset with its title as legend; `min-w-0` overrides the
 * browser's default that keeps a fieldset as wide as its content.
 */
import type { ReactNode } from 'react';
import { cn } from '../ui/cn.ts';

type SectionProps = { title: string; className?: string; children: ReactNode };

/** A titled box around fields that belong together. */
export const Section = ({ title, className, children }: SectionProps) => (
  <fieldset className={cn('flex min-w-0 flex-col gap-2 border border-line px-3 pt-1 pb-3', className)}>
    <legend className="px-1 font-semibold text-strong">{title}</legend>
    {children}
  </fieldset>
);
