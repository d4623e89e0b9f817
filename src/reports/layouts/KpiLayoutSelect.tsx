/*
 * Chooses the saved layout that the KPI page of a report uses, and warns when the editor shows
 * something else. The parent receives an id with its model, or null for none. A layout that came
 * with the report but isn't among the saved ones stays selectable under one fixed id. The warnings
 * compare the parent's choice with the workspace context, so they follow changes on either side.
 */
import type { IJsonModel } from 'flexlayout-react';
import type { ReactNode } from 'react';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import { savedLayoutName } from '../../workspace/saved-layouts.ts';
import { EMBEDDED_LAYOUT, type PageConfigs } from '../config/report-config.ts';
import { SettingsRow } from '../pages/SettingsRow.tsx';
import { useLayoutChoices } from './useLayoutChoices.ts';

type Kpi = PageConfigs['kpi'];

const NONE = 'none';

interface KpiLayoutSelectProps {
  kpi: Kpi;
  onChange: (layout: Kpi['layout']) => void;
  /** beside the select */
  children: ReactNode;
}

/** Says, too, where the report and the editor below differ. */
export function KpiLayoutSelect({ kpi, onChange, children }: KpiLayoutSelectProps) {
  const { layouts, options, isLoading, isError } = useLayoutChoices('REPORT');
  const { layout } = kpi;
  // Also undefined while the list is loading or after it has failed, which is why isForeign rules
  // out both before it treats the layout as missing.
  const saved = layouts.find(({ _id }) => _id === layout?._id);
  // A template may come from another server, or its layout is gone: what it brought along is still there.
  const isForeign = !!layout && !saved && !isLoading && !isError;
  // The model in embeddedLayoutForImAndExport comes first, and the chosen layout's own model
  // serves only when that layout is foreign. With neither, the option "Embedded Layout" is left
  // out.
  const embedded = kpi.embeddedLayoutForImAndExport?.model ?? (isForeign ? layout.model : undefined);

  // "none" matches no saved id, so it finds no model and ends in null. The embedded choice is
  // looked up apart, because its fixed id isn't in the list.
  const choose = (id: string | null) => {
    if (id === EMBEDDED_LAYOUT) onChange(embedded ? { _id: EMBEDDED_LAYOUT, model: embedded } : null);
    else {
      const model = layouts.find(({ _id }) => _id === id)?.model as IJsonModel | undefined;
      // Only the top level of the model is copied. What lies deeper is still shared with the list
      // of saved layouts, so it must not be changed in place.
      onChange(id && model ? { _id: id, model: { ...model } } : null);
    }
  };
  return (
    <>
      <SettingsRow>
        <PlainCustomSelect
          select="single"
          label="Config to use in Report. (Make sure to save it first in the editor if you make changes)"
          className="min-w-64 flex-1"
          options={[
            { label: 'NONE', value: NONE },
            ...(embedded ? [{ label: 'Embedded Layout', value: EMBEDDED_LAYOUT }] : []),
            ...options,
          ]}
          value={layout ? (isForeign ? EMBEDDED_LAYOUT : layout._id) : NONE}
          onChoose={choose}
          loading={isLoading}
          status={isError ? 'error' : undefined}
          error={isError ? 'The saved layouts could not be read' : undefined}
        />
        {children}
      </SettingsRow>
      <OtherLayoutWarning layout={layout} name={saved && savedLayoutName(saved)} />
    </>
  );
}

/**
 * The two warnings are independent and can show together. The name is undefined when the layout
 * isn't among the saved ones, and the text then speaks of "the selected config".
 */
function OtherLayoutWarning({ layout, name }: { layout: Kpi['layout']; name: string | undefined }) {
  const isUnsaved = useFlexLayoutContext((editor) => editor.currentLayoutIsUnsaved);
  const editorID = useFlexLayoutContext((editor) => editor.layoutConfig._id);
  const editorName = useFlexLayoutContext((editor) => savedLayoutName(editor.layoutConfig));
  // An editor with neither an id nor unsaved changes has nothing to compare, so it raises no
  // warning. Otherwise a chosen "a1" differs from an editor with "b2" or with no id yet, and
  // matches only "a1".
  const isOther = !!layout && (!!editorID || isUnsaved) && layout._id !== editorID;
  return (
    <>
      {isOther && (
        <WarningMessage
          level="yellow"
          condensed
          isFullWidth
          text={`The report will generate (${name ?? 'the selected config'}), not the layout shown in the editor below (${editorID ? editorName : 'the loaded config'}). Load that config in the editor, or select the one you are editing.`}
        />
      )}
      {isUnsaved && (
        <WarningMessage
          level="yellow"
          condensed
          isFullWidth
          text="The editor has unsaved changes. Save the config (editor ▸ Settings ▸ Save) — the report always uses the saved version."
        />
      )}
    </>
  );
}
