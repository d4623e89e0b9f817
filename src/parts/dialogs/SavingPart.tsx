import { useFormState } from 'react-hook-form';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import type { PartControl } from '../fields/part-control.ts';

/** At the end of a part's dialog, while it is being stored. */
export const SavingPart = ({ control }: { control: PartControl }) =>
  useFormState({ control }).isSubmitting && <LoadingIndicator inline text="Saving" />;
