/** A picture that does not come leaves its place empty, where browsers would show a broken one. */
export function hideLostPictures(): void {
  const on = (event: string, visibility: string) =>
    document.addEventListener(
      event,
      ({ target }) => {
        // One with a text for it shows that.
        if (target instanceof HTMLImageElement && !target.alt) target.style.visibility = visibility;
      },
      { capture: true },
    );
  on('error', 'hidden');
  on('load', '');
}
