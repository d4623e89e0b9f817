/*
 * Lists the simulation models of a specification and lets a person add, edit, copy and delete
 * them. The rows come from the form around the page, by way of `useSimulationModels`, and can
 * include copies that aren't stored yet. Deleting stores at once from here, adding and editing
 * happen in `SimulationModelModal`, and copying changes the form alone.
 */
import type { ColDef } from 'ag-grid-community';
import { RecordTable } from '../../records/RecordTable.tsx';
import { useRowDialog } from '../../records/useRowDialogs.tsx';
import { Button } from '../../ui/Button.tsx';
import type { RowActions } from '../../ui/grid/TableActions.tsx';
import { Plus } from '../../ui/icons.ts';
import { ListTab } from '../version/ListTab.tsx';
import { SimulationModelModal } from './SimulationModelModal.tsx';
import type { SimulationModel } from './simulation-model.ts';
import { useSimulationModels } from './useSimulationModels.ts';

/** Models have no ids: each is known by its place in the list. */
type Row = SimulationModel & { _id: string; place: number };

const columns: ColDef<Row>[] = [
  { field: 'name', headerName: 'Name', flex: 2 },
  { field: 'version', headerName: 'Version', flex: 1 },
  { field: 'endPoint', headerName: 'Server-Endpoint', flex: 2 },
  { field: 'serverPort', headerName: 'Port', type: 'rightAligned', width: 100 },
];

/** The tab of the programs outside that take setups of this specification. They can change on a released version, too. */
export const CustomSimulationModelsPage = () => (
  <ListTab>
    <ModelList />
  </ListTab>
);

function ModelList() {
  // 'deleted' words the messages of `store`, which this list calls for deletions alone.
  const { models, setModels, store, question } = useSimulationModels('deleted');
  // The ids are made anew from the order: once the model at 0 is gone, the one at 1 gets the id
  // '0'.
  const rows = models.map((model, place): Row => ({ ...model, _id: String(place), place }));
  // The dialog's row is a place in the list, and undefined stands for a new model.
  const [open, dialogs] = useRowDialog<number | undefined>(SimulationModelModal);
  const actions = ({ place }: Row): RowActions => ({
    onEditClick: () => open(place),
    // The list without this row is stored as a whole, so unsaved copies in it are stored as well.
    // A rejection is swallowed here.
    onDeleteClick: () => store(models.filter((_, at) => at !== place)).catch(() => {}),
    // It is stored with the next change.
    onCopyClick: () => setModels([...models, { ...models[place], name: `${models[place].name ?? ''} copy` }]),
  });
  return (
    <>
      <RecordTable<Row>
        rows={{ data: rows, isLoading: false, error: undefined }}
        columns={columns}
        actions={actions}
        iconCount={3}
        emptyText="No Custom Simulation Model defined!"
        buttonGroupElement={
          <Button icon={Plus} onClick={() => open(undefined)}>
            Add Custom Simulation Model
          </Button>
        }
      />
      {dialogs}
      {question}
    </>
  );
}
