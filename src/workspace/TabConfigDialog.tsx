/*
 * Lets a person change the kind and settings of a tab. Both are edited as a pending copy and reach
 * the layout's model in one action when applied, so closing the dialog drops them. Depending on
 * the registry entry, the editor either brings its own form and hands over the finished config, or
 * edits the pending one inside this dialog's form.
 */
import { isEqual } from 'es-toolkit';
import { Actions, type TabNode } from 'flexlayout-react';
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { ModalFormUnbound, unboundCloseEvent } from '../ui/form/ModalFormUnbound.tsx';
import { ModalForm } from '../ui/stateful-form/ModalForm.tsx';
import { useUnsavedChanges } from '../ui/unsaved.ts';
import { useFlexLayoutContext } from './FlexLayoutContext.ts';
import { type PanelKind, panelKindSchema } from './panel-kinds.ts';
import { panelRegistry } from './panelRegistry.tsx';
import { renewConfigListIds } from './renewConfigListIds.ts';
import { TabTypeSelect } from './TabTypeSelect.tsx';

export type TabDialogProps = { node: TabNode; open: boolean; setOpen: (open: boolean) => void };

/** What a tab holds, for a dialog that changes it. */
const heldBy = (node: TabNode): { kind: PanelKind; config: object } => ({
  kind: panelKindSchema.safeParse(node.getComponent()).data ?? 'subLayout',
  config: renewConfigListIds(structuredClone(node.getConfig() ?? {})),
});

const title = 'Configure Flex Layout Tab';
/**
 * Kept outside the component, so the form gets the same object at each render.
 */
const noValues = {};

/** Chooses what a tab shows, and how. */
export function TabConfigDialog({ node, open, setOpen }: TabDialogProps) {
  const intention = useFlexLayoutContext((layout) => layout.intendedFor);
  // Taken once, and the pending state starts from the same object, so whatever renewConfigListIds
  // alters in the copy doesn't count as a change.
  const [held] = useState(() => heldBy(node));
  const [{ kind, config }, setPending] = useState(held);
  const { hasOwnForm, Editor } = panelRegistry[kind];

  const apply = useCallback(
    (config: object) => {
      // Uses the pending kind, so a newly chosen kind and its config are stored together.
      node.getModel().doAction(Actions.updateNodeAttributes(node.getId(), { component: kind, config }));
      setOpen(false);
    },
    [node, kind, setOpen],
  );
  // Always calls the latest setOpen, so the listener below needs to be renewed only when open
  // changes.
  const closeByButton = useEffectEvent(() => setOpen(false));
  useEffect(() => {
    if (!open) return;
    const listener = () => closeByButton();
    window.addEventListener(unboundCloseEvent, listener);
    return () => window.removeEventListener(unboundCloseEvent, listener);
  }, [open]);

  // Another kind starts with an empty config, since settings of one kind mean nothing to the next.
  // Choosing the present kind again is ignored, or it would wipe the settings.
  const typeSelect = (
    <TabTypeSelect
      intention={intention}
      kind={kind}
      setKind={(chosen) => chosen !== kind && setPending({ kind: chosen, config: {} })}
    />
  );
  // The key remounts the form when the kind changes, so no field state carries over.
  if (hasOwnForm)
    return (
      <ModalFormUnbound key={kind} title={title} open={open} onClose={() => setOpen(false)} modalGrowHorizontal>
        <div className="mb-3">{typeSelect}</div>
        <Editor nodeConfig={config} onNodeConfigChange={apply} />
      </ModalFormUnbound>
    );
  return (
    <ModalForm
      title={title}
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Apply"
      initialValues={noValues}
      onSubmit={async () => apply(config)}
      modalGrowHorizontal
    >
      <UnsavedTab isDirty={!isEqual(held, { kind, config })} />
      {typeSelect}
      <Editor config={config} setConfig={(config) => setPending({ kind, config })} />
    </ModalForm>
  );
}

/** The dialog's own form holds no fields, so it doesn't know. */
export function UnsavedTab({ isDirty }: { isDirty: boolean }) {
  useUnsavedChanges(isDirty);
  return null;
}
