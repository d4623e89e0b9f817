/*
 * Draws a pulsing placeholder with one bar for the head and one row for each item, announced to
 * screen readers as loading.
 */
import { cn } from '../cn.ts';

/**
 * Only the identity of an item is used, as the key of its row, so it must be unique. An empty list
 * leaves the head alone.
 */
type TreeViewSkeletonProps = { items: readonly (string | { _id: string })[]; className?: string };

/** Stands in the place of a tree select, and of its rows, while the tree loads. */
export const TreeViewSkeleton = ({ className, items }: TreeViewSkeletonProps) => (
  <div
    role="status"
    aria-label="Loading..."
    className={cn('animate-pulse overflow-hidden rounded-sm border border-line-soft bg-surface', className)}
  >
    <div className="flex h-7 items-center justify-end px-2">
      <i className="size-4 rounded-sm bg-line" />
    </div>
    {items.map((item) => (
      <div key={typeof item === 'string' ? item : item._id} className="flex h-7 items-center gap-2 px-2">
        <i className="size-3 rounded-sm bg-line" />
        <i className="size-3 rounded-sm bg-line" />
        <i className="h-3 flex-1 rounded-sm bg-line" />
      </div>
    ))}
  </div>
);
