/*
 * Keeps bookings under random names and writes a PDF of one when its address is requested.
 * pdfAddressOf must come first, as the route only finds what was stored in the same operator's
 * state; any other name gets a 404.
 */
import { Hono } from 'hono';
import { randomUUID } from 'node:crypto';
import type { Operator } from '../../../frame/operator';
import { Slot } from '../../../frame/state';
import type { BookingFile } from '../booking-file';

/** The tickets to download, by names that nobody guesses. */
const downloads = new Slot(() => new Map<string, BookingFile>());

const PDF_PATH = '/ticket-pdf/';

/**
 * Every call makes a new address, without the host.
 */
export function pdfAddressOf(operator: Operator, file: BookingFile): string {
  const name = randomUUID();
  operator.state.of(downloads).set(name, file);
  return `${PDF_PATH}${name}.pdf`;
}

/** One page with a few lines of text, written by hand: nothing else in the project needs a PDF. */
function writePdf(lines: readonly string[]): string {
  // Brackets delimit strings in a PDF, so "a (b)" must become "a \(b\)".
  const text = lines.map((line) => `(${line.replace(/[\\()]/g, '\\$&')}) Tj T*`).join(' ');
  const content = `BT /F1 14 Tf 20 TL 60 760 Td ${text} ET`;
  // The position gives the object's number, which the references rely on: "2 0 R" is the second
  // entry.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${content.length} >> stream\n${content}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ];
  let pdf = '%PDF-1.4\n';
  // Measured before the object is appended: the first starts at 9, right after the header. Table
  // entries must be exactly 20 bytes long.
  const offsets = objects.map((object, index) => {
    const offset = pdf.length;
    pdf += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(offset).padStart(10, '0')} 00000 n \n`;
  });
  // The 6 is the five objects and the free entry 0.
  return `${pdf}xref\n0 6\n0000000000 65535 f \n${offsets.join('')}trailer << /Size 6 /Root 1 0 R >>\nstartxref\n${pdf.length}\n%%EOF`;
}

export const ticketPdfRoutes = (operator: Operator): Hono =>
  new Hono().get(`${PDF_PATH}:name{[\\w-]+\\.pdf}`, (c) => {
    const file = operator.state.of(downloads).get(c.req.param('name').replace('.pdf', ''));
    if (!file) return c.notFound();
    const passengers = file.passengers.map(({ firstName, lastName }) => `${firstName} ${lastName}`);
    const trips = file.trips.map(({ rides }) =>
      rides.map(({ from, to, number }) => `${from} - ${to}, ${number}`).join('; '),
    );
    return c.body(writePdf([`Ticket ${file.pnr}`, ...passengers, ...trips]), 200, {
      'content-type': 'application/pdf',
    });
  });
