/** A small landscape with a train, as a data address. */
function picture(sky: string, width: number, height: number): string {
  const ground = height * 0.74;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}"><defs><linearGradient id="s" x2="0" y2="1"><stop stop-color="${sky}"/><stop offset="1" stop-color="#e1f0f1"/></linearGradient></defs><path fill="url(#s)" d="M0 0h${width}v${height}H0z"/><circle cx="${width * 0.76}" cy="${height * 0.3}" r="34" fill="#ffb077"/><path fill="#0b5563" d="M0 ${ground}q${width / 4}-90 ${width / 2}-20t${width / 2}-30v${height}H0z"/><path fill="#fff" d="M0 ${ground - 14}h${width * 0.6}q70 0 104 44H0z"/><path fill="#11262b" d="M0 ${ground}h${width * 0.62}l24 12H0z"/></svg>`;
  return `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64')}`;
}

export const pictures = (sky: string, width: number, height: number) => ({
  img_smartphone_b64: picture(sky, width, height),
  img_tablet_b64: picture(sky, width * 2, height),
});
