/*
 * Switches a package between published and not published by updating isPublic alone. What is
 * stored decides the label and the next value, while the state of the form decides whether
 * publishing has to wait for saving.
 */
import { useUpdatePackageMutation } from '../../api/generated/operations/UpdatePackage.ts';
import type { PackagesForPackageManagerPageVars as Package } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { isOwn } from '../../frame/base/loginChecks.ts';
import { Button } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { useStatefulFormStatus } from '../../ui/stateful-form/StatefulForm.tsx';
import { packageQueries } from './package-form.ts';

/** Shows a package to everybody. It can't be changed until it is taken back. */
export function PublishButton({ stored }: { stored?: Package }) {
  // Unsaved changes hold back publishing but not taking back, since isDirty counts only while the
  // package isn't published.
  const { isDirty } = useStatefulFormStatus();
  const publish = useWrite({
    useMutation: useUpdatePackageMutation,
    done: 'Package published',
    failed: 'Unable to update package',
    refresh: packageQueries,
  });
  const isPublished = !!stored?.isPublic;
  // A package that isn't stored yet has no author to check and counts as allowed, so that the
  // tooltip can ask for saving.
  const isAllowed = !stored || isOwn(stored.authorID);
  // Others would get it without what is still to be saved.
  const isUnsaved = !stored || (isDirty && !isPublished);
  return (
    <Button
      className={cn('mb-2', isPublished && 'border-transparent bg-success-soft text-success')}
      aria-pressed={isPublished}
      addsOne
      disabled={!isAllowed || isUnsaved || publish.isPending}
      isLoading={publish.isPending}
      toolTip={isAllowed && isUnsaved ? 'Save the package first' : undefined}
      onClick={() => stored && publish.start({ id: stored._id, record: { isPublic: !isPublished } })}
    >
      {isPublished ? 'Published' : 'Publish'}
    </Button>
  );
}
