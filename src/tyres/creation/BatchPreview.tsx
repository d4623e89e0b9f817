/*
 * Shows a sample of what the current form values would create, or a warning when they create
 * nothing. It computes no names itself: the batch comes from `batchOf`, the same function that the
 * submit uses, so the sample follows the same rules as the records. Long lists are cut and end
 * with a count of the rest.
 */
import type { ReactNode } from 'react';
import { Section } from '../../records/Section.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { type Batch, isEmptyBatch, tyresOf } from './batch-form.ts';

/**
 * Most single tyres listed by name; with 8 tyres, six boxes are followed by "... 2 more tyres".
 */
const TYRES = 6;
/**
 * Counts sets, not tyres: each one shown still lists all its corners.
 */
const SETS = 4;

const Box = ({ children }: { children: ReactNode }) => (
  <div className="min-w-0 rounded-sm border border-line bg-surface px-2 py-1 wrap-anywhere">{children}</div>
);

interface BatchPreviewProps {
  batch: Batch;
  /** Why there is nothing to create. */
  reason: string;
}

/** The first names that these settings give. */
export function BatchPreview({ batch, reason }: BatchPreviewProps) {
  // `batchOf` fills at most one of these lists, so sets and single tyres never appear together.
  const { sets, tyres } = batch;
  return (
    <Section title="Preview">
      {isEmptyBatch(batch) && (
        <WarningMessage level="yellow" isFullWidth isFixed>
          <span>
            <b>Nothing to create.</b>{' '}
            {reason === 'position' ? (
              <>
                This creation mode needs <b>Position</b> (p) in the name format to tell the tyres apart
              </>
            ) : (
              reason
            )}
          </span>
        </WarningMessage>
      )}
      {tyres.length > 0 && (
        <div className="grid grid-cols-[repeat(auto-fill,minmax(128px,1fr))] gap-2">
          {tyres.slice(0, TYRES).map(({ name }, at) => (
            // Without a position two of them may have the same name.
            <Box key={at}>{name}</Box>
          ))}
          {tyres.length > TYRES && <Box>... {tyres.length - TYRES} more tyres</Box>}
        </div>
      )}
      {sets.slice(0, SETS).map((set) => (
        <div key={set.number} className="flex min-w-0 flex-col gap-2 rounded-sm border border-line p-2">
          <span className="font-semibold text-strong wrap-anywhere">{set.name}</span>
          <div className="grid grid-cols-2 gap-1">
            {tyresOf(set).map(({ name }) => (
              <Box key={name}>{name}</Box>
            ))}
          </div>
        </div>
      ))}
      {sets.length > SETS && <Box>... {sets.length - SETS} more sets</Box>}
    </Section>
  );
}
