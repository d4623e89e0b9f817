/*
 * Edits the layout and the channel rows of a KPI table's settings. It keeps no state of its own:
 * each edit passes a complete new config to `setConfig`, and the new props bring it back. Adding a
 * row spreads the defaults before the present config, so that settings already made win over them.
 */
import { Button } from '../../ui/Button.tsx';
import { Plus } from '../../ui/icons.ts';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import type { PanelSettingsProps } from '../../workspace/panel-settings.ts';
import { ConfigSection } from '../plots/ConfigSection.tsx';
import { KpiTableFieldRow } from './KpiTableFieldRow.tsx';
import { type KpiTableTabConfig, newKpiTableConfig, newKpiTableField } from './kpi-table-config.ts';

/**
 * One limit takes three cells in a row: its value, its text colour and its background.
 */
const limitHeads = (limit: string) => [limit, 'text', 'bg'];
/**
 * Must keep the order of the cells in `KpiTableFieldRow`: 1 for the actions, 2 texts, 3 numbers
 * and 2 × 3 for the limits make 12. "text" and "bg" occur twice, so a head can't be its own key.
 */
const heads = [
  ...['Actions', 'Label', 'Channel', 'Gain', 'Offset', 'Decimals'],
  ...[...limitHeads('Lower limit'), ...limitHeads('Upper limit')],
];

/** The channels of the KPI data table. The dialog around it writes them. */
export function KpiTableConfig({ config, setConfig }: PanelSettingsProps<KpiTableTabConfig>) {
  // Settings without fields show an empty table body.
  const fields = config.fields ?? [];
  return (
    <>
      <ConfigSection title="Options:">
        <StyledSelectSmall
          className="w-40"
          label="Layout:"
          value={config.orientation ?? 'HORIZONTAL'}
          onChange={({ currentTarget }) =>
            setConfig({ ...config, orientation: currentTarget.value as KpiTableTabConfig['orientation'] })
          }
        >
          <option value="HORIZONTAL">Horizontal</option>
          <option value="VERTICAL">Vertical</option>
        </StyledSelectSmall>
      </ConfigSection>
      <ConfigSection title="Table Configuration:">
        <table className="w-fit">
          <thead className="text-left text-xs text-muted">
            <tr>
              {heads.map((head, index) => (
                <th key={index} className="px-1 font-normal">
                  {head}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {fields.map((field, index) => (
              <KpiTableFieldRow key={field.id} field={field} index={index} config={config} setConfig={setConfig} />
            ))}
          </tbody>
        </table>
        <Button
          icon={Plus}
          className="self-start"
          onClick={() => setConfig({ ...newKpiTableConfig(), ...config, fields: [...fields, newKpiTableField()] })}
        >
          Add Row
        </Button>
      </ConfigSection>
    </>
  );
}
