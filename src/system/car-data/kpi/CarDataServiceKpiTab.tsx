import { KpiParametersTable } from './KpiParametersTable.tsx';
import { PreconditionsTable } from './PreconditionsTable.tsx';

/** What the agent works out of each run, stint and lap, and which runs count. */
export const CarDataServiceKpiTab = () => (
  <div className="flex max-w-288 flex-col gap-4 pt-3">
    <KpiParametersTable />
    <PreconditionsTable />
  </div>
);
