import { isEqual } from 'es-toolkit';
import type { IJsonModel, Model } from 'flexlayout-react';
import { useCallback, useEffect, useState } from 'react';
import { logger } from '../frame/base/log.ts';
import { ErrorBoundary } from '../ui/ErrorBoundary.tsx';
import { WarningMessage } from '../ui/WarningMessage.tsx';
import { buildPageModel } from './buildModel.ts';
import { exampleLayouts } from './examples/exampleLayouts.ts';
import { useFlexLayoutContext, useLatestFlexLayout } from './FlexLayoutContext.ts';
import { FlexLayoutView } from './FlexLayoutView.tsx';
import { keepRoomOnPaper } from './keepRoomOnPaper.ts';

function tellChange() {
  window.dispatchEvent(new Event('loaded-flex-layout-changed'));
}

/** The workspace of an analysis page: panels in tabs, which people arrange as they like. */
export function VelmoraFlexLayout() {
  const json = useFlexLayoutContext((layout) => layout.layoutConfig.model);
  const example = exampleLayouts[useFlexLayoutContext((layout) => layout.intendedFor)];
  const latest = useLatestFlexLayout();
  const [damaged, setDamaged] = useState<string>();

  function showExample() {
    const { layoutConfig, showLayoutConfig } = latest();
    if (layoutConfig.model === example.model) return;
    setDamaged(layoutConfig.name ?? '');
    // Only shown: what the machine keeps is replaced by the next change that the person makes.
    showLayoutConfig(example);
  }
  return (
    <div className="flex h-full flex-col">
      {damaged !== undefined && json === example.model && (
        <WarningMessage
          level="yellow"
          condensed
          isFullWidth
          text={`The layout "${damaged}" is empty or damaged and can't be shown. This is the example in its place.`}
        />
      )}
      {/* In a small window the tabs take more room than there is. */}
      <div ref={keepRoomOnPaper} className="relative min-h-0 flex-1 overflow-auto print:break-inside-avoid">
        <ErrorBoundary resetKey={json} onError={showExample} fallback={<WarningMessage isFullWidth />}>
          <Workspace json={json} />
        </ErrorBoundary>
      </div>
    </div>
  );
}

/** Which tab is in front is nothing that anybody would have to save. */
const places = new Set(['selected', 'active', 'maximized']);
const contentOf = (json: IJsonModel) =>
  JSON.stringify(json, function (this: { type?: string }, key, value) {
    return places.has(key) && /^(tabset|border)$/.test(this.type ?? '') ? undefined : value;
  });

function built(json: IJsonModel) {
  const model = buildPageModel(json);
  return { model, content: contentOf(model.toJson()) };
}

function Workspace({ json }: { json: IJsonModel }) {
  const latest = useLatestFlexLayout();
  const [shown] = useState(() => ({ json, ...built(json) }));
  // Building a model mounts all panels anew, so it happens only where the layout is another one.
  if (json !== shown.json) {
    if (isEqual(json, shown.json))
      logger.warn(
        "The reference of 'layoutConfig' changed even though a deepEqual check shows its values are unaltered. " +
          'This degrades performance. Please fix this.',
      );
    else Object.assign(shown, built(json));
    shown.json = json;
  }
  const { model } = shown;
  useEffect(tellChange, [model]);

  const record = useCallback(
    (model: Model) => {
      const { layoutConfig, setLayoutConfig, setCurrentLayoutIsUnsaved } = latest();
      shown.json = model.toJson();
      setLayoutConfig({ ...layoutConfig, model: shown.json });
      const content = contentOf(shown.json);
      if (content !== shown.content) setCurrentLayoutIsUnsaved(true);
      shown.content = content;
      tellChange();
    },
    [latest, shown],
  );
  return <FlexLayoutView model={model} onModelChange={record} />;
}
