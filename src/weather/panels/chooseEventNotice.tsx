/*
 * A ready-made element that asks for a run or event to be selected.
 */
import { PanelNotice } from '../../workspace/panel-notices.tsx';

export const chooseEventNotice = <PanelNotice text="Select a run/event on the dashboard first." />;
