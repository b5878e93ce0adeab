import type { AncillaryEditingAction } from '~/models/booking/hold/ancillary-edits';
import { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import type { AncillarySolutionMap } from './ancillary-solutions';

type EditAtStart = {
  [Target in AncillaryServiceTarget]: { readonly target: Target; readonly edit: AncillaryEditingAction<Target> };
}[AncillaryServiceTarget];

/** What the booking holds already counts as chosen, so that the next hold keeps it. A kit goes with the dog of its journey. */
export function readEditsAtStart({ Lounge = {}, Pet = {} }: AncillarySolutionMap): EditAtStart[] {
  const lounges = Object.values(Lounge)
    .flat()
    .filter(({ data }) => data.Selected)
    .map(({ data }): EditAtStart => ({
      target: AncillaryServiceTarget.Lounge,
      edit: { action: 'add', data: { station: data.LoungeStation } },
    }));
  const pets = Object.values(Pet)
    .flat()
    .filter(({ data }) => data.SelectedPet)
    .flatMap(({ data, journeySellKey }): EditAtStart[] => {
      const edit = { action: 'add', data: { journeySellKey } } as const;
      const hasKit = !!data.AmountPetPetMiniKit && data.SelectedPetMiniKit;
      return [
        { target: AncillaryServiceTarget.Pet, edit },
        ...(hasKit ? [{ target: AncillaryServiceTarget.PetKit, edit } as const] : []),
      ];
    });
  return [...lounges, ...pets];
}
