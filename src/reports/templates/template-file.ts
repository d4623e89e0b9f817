/*
 * Writes a template to a JSON file and reads one back. Both sides use the same shape, a template
 * object beside the export date, so a change to one needs the same change in the other. Reading
 * runs the content through reportConfigSchema and returns what the schema gives back.
 */
import { downloadFile } from '../../frame/base/downloadFile.ts';
import { faultOf, type PageConfigs, type ReportConfig, reportConfigSchema } from '../config/report-config.ts';
import { templateFileName } from './template-names.ts';

export interface TemplateFile {
  exportDate?: string;
  name: string;
  logo: string | null;
  pageConfigs: PageConfigs;
}

export function exportTemplate(name: string, { logo, pageConfigs }: ReportConfig) {
  const file = { exportDate: new Date().toISOString(), template: { name, logo, pageConfigs } };
  downloadFile(templateFileName(name), JSON.stringify(file, null, 2), 'application/json');
}

/**
 * Fails with a plain message for empty text, and with the parser's own message for malformed JSON.
 */
function parse(text: string) {
  if (!text) throw new Error('Failed to read file content');
  try {
    return JSON.parse(text);
  } catch (error) {
    throw new Error((error as Error).message || 'Failed to parse template file');
  }
}

/** The template in a file. It may come from anywhere, so it fails with what is wrong with it. */
export function readTemplateFile(text: string): TemplateFile {
  // The text "null" is valid JSON, so the fallback lets it end in the message about the missing
  // name and not in a destructuring error.
  const { exportDate, template } = parse(text) ?? {};
  if (!template?.name || typeof template.name !== 'string')
    throw new Error('Invalid template file: missing template name');
  if (!template.pageConfigs) throw new Error('Invalid template file: missing page configurations');
  const { logo = null, pageConfigs } = template;
  const { data, error } = reportConfigSchema.safeParse({ logo, pageConfigs });
  if (error) throw new Error(`Invalid template file: ${faultOf(error)}`);
  // A date of another type is dropped and doesn't make the file invalid.
  const date = typeof exportDate === 'string' ? exportDate : undefined;
  return { exportDate: date, name: template.name, logo: data.logo, pageConfigs: data.pageConfigs };
}
