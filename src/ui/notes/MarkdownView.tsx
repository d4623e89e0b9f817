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
/** An address that is loaded or followed could carry away what stands around it. */
const foreignComponents: Components = {
  ...components,
  a: ({ href }) => <span className="wrap-anywhere">{href}</span>,
  img: ({ src }) => <span className="wrap-anywhere">{String(src ?? '')}</span>,
  table: ({ children }) => (
    <div className="overflow-x-auto">
      <table>{children}</table>
    </div>
  ),
};
const plugins = [gfm, noteHtml];

interface MarkdownViewProps {
  markdown?: string | null;
  className?: string;
  /** Nobody of the team has written it: of links and pictures it shows the address. */
  isForeign?: boolean;
}

/** A finished note. Links open beside the page. */
export const MarkdownView = ({ markdown, className, isForeign }: MarkdownViewProps) => (
  <div className={cn('note-text', className)}>
    <Markdown remarkPlugins={plugins} components={isForeign ? foreignComponents : components}>
      {markdown}
    </Markdown>
  </div>
);
