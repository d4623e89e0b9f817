/*
 * Lets the user switch the BoP tracker of a report off, tie it to the workspace editor or pick a
 * saved layout. The parent holds the choice as an id with a copy of the model, and null stands for
 * disabled. While the editor is the choice, the workspace appears below the select and an effect
 * hands its changed models to the parent.
 */
import { isEqual } from 'es-toolkit';
import type { IJsonModel } from 'flexlayout-react';
import { useEffect, useEffectEvent } from 'react';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import { VelmoraFlexLayout } from '../../workspace/VelmoraFlexLayout.tsx';
import { CURRENT_FROM_EDITOR, type PageConfigs } from '../config/report-config.ts';
import { useLayoutChoices } from './useLayoutChoices.ts';

type Layout = PageConfigs['bop']['layout'];

const DISABLED = 'disabled';

interface BopLayoutSelectProps {
  layout: Layout;
  onChange: (layout: Layout) => void;
}

/** Whether and how the report compares the limits of its sessions. */
export function BopLayoutSelect({ layout, onChange }: BopLayoutSelectProps) {
  const { layouts, options, isLoading, isError } = useLayoutChoices('BOP');
  const model = useFlexLayoutContext((editor) => editor.layoutConfig.model);
  const isFromEditor = layout?._id === CURRENT_FROM_EDITOR;
  // An id that isn't among the saved layouts gets an option of its own, so that the select has a
  // label for its value. While the list is loading this has to wait, since no id could be found in
  // it yet.
  const isForeign = !!layout && !isFromEditor && !isLoading && !layouts.some(({ _id }) => _id === layout._id);

  // As an effect event it reads the latest layout and onChange without being run again by them.
  // The deep comparison ends the circle: once the parent holds an equal copy, nothing more is
  // sent.
  const follow = useEffectEvent(() => {
    if (isFromEditor && !isEqual(layout.model, model)) onChange({ _id: CURRENT_FROM_EDITOR, model: copy(model) });
  });
  useEffect(() => {
    if (isFromEditor && model) follow();
  }, [isFromEditor, model]);

  // "disabled" needs no case of its own: it matches no saved id, finds no model and so ends in
  // null.
  const choose = (id: string | null) => {
    const chosen = id === CURRENT_FROM_EDITOR ? model : layouts.find(({ _id }) => _id === id)?.model;
    onChange(id && chosen ? { _id: id, model: copy(chosen) } : null);
  };
  return (
    <>
      <PlainCustomSelect
        select="single"
        label="Enable BoP Tracker in Report"
        className="max-w-160"
        options={[
          { label: 'DISABLED', value: DISABLED },
          { label: 'Current From Editor', value: CURRENT_FROM_EDITOR },
          ...(isForeign && layout._id ? [{ label: 'Embedded Layout', value: layout._id }] : []),
          ...options,
        ]}
        value={layout ? layout._id : DISABLED}
        onChoose={choose}
        loading={isLoading}
        status={isError ? 'error' : undefined}
        error={isError ? 'The saved layouts could not be read' : undefined}
      />
      {isFromEditor && (
        <div className="relative min-h-120 flex-1 border border-line">
          <div className="absolute inset-0">
            <VelmoraFlexLayout />
          </div>
        </div>
      )}
    </>
  );
}

/** The workspace goes on changing its own. */
const copy = (model: unknown) => structuredClone(model) as IJsonModel & Record<string, unknown>;
