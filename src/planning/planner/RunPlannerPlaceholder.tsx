/*
 * Draws a pulsing outline of the plan page while its data loads, with headings and empty tables in
 * place of the figures and the run list. It takes no props, because the provider shows it before
 * there is any plan to hand down. Both buttons are disabled, as they would have nothing to act on.
 */
import { Button } from '../../ui/Button.tsx';
import { Plus } from '../../ui/icons.ts';

/**
 * Rows have no content and never change order, so the index serves as key.
 */
const Table = ({ rows }: { rows: number }) => (
  <div className="min-w-40 flex-1 animate-pulse rounded-sm border border-line">
    <div className="h-6 border-b border-line bg-surface px-2 text-xs leading-6 text-muted">Loading...</div>
    {Array.from({ length: rows }, (_, row) => (
      <div key={row} className="h-7 border-b border-line-soft last:border-0" />
    ))}
  </div>
);

/** The shape of a plan until it is here. */
export const RunPlannerPlaceholder = () => (
  <div className="flex flex-col gap-2 p-2">
    <h2 className="text-md font-semibold text-strong">Edit Run Plan</h2>
    <div className="flex flex-wrap gap-4">
      <section className="flex flex-2 flex-col gap-1">
        <h3 className="text-xs text-muted">Summary</h3>
        <Table rows={2} />
        <Table rows={2} />
      </section>
      <section className="flex flex-1 flex-col gap-1">
        <h3 className="text-xs text-muted">Consumption and Laptimes</h3>
        <Table rows={2} />
      </section>
    </div>
    <div className="flex gap-1">
      <Button condensed disabled icon={Plus}>
        Add Run
      </Button>
      <Button condensed disabled>
        Collapse
      </Button>
    </div>
    <Table rows={4} />
  </div>
);
