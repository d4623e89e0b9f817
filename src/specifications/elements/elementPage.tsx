import { ListTab } from '../version/ListTab.tsx';
import type { ElementKind, ElementSpec } from './element-kind.ts';
import { elementList } from './elementList.tsx';

/** The tab of a kind of element that has one of its own. */
export function elementPage<Spec extends ElementSpec>(kind: ElementKind<Spec>) {
  const List = elementList(kind);
  return function ElementPage() {
    return (
      <ListTab>
        <List />
      </ListTab>
    );
  };
}
