/** A one-page PDF with lines of Latin text: the fonts that every reader brings along have no Cyrillic letters. */
export function textPdf(lines: readonly string[]): string {
  // Backslashes and parentheses would end or break a PDF string. T* steps down by the 18 points
  // that TL sets below.
  const shown = lines.map((line) => `(${line.replace(/[\\()]/g, '\\$&')}) Tj T*`).join('\n');
  const page = `BT /F1 12 Tf 18 TL 56 780 Td\n${shown}\nET`;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Resources << /Font << /F1 4 0 R >> >> /Contents 5 0 R >>',
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
    `<< /Length ${page.length} >>\nstream\n${page}\nendstream`,
  ];
  // Offsets are counted in characters, which equal bytes only while each character is written as
  // one byte.
  let file = '%PDF-1.4\n';
  const offsets = objects.map((object, index) => {
    const offset = file.length;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
    // A reader finds entries by their fixed length of 20 bytes, so the space before the line break
    // must stay.
    return `${String(offset).padStart(10, '0')} 00000 n \n`;
  });
  // Object 0, the head of the free list, counts too.
  const size = objects.length + 1;
  const start = file.length;
  file += `xref\n0 ${size}\n0000000000 65535 f \n${offsets.join('')}`;
  return `${file}trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${start}\n%%EOF\n`;
}
