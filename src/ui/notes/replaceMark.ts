import { NESTED_EDITOR_UPDATED_COMMAND } from '@mdxeditor/editor';

/** A picture or a link in the editor's text. */
interface FileNode {
  __src?: string;
  __url?: string;
  setSrc?: (address: string) => void;
  setURL?: (address: string) => void;
  getParent: () => { isEmpty: () => boolean; remove: () => void } | null;
  remove: () => void;
}

interface TextEditor {
  getEditorState: () => { _nodeMap: ReadonlyMap<string, FileNode> };
  update: (change: () => void, options: { tag: string; onUpdate: () => void }) => void;
  dispatchCommand: (command: typeof NESTED_EDITOR_UPDATED_COMMAND, payload: undefined) => void;
}

/** The editor stands at the element that it writes in. In a table each cell has one. */
const editorsIn = (frame: Element): TextEditor[] =>
  [...frame.querySelectorAll('[contenteditable]')].flatMap(
    (area) => (area as { __lexicalEditor?: TextEditor }).__lexicalEditor ?? [],
  );

/**
 * Gives a mark in the text the address of its file, or takes it out. The focus stays, wherever that is. False while there
 * is no text yet; a mark that somebody has deleted is gone.
 */
export function replaceMark(frame: Element | null, mark: string, address: string | undefined): boolean {
  const editors = frame ? editorsIn(frame) : [];
  for (const editor of editors) {
    const node = [...editor.getEditorState()._nodeMap.values()].find(({ __src, __url }) => (__src ?? __url) === mark);
    if (!node) continue;
    const replace = () => {
      if (address) return node.setSrc ? node.setSrc(address) : node.setURL?.(address);
      const paragraph = node.getParent();
      node.remove();
      if (paragraph?.isEmpty()) paragraph.remove();
    };
    // What is written in a table is part of the note once the note is told.
    const onUpdate = () => editor.dispatchCommand(NESTED_EDITOR_UPDATED_COMMAND, undefined);
    editor.update(replace, { tag: 'skip-dom-selection', onUpdate });
  }
  return editors.length > 0;
}
