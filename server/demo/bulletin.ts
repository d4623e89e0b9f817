/** A PDF of one page, as organisers send it: a title and some lines. */
export function bulletin(title: string, lines: readonly string[]): string {
  // Parentheses enclose a text in a PDF and a backslash escapes, so "Race (wet)" becomes "Race
  // \(wet\)".
  const escaped = (text: string) => text.replace(/[\\()]/g, '\\$&');
  const text = [
    `BT /F2 20 Tf 60 760 Td (${escaped(title)}) Tj ET`,
    ...lines.map((line, index) => `BT /F1 11 Tf 60 ${710 - 20 * index} Td (${escaped(line)}) Tj ET`),
  ].join('\n');
  const font = (name: string) => `<< /Type /Font /Subtype /Type1 /BaseFont /${name} >>`;
  // An object's number is its position here plus 1, and references such as "5 0 R" rely on it.
  // Keep the order.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R /F2 6 0 R >> >> >>',
    `<< /Length ${text.length} >>\nstream\n${text}\nendstream`,
    font('Helvetica'),
    font('Helvetica-Bold'),
  ];
  let file = '%PDF-1.4\n';
  // Notes where each object begins, before adding it: the first at 9, after the header. Characters
  // are counted, so each must be written as one byte.
  const places = objects.map((object, index) => {
    const place = file.length;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return place;
  });
  // Each entry must be exactly 20 bytes long, hence the padding and the space before the line
  // break.
  const table = places.map((place) => `${String(place).padStart(10, '0')} 00000 n \n`).join('');
  const size = objects.length + 1;
  return `${file}xref\n0 ${size}\n0000000000 65535 f \n${table}trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`;
}
