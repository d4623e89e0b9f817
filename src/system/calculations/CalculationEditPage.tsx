/*
 * Edits one calculation template on a page of its own, built by the shared editPage factory. The
 * id picks the record, the fields and the read are shared with the dialogs, and a successful write
 * refreshes the queries in showCalculations.
 */
import { useGetCalculationQuery } from '../../api/generated/operations/GetCalculation.ts';
import { useUpdateCalculationMutation } from '../../api/generated/operations/UpdateCalculation.ts';
import { editPage } from '../../records/editPage.tsx';
import { CalculationFields } from './CalculationFields.tsx';
import { readCalculation } from './calculation-dialogs.tsx';
import { showCalculations } from './calculation-queries.ts';

export const CalculationEditPage = editPage({
  title: 'Edit Calculation',
  missing: 'Calculation not found.',
  // The select unwraps the response, so that the page gets the bare calculation, as it does from
  // readCalculation.
  useRecord: (id) => useGetCalculationQuery({ id }, { select: ({ calculation }) => calculation }),
  read: readCalculation,
  fields: <CalculationFields />,
  useMutation: useUpdateCalculationMutation,
  variables: (record, id) => ({ id, record }),
  done: 'Calculation updated',
  failed: 'Unable to update calculation',
  refresh: showCalculations,
});
