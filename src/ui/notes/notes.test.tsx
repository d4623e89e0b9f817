/*
 * Checks how notes are drawn when finished, and how the editor opens, changes and saves them. Most
 * editor tests go through open(), which holds uploads back until finish() is called, so that a
 * test can act while a file is still on its way. The stubs must be in place before anything is
 * rendered, as the page used here lacks sizes and its own blob addresses. Saved text is read from
 * what the editor last told through onChange, so a test has to cause a change before it can judge
 * what is written.
 */
import { createEvent, fireEvent, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { ToastContainer } from 'react-toastify';
import { afterEach, expect, test, vi } from 'vitest';
import { config_default } from '../../frame/base/settings.ts';
import { MarkdownEditor, type MarkdownEditorProps } from './MarkdownEditor.tsx';
import { MarkdownView } from './MarkdownView.tsx';

// The editor measures what it shows, and nothing has a size here.
vi.stubGlobal(
  'ResizeObserver',
  class {
    observe() {}
    unobserve() {}
    disconnect() {}
  },
);
Range.prototype.getBoundingClientRect = () => document.body.getBoundingClientRect();

/**
 * The number keeps addresses apart. A mark is found again by its address, so two files with the
 * same one would be mixed up. The "blob:" in front matters as well: by it marks are left out of
 * the saved text.
 */
let addresses = 0;
URL.createObjectURL = () => `blob:http://page/${addresses++}`;
URL.revokeObjectURL = () => {};

afterEach(() => localStorage.clear());

test('a finished note: marks, sizes and breaks of the editor, tables, and no other markup', () => {
  // Addresses of stored files are expected to move to this server, whatever host the note names.
  config_default.set('api.address', 'http://track:8347');
  const text = [
    'Rear <u>fine **now**</u><br />next <script>alert(1)</script>',
    '<span style="color: #f00; background-color: rgb(1, 2, 3)">worn</span> <span style="color: url(x)">plain</span>',
    '<img src="http://home/upload/file/download/1" width="40" alt="Nose" onerror="alert(1)" />',
    '[Report](http://home/upload/file/download/2) [Elsewhere](http://home/other) [bad](javascript:alert(1))',
    '| Run |\n| --- |\n| 1 |',
  ].join('\n\n');
  const { container } = render(<MarkdownView markdown={text} />);
  expect(container.querySelector('u')?.innerHTML).toBe('fine <strong>now</strong>');
  expect(container.querySelector('script')).toBeNull();
  expect(screen.getByText('worn').style.backgroundColor).toBe('rgb(1, 2, 3)');
  // A style with url( is no plain colour, so this tag stays text and stands beside its word.
  expect(screen.getByText(/url\(x\).*plain/)).toBeTruthy();
  const image = screen.getByAltText('Nose');
  expect(image.getAttribute('src')).toBe('http://track:8347/upload/file/download/1');
  expect(image.getAttribute('width')).toBe('40');
  // Only the known attributes of a picture are passed on, so the handler is dropped while the
  // width stays.
  expect(image.getAttribute('onerror')).toBeNull();
  const links = screen.getAllByRole('link').map((link) => link.getAttribute('href'));
  // The second address keeps its host, because its path isn't that of a stored file. The refused
  // link isn't compared here but in the next check.
  expect(links.slice(0, 2)).toEqual(['http://track:8347/upload/file/download/2', 'http://home/other']);
  expect(container.querySelector('[href^="javascript"]')).toBeNull();
  expect(screen.getByRole('cell').textContent).toBe('1');
});

/** An editor whose uploads end when the test says so. */
function open(props: Partial<MarkdownEditorProps> = {}) {
  let text = props.markdown ?? '';
  // One function for each upload that still waits; calling it lets the upload end.
  const finish: (() => void)[] = [];
  const later = <Result,>(result: Result) => new Promise<Result>((resolve) => finish.push(() => resolve(result)));
  const all: MarkdownEditorProps = {
    markdown: text,
    // A test that passes its own onChange replaces this one, and getText() then stays at the first
    // text.
    onChange: (markdown) => {
      text = markdown;
    },
    imageUploadHandler: ({ name }) => later(name.includes('bad') ? '' : `http://s/${name}`),
    fileUploadHandler: ({ name }) => later(name.includes('bad') ? null : { name, url: `http://s/${name.length}` }),
    ...props,
  };
  const view = render(<MarkdownEditor {...all} />);
  return {
    getText: () => text,
    // The new key is what makes the editor start afresh. It is the same at each call, so only the
    // first call has this effect.
    rebuild: () => view.rerender(<MarkdownEditor {...all} markdown={text} renderKey="new" />),
    /** Ends all uploads, those that begin only then included. */
    async finish() {
      // The queue is emptied before its uploads end. One that begins as a result lands in the
      // empty queue and is found by the next round, after a timer has let the promises go on.
      do {
        for (const end of finish.splice(0)) end();
        await new Promise((resolve) => setTimeout(resolve));
      } while (finish.length);
    },
    drop(...files: [name: string, type: string][]) {
      // A note with a table has further text boxes; the first is the note itself.
      const [area] = screen.getAllByRole('textbox');
      const event = createEvent.drop(area);
      const list = files.map(([name, type]) => new File(['x'], name, { type }));
      const items = list.map(({ type }) => ({ kind: 'file', type }));
      Object.defineProperty(event, 'dataTransfer', { value: { files: list, items, types: ['Files'] } });
      fireEvent(area, event);
      return event.defaultPrevented;
    },
  };
}

test('dropped files become pictures and links; one that fails leaves the others', async () => {
  const editor = open();
  expect(editor.drop(['a](b).pdf', 'application/pdf'], ['one.png', 'image/png'], ['bad.png', 'image/png'])).toBe(true);
  await editor.finish();
  // The picture comes first though the PDF was dropped before it, and the failed one leaves no
  // mark. Of the escaped signs in the name only the bracket that would end the link text keeps its
  // backslash.
  await waitFor(() => expect(editor.getText()).toBe('![](http://s/one.png)\n\n[a\\](b).pdf](http://s/9)'));
});

test('the paperclip says where pictures go, and takes the rest', async () => {
  render(<ToastContainer />);
  const editor = open();
  const input = document.querySelector('input[type=file]') as HTMLInputElement;
  const files = [
    new File(['x'], 'nose.png', { type: 'image/png' }),
    new File(['x'], 'a.pdf', { type: 'application/pdf' }),
  ];
  // Without this option user-event leaves out files that the input doesn't accept, and the picture
  // might never reach the handler that refuses it.
  await userEvent.upload(input, files, { applyAccept: false });
  await screen.findByText(/nose\.png: pictures go in with "Insert image"/);
  await editor.finish();
  await waitFor(() => expect(editor.getText()).toBe('[a.pdf](http://s/5)'));
});

test('an upload survives a rebuilt editor', async () => {
  const editor = open({ markdown: 'Before' });
  editor.drop(['lap.mp4', 'video/mp4']);
  // The editor is replaced while the upload is pending, so the file must find its place in one
  // that never saw the drop.
  editor.rebuild();
  await editor.finish();
  await waitFor(() => expect(editor.getText()).toContain('[lap.mp4](http://s/7)'));
  expect(editor.getText()).toContain('Before');
});

test('a text with a loose "<" opens as it is', async () => {
  const onChange = vi.fn();
  open({ markdown: 'Tyres <80 °C, \\<90, `a<b`<br>next', onChange });
  // A line break adds nothing to textContent, so "a<b" and "next" run together.
  expect(screen.getByRole('textbox').textContent).toBe('Tyres <80 °C, <90, a<bnext');
});

/**
 * Matches elements and attributes that could run or embed something. The onload case below is
 * caught by its svg element.
 */
const running =
  'iframe, object, embed, script, style, svg, math, form, [onerror], [onclick], [onanimationstart], [srcdoc]';

test.each([
  '<div style="animation:pulse 1s" onanimationstart="alert(1)">x</div>',
  '<iframe srcdoc="<script>alert(1)</script>"></iframe>',
  '<img src="x" onerror="alert(1)" />',
  '<svg onload=alert(1)><a href="javascript:alert(1)">x</a>',
  '<!-- hidden --> **<span style="background:url(http://elsewhere)">** x',
])('markup that is not listed shows as text, and is saved as it was: %s', async (markup) => {
  // Between two backticks that belong to different paragraphs nothing is code.
  const editor = open({ markdown: `\`\n\n${markup}\n\n\`` });
  const area = screen.getByRole('textbox');
  expect(area.textContent).toContain(markup.replaceAll('**', ''));
  expect(area.querySelector(running)).toBeNull();
  // Opening a note doesn't prove anything about saving: getText() would still give the text passed
  // in. The added file makes the editor write the whole note.
  editor.drop(['a.pdf', 'application/pdf']);
  await editor.finish();
  await waitFor(() => expect(editor.getText()).toContain('[a.pdf]'));
  // In the last case only the tag was bold. It is written back as bare HTML, so the asterisks are
  // gone.
  expect(editor.getText()).toContain(markup.replaceAll('**', ''));
});

test('listed markup is formatted, and is saved as it was', async () => {
  // The saved text is compared whole, so the columns are padded as the editor pads them: the
  // longest cell has 14 characters, hence 14 dashes. The unknown tag stays because tables are left
  // untouched.
  const table = ['> | Run            |', '> | -------------- |', '> | <u>b</u> <i-b> |'].join('\n');
  const image = '<img height="30" width="40" alt="Nose" src="http://s/1" />';
  const coloured = '<span style="color: red">g</span>';
  const markup = ['a <u>b **c**</u> <b>d</b><br />e', image, table, `<p>f</p> ${coloured}`].join('\n\n');
  const editor = open({ markdown: markup });
  expect(screen.getAllByRole('textbox')[0].textContent).toMatch(/^a b c de.*f g$/);
  expect(screen.getByText('g').style.color).toBe('red');
  editor.drop(['a.pdf', 'application/pdf']);
  await editor.finish();
  // The link joins the last paragraph, so no blank line comes before it.
  await waitFor(() => expect(editor.getText()).toBe(`${markup}[a.pdf](http://s/5)`));
});

test('what is pasted as the text of another editor brings no tags of its own', async () => {
  vi.stubGlobal('DragEvent', class {});
  vi.stubGlobal('ClipboardEvent', Event);
  open({ markdown: 'Before' });
  const area = screen.getByRole('textbox');
  area.focus();
  // With all of the text selected, the paste takes its place.
  getSelection()?.selectAllChildren(area);
  // The type is that of the library's own HTML node, which the editor replaces with its NoteTag.
  // That one turns an unknown tag such as iframe into a span and drops attributes such as onclick.
  const tag = {
    type: 'generic-html',
    version: 1,
    mdxType: 'mdxJsxTextElement',
    direction: null,
    format: '',
    indent: 0,
  };
  const attribute = (name: string) => ({ type: 'mdxJsxAttribute', name, value: 'alert(1)' });
  const text = { type: 'text', version: 1, text: 'bold', detail: 0, format: 0, mode: 'normal', style: '' };
  const nodes = [
    { ...tag, tag: 'iframe', attributes: [attribute('srcdoc')], children: [] },
    { ...tag, tag: 'b', attributes: [attribute('onclick')], children: [text] },
  ];
  // Lexical takes such nodes only from an editor with the same namespace; with another name the
  // paste would not test the tags at all.
  const kept: Record<string, string> = {
    'application/x-lexical-editor': JSON.stringify({ namespace: 'MDXEditor', nodes }),
  };
  const event = createEvent.paste(area);
  const clipboardData = { getData: (type: string) => kept[type] ?? '', types: Object.keys(kept), items: [], files: [] };
  Object.defineProperty(event, 'clipboardData', { value: clipboardData });
  // The editor hears of the selection a moment later.
  await new Promise((resolve) => setTimeout(resolve));
  fireEvent(area, event);
  // The bold word shows that the nodes did arrive. Only then does the next check mean something.
  await waitFor(() => expect(area.querySelector('b')?.textContent).toBe('bold'));
  expect(area.querySelector(running)).toBeNull();
});

test('a text that the editor can not read stays whole and can be changed', async () => {
  const onChange = vi.fn();
  // No plugin for code blocks is loaded, so the editor falls back to a plain field with the
  // source.
  open({ markdown: '```\ncode\n```', onChange });
  const source = await screen.findByRole('textbox', { name: 'Markdown source' });
  await userEvent.type(source, '!');
  expect(onChange).toHaveBeenLastCalledWith('```\ncode\n```!', false);
});

test('whoever types and goes on before the editor is ready finds the letters in it, and keeps the focus elsewhere', async () => {
  function Cell() {
    const [text, setText] = useState('19');
    return (
      <>
        <MarkdownEditor tableMode autoFocus markdown={text} onChange={(next, isOwn) => isOwn || setText(next)} />
        <button type="button">Next</button>
      </>
    );
  }
  render(<Cell />);
  // What has the focus right after rendering is the field that stands in until the editor is
  // ready. Nothing is awaited before the focus moves on, or the editor could be there too early.
  const first = document.activeElement as HTMLTextAreaElement;
  fireEvent.change(first, { target: { value: '.5' } });
  screen.getByRole('button', { name: 'Next' }).focus();
  // The typed ".5" is added behind the "19" that the cell already had.
  await waitFor(() => expect(screen.getByRole('textbox').textContent).toBe('19.5'));
  // The cell asks for autoFocus, yet the editor must not take the focus back from the button once
  // it is ready.
  expect(document.activeElement?.textContent).toBe('Next');
});
