import { type IJsonModel, Model } from 'flexlayout-react';

/** The live model of a stored layout, whose tabs people may rename. Tabs that `before` has, too, stay as they are. */
export const buildModel = (json: IJsonModel, before?: Model) =>
  Model.fromJson({ ...json, global: { tabEnableRename: true, ...json.global } }, before);

/** The model of a whole page. Without a single tab, nobody would get on from there. */
export function buildPageModel(json: IJsonModel) {
  const model = buildModel(json);
  let tabs = 0;
  model.visitNodes((node) => {
    if (node.getType() === 'tab') tabs++;
  });
  if (tabs === 0) throw new Error('The layout has no tabs.');
  return model;
}
