/*
 * Puts one form around the header and all tabs of the editor, for new and stored versions alike.
 * The caller gives the title, the starting values, the submit and the way out, while the id and
 * the read-only state come from the context. FormUnits has to stand inside the form, because it
 * watches the form's measurements to provide the units to everything below it.
 */
import { type ComponentProps, type ReactNode, useMemo } from 'react';
import { type FieldValues, useWatch } from 'react-hook-form';
import { useNavigate } from 'react-router';
import { chassisSpecsPaths } from '../../frame/base/paths.ts';
import { Button } from '../../ui/Button.tsx';
import { ArrowLeft } from '../../ui/icons.ts';
import { PageTitleHeader } from '../../ui/PageTitleHeader.tsx';
import { FullPageForm } from '../../ui/stateful-form/FullPageForm.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { closedText } from '../version/closedText.ts';
import { type Measurements, MeasurementsContext } from '../version/units.ts';
import { ChassisSpecHeader } from './ChassisSpecHeader.tsx';
import { findNamelessRows, NamelessRows } from './nameless-rows.tsx';
import { EditorTabs } from './SpecTabs.tsx';

/**
 * These props go on to FullPageForm unchanged, so their types are taken from that component.
 */
type SpecFormFrameProps = Pick<
  ComponentProps<typeof FullPageForm<FieldValues>>,
  'initialValues' | 'mergeRules' | 'onSubmit' | 'isNew'
> & {
  title: string;
  /** Where it leads when it is left. */
  closesTo: string;
};

/** One form over all tabs of the editor. */
export function SpecFormFrame({ title, closesTo, ...form }: SpecFormFrameProps) {
  const { id, isReadOnly } = useChassisSpecContext();
  const navigate = useNavigate();
  // Serves both Go Back and the form's onClose, so the two lead to the same place. void drops the
  // promise that navigate may return.
  const close = () => void navigate(closesTo);
  return (
    <>
      <div className="mb-2 flex flex-wrap items-center gap-x-3 gap-y-1">
        <Button icon={ArrowLeft} onClick={close}>
          Go Back
        </Button>
        <PageTitleHeader title={title} />
        {isReadOnly && (
          <WarningMessage isFixed level="neutral" condensed="px-2 py-1" text={closedText} classNames="mx-0" />
        )}
      </div>
      <FullPageForm<FieldValues>
        {...form}
        // Their own fields check them only while their tab is open.
        validate={(values) => findNamelessRows(values, form.initialValues)}
        className="max-w-none"
        validateOnBlur={false}
        isReadOnly={isReadOnly}
        stickyFooter
        denyNavigationWhenUnsavedChanges
        staysWithin={chassisSpecsPaths.getIdPath({ id })}
        onClose={close}
      >
        <FormUnits>
          <ChassisSpecHeader />
          <NamelessRows />
          <EditorTabs />
        </FormUnits>
      </FullPageForm>
    </>
  );
}

/** A unit that was chosen a moment ago holds on all tabs, before it is saved. */
function FormUnits({ children }: { children: ReactNode }) {
  const chosen: Measurements | null = useWatch({ name: 'measurements' });
  // Compared as text, because a watched value can be a new object with the same units in it. Equal
  // text keeps the parsed object, and so the readers of the context aren't rendered again. If
  // measurements is undefined, stringify gives undefined as well, which the 'null' below turns
  // into a null context value.
  const text = JSON.stringify(chosen);
  return (
    <MeasurementsContext value={useMemo(() => JSON.parse(text ?? 'null'), [text])}>{children}</MeasurementsContext>
  );
}
