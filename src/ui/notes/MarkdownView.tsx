import Markdown, { type Components } from 'react-markdown';
import gfm from 'remark-gfm';
import { cn } from '../cn.ts';
import { currentAddress } from './currentAddress.ts';
import { noteHtml } from './noteHtml.ts';
import './notes.css';

const components: Components = {
  a: ({ href = '', children }) => (
    <a href={currentAddress(href)} target="_blank" rel="noopener noreferrer">
      {children}
    </a>
  ),
  img: ({ node: _, src, alt = '', ...rest }) => <img {...rest} src={currentAddress(String(src))} alt={alt} />,
  input: ({ checked }) => <input type="checkbox" aria-label={checked ? 'Done' : 'Open'} checked={!!checked} disabled />,
};
const plugins = [gfm, noteHtml];

/** A finished note. Links open beside the page. */
export const MarkdownView = ({ markdown, className }: { markdown?: string | null; className?: string }) => (
  <div className={cn('note-text', className)}>
    <Markdown remarkPlugins={plugins} components={components}>
      {markdown}
    </Markdown>
  </div>
);
