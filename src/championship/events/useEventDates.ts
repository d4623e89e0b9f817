import { useEffect, useRef, useState } from 'react';
import type { UseFormReturn } from 'react-hook-form';
import { type EventOffsets, moveUntouched, shiftSchedule } from './date-shifting.ts';
import type { FullEvent, FullEventValues } from './full-event.ts';

type EventForm = UseFormReturn<FullEventValues, unknown, FullEvent>;

/**
 * Keeps the dates of an event that is being set up together: when the user moves its start, an imported schedule moves
 * along while `isOn`, and one that nobody has touched always does.
 */
export function useEventDates(form: EventForm) {
  const [offsets, setOffsets] = useState<EventOffsets>();
  const [isOn, setOn] = useState(false);
  const { subscribe, setValue, getValues } = form;
  const lastStart = useRef(getValues('tEventStart'));

  useEffect(() => {
    const move = (moved?: Pick<FullEventValues, 'tEventEnd' | 'sessions'>) => {
      if (!moved) return;
      setValue('tEventEnd', moved.tEventEnd, { shouldValidate: form.formState.isSubmitted });
      for (const [index, { tSessionStart, tSessionEnd }] of moved.sessions.entries()) {
        setValue(`sessions.${index}.tSessionStart`, tSessionStart);
        setValue(`sessions.${index}.tSessionEnd`, tSessionEnd);
      }
    };
    const follow = (name: string) => {
      const { tEventStart: start, tEventEnd, sessions } = getValues();
      const index = Number(/^sessions\.(\d+)\.tSessionStart$/.exec(name)?.[1]);
      if (sessions[index]?.tSessionStart) setValue(`sessions.${index}.tSessionEnd`, sessions[index].tSessionStart);
      if (name !== 'tEventStart' || !start) return;
      if (!offsets) move(moveUntouched({ tEventEnd, sessions }, lastStart.current, start));
      else if (isOn) move(shiftSchedule(sessions, start, offsets));
      lastStart.current = start;
    };
    return subscribe({
      formState: { values: true },
      callback: ({ name, type }) => {
        // Only what the user does has a type. All who watch the form must hear of it before of what follows from it.
        if (type === 'change' && name) queueMicrotask(() => follow(name));
      },
    });
  }, [subscribe, setValue, getValues, form, offsets, isOn]);

  return {
    isOn,
    setOn,
    hasSchedule: !!offsets,
    /** Takes over the schedule of an imported event. */
    follow: (schedule: EventOffsets) => {
      setOffsets(schedule);
      setOn(true);
    },
  };
}
