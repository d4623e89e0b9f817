/*
 * Draws a layout inside a tab of another layout and keeps its model as JSON in that tab's config.
 * A change goes from View to record, which serialises the model and writes it into the outer
 * model, from where it returns as the tab's config. A tab without a model offers a button that
 * writes an empty one.
 */
import { Actions, type IJsonModel, type Model } from 'flexlayout-react';
import { type ComponentType, use, useCallback, useState } from 'react';
import { randomId } from '../domain/randomId.ts';
import { Button } from '../ui/Button.tsx';
import { Plus } from '../ui/icons.ts';
import { buildModel } from './buildModel.ts';
import { LayoutModelContext, type LayoutViewProps, TabNodeContext } from './TabNodeContext.ts';

/**
 * A function and not a constant, so that every nested layout gets ids of its own.
 */
const emptyModel = (): IJsonModel => ({
  global: {},
  borders: [],
  layout: {
    type: 'row',
    id: `#${randomId()}`,
    children: [{ id: `#${randomId()}`, type: 'tabset', weight: 100 }],
  },
});

/** A whole layout within a tab, which keeps it as its settings. */
export function SubLayoutPanel() {
  const { node } = use(TabNodeContext);
  const { model: outer, View } = use(LayoutModelContext);
  const id = node?.getId();
  const write = useCallback(
    (model: IJsonModel) => id && outer?.doAction(Actions.updateNodeAttributes(id, { config: { model } })),
    [outer, id],
  );
  if (!node || !View) return null;
  const json: Partial<IJsonModel> | undefined = node.getConfig()?.model;
  if (json) return <SubLayout json={json} write={write} View={View} />;
  return (
    <div className="flex h-full items-center justify-center">
      <Button icon={Plus} onClick={() => write(emptyModel())}>
        Add Tab
      </Button>
    </div>
  );
}

type SubLayoutProps = {
  json: Partial<IJsonModel>;
  write: (model: IJsonModel) => void;
  View: ComponentType<LayoutViewProps>;
};

/**
 * Fills in borders and layout where the stored JSON lacks them; what it does hold wins.
 */
const modelOf = (json: Partial<IJsonModel>, before?: Model) => buildModel({ borders: [], layout: {}, ...json }, before);

function SubLayout({ json, write, View }: SubLayoutProps) {
  // A mutable holder whose setter is never used: replacing the model during render draws the new
  // one in the same pass.
  const [shown] = useState(() => ({ json, model: modelOf(json) }));
  // What this layout has written itself comes back as the same object.
  if (json !== shown.json) {
    shown.model = modelOf(json, shown.model);
    shown.json = json;
  }
  const record = useCallback(
    (model: Model) => {
      // The JSON is noted before it is written, or the render that follows would take it for a
      // foreign change and rebuild the model.
      const written = model.toJson();
      shown.json = written;
      write(written);
    },
    [shown, write],
  );
  return <View model={shown.model} onModelChange={record} />;
}
