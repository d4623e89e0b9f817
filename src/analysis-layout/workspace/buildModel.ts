import { type IJsonModel, Model } from 'flexlayout-react';

/** The live model of a stored layout, whose tabs people may rename. Tabs that `before` has, too, stay as they are. */
export const buildModel = (json: IJsonModel, before?: Model) =>
  Model.fromJson({ ...json, global: { tabEnableRename: true, ...json.global } }, before);
