/*
 * Lays out the fields of the BoP form from top to bottom: name, session limits, report file, then
 * the tabs of the cars. It takes its form from context, so it must stand inside a `FormProvider`;
 * `uploads` is passed down because the dialog needs it too on submit.
 */
import { useFormContext } from 'react-hook-form';
import { TextField } from '../../ui/form/TextField.tsx';
import type { useFileDropUpload } from '../../ui/upload/useFileDropUpload.ts';
import type { BopValues } from '../record/bop-values.ts';
import { BopReportFile } from './BopReportFile.tsx';
import { CarBopTabs } from './CarBopTabs.tsx';
import type { IsHighlightEditable } from './HighlightColourField.tsx';
import { SessionBopFields } from './SessionBopFields.tsx';

type BopFormBodyProps = {
  uploads: ReturnType<typeof useFileDropUpload>;
  isHighlightEditable: IsHighlightEditable;
};

export function BopFormBody({ isHighlightEditable, uploads }: BopFormBodyProps) {
  const { control } = useFormContext<BopValues>();
  return (
    <>
      <TextField control={control} name="name" label="BoP Name" />
      <SessionBopFields />
      <BopReportFile uploads={uploads} />
      <CarBopTabs isHighlightEditable={isHighlightEditable} />
    </>
  );
}
