import {
  BlockTypeSelect,
  BoldItalicUnderlineToggles,
  CreateLink,
  headingsPlugin,
  InsertImage,
  InsertTable,
  imagePlugin,
  ListsToggle,
  linkDialogPlugin,
  linkPlugin,
  listsPlugin,
  markdownShortcutPlugin,
  quotePlugin,
  Separator,
  tablePlugin,
  thematicBreakPlugin,
  toolbarPlugin,
  UndoRedo,
} from '@mdxeditor/editor';
import { createContext, useContext, useEffect, useEffectEvent, useRef } from 'react';
import { defaultUrlTransform } from 'react-markdown';
import { IconButton } from '../Button.tsx';
import { ColorPicker } from '../ColorPicker.tsx';
import { AlignCenter, Paperclip } from '../icons.ts';
import { supportedNonImageUploadAcceptAttr } from '../upload/supportedUploads.ts';
import { currentAddress } from './currentAddress.ts';
import { editorHtml } from './editorHtml.ts';
import { ImageDialog } from './ImageDialog.tsx';
import { imagePlaceholder } from './imagePlaceholder.tsx';
import { sortFiles } from './noteFiles.ts';
import { refuseFiles, refuseUnshown } from './refuseFiles.ts';

export interface NoteTools {
  tableMode: boolean;
  /** The editor has built its text. */
  onShown: () => void;
  hasImages: boolean;
  /** uploads the files and puts links to them into the note */
  attach?: (files: File[]) => void;
  cellBackgroundColor?: string | null;
  onCellBackgroundColorChange?: (color: string | null) => void;
  cellTextCentered: boolean;
  onCellTextCenteredChange?: (centered: boolean) => void;
}

/** What the toolbar works with. The editor keeps its features for life, so the toolbar reads what changes from here. */
export const NoteToolsContext = createContext<NoteTools>({
  tableMode: false,
  onShown() {},
  hasImages: false,
  cellTextCentered: false,
});

function Toolbar() {
  const tools = useContext(NoteToolsContext);
  const tellShown = useEffectEvent(tools.onShown);
  useEffect(() => tellShown(), []);
  if (tools.tableMode) return <CellToolbar {...tools} />;
  return (
    <>
      <UndoRedo />
      <BlockTypeSelect />
      <BoldItalicUnderlineToggles />
      <CreateLink />
      <InsertTable />
      <ListsToggle />
      {tools.hasImages && <InsertImage />}
      {tools.attach && <AttachFile attach={tools.attach} hasImages={tools.hasImages} />}
    </>
  );
}

function AttachFile({ attach, hasImages }: Required<Pick<NoteTools, 'attach' | 'hasImages'>>) {
  const input = useRef<HTMLInputElement>(null);
  return (
    <>
      <IconButton icon={Paperclip} label="Attach a file" onClick={() => input.current?.click()} />
      <input
        ref={input}
        type="file"
        hidden
        multiple
        accept={supportedNonImageUploadAcceptAttr}
        onChange={({ target }) => {
          const { images, attachments, unsupported } = sortFiles(refuseUnshown([...(target.files ?? [])]));
          // The same file can then be chosen again.
          target.value = '';
          refuseFiles(images, hasImages ? 'pictures go in with "Insert image".' : "pictures can't be added here.");
          refuseFiles(unsupported, 'only videos and PDFs are supported.');
          if (attachments.length) attach(attachments);
        }}
      />
    </>
  );
}

const CellToolbar = ({
  cellBackgroundColor,
  onCellBackgroundColorChange,
  cellTextCentered,
  onCellTextCenteredChange,
}: NoteTools) => (
  <>
    <BoldItalicUnderlineToggles />
    <Separator />
    <ListsToggle />
    {/* A press leaves the focus in the cell, whose toolbar would vanish without it. */}
    {/* biome-ignore lint/a11y/noStaticElementInteractions: the controls inside are what one uses */}
    <span className="contents" onMouseDown={(event) => event.preventDefault()}>
      {onCellBackgroundColorChange && (
        <>
          <Separator />
          <ColorPicker
            mini
            canBeNullOrUndefined
            miniTooltipText="Select a background color for this cell"
            iconHeight={16}
            currentColor={cellBackgroundColor}
            updateFunction={(color) => onCellBackgroundColorChange(color?.hex ?? null)}
          />
        </>
      )}
      {onCellTextCenteredChange && (
        <>
          <Separator />
          <IconButton
            icon={AlignCenter}
            label="Center text in cell"
            aria-pressed={cellTextCentered}
            className="aria-pressed:bg-accent-soft aria-pressed:text-accent"
            onClick={() => onCellTextCenteredChange(!cellTextCentered)}
          />
        </>
      )}
    </span>
  </>
);

const toolbar = () => toolbarPlugin({ toolbarContents: () => <Toolbar /> });

/** A cell can't be given a link or a heading, but one that is there already must survive. */
const textPlugins = () => [
  editorHtml(),
  headingsPlugin(),
  listsPlugin(),
  quotePlugin(),
  thematicBreakPlugin(),
  linkPlugin(),
];

export const cellPlugins = () => [toolbar(), ...textPlugins()];

/** As in a finished note, an address that would run something leads nowhere. */
function openLink(url: string) {
  const address = defaultUrlTransform(currentAddress(url));
  if (address) window.open(address, '_blank', 'noopener,noreferrer');
}

export const notePlugins = (storeImage?: (file: File) => Promise<string>) => [
  toolbar(),
  ...textPlugins(),
  linkDialogPlugin({ onClickLinkCallback: openLink }),
  tablePlugin(),
  imagePlugin({
    imageUploadHandler: storeImage ?? null,
    imagePreviewHandler: async (address) => currentAddress(address),
    imagePlaceholder,
    ImageDialog,
  }),
  markdownShortcutPlugin(),
];
