/*
 * Shows in one line whether the parts an assembly requires are there, and on a click a popup with
 * each of them by location. Counting and matching are done beforehand in the summary; here it is
 * just drawn. With 2 of 4 missing the button warns with "2 of 4 missing", with none missing it
 * says "All 4 present".
 */
import { useRef, useState } from 'react';
import { cn } from '../../ui/cn.ts';
import { DropDownIcon } from '../../ui/DropDownIcon.tsx';
import { FloatingPopup } from '../../ui/FloatingPopup.tsx';
import { CircleCheck, CircleX, TriangleAlert } from '../../ui/icons.ts';
import type { RequiredParts } from './required-parts.ts';

/** Whether all parts are there; a click tells which. */
export function RequiredPartsSummary({ summary }: { summary: RequiredParts }) {
  // Groups hold the found parts as well as the missing ones. A template may ask for the same part
  // twice at one location, so labels needn't be unique and the rows use their index as key.
  const { total, missingCount, groups } = summary;
  const [isOpen, setOpen] = useState(false);
  // The popup is placed at this button and is at least as wide, hence the ref to the element.
  const button = useRef<HTMLButtonElement>(null);
  // Zero is falsy, so a count of 0 gives the check mark. Icon, colour and text all follow this one
  // number and can't contradict each other.
  const Glyph = missingCount ? TriangleAlert : CircleCheck;
  return (
    <>
      <button
        ref={button}
        type="button"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
        className="flex min-h-7 w-full items-center gap-2 rounded-sm border border-line bg-page px-2 text-left hover:bg-hover"
      >
        <Glyph size={14} aria-hidden className={missingCount ? 'text-warning' : 'text-success'} />
        <span className="flex-1">{missingCount ? `${missingCount} of ${total} missing` : `All ${total} present`}</span>
        <DropDownIcon opened={isOpen} />
      </button>
      <FloatingPopup
        open={isOpen}
        floatingPositionRef={button}
        minWidthSameAsReference
        onClickOutside={() => setOpen(false)}
        label="Required Parts"
        className="max-h-80 min-w-64 overflow-y-auto px-3 py-2"
      >
        {groups.map(({ location, parts }) => (
          <section key={location} className="mb-2">
            <h3 className="text-2xs font-medium text-muted uppercase">{location}</h3>
            {parts.map(({ label, found, reference }, index) => (
              <p key={index} className={cn('flex items-center gap-1.5 py-0.5', !found && 'text-muted')}>
                {found ? (
                  <CircleCheck size={14} className="shrink-0 text-success" aria-label="Present" />
                ) : (
                  <CircleX size={14} className="shrink-0 text-error" aria-label="Missing" />
                )}
                {found && reference ? `${label}: ${reference}` : label}
              </p>
            ))}
          </section>
        ))}
      </FloatingPopup>
    </>
  );
}
