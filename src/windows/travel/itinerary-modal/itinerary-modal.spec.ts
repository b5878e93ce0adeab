/*
 * Renders the itinerary window twice, first without a journey and then with one of two stops, and
 * closes it from its header.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { provideIonic } from '~/app/provide-ionic';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { createJourney, createJourneyView, createStation } from '~/testing/booking-fixtures';
import { showPage } from '~/testing/show-page';
import { ItineraryModal } from './itinerary-modal';

it('The window of a journey closes from its title, and stays empty without a journey', async () => {
  const close = vi.fn();
  TestBed.configureTestingModule({
    providers: [provideIonic({}), provideTranslateService(), { provide: OpenWindow, useValue: { close } }],
  });
  // No params are passed, so the default applies and the template draws nothing at all.
  expect((await showPage(ItineraryModal)).text()).toBe('');

  const stops = ['RMT', 'MC_'].map((code) => ({ depTime: new Date(), station: createStation(code) }));
  // The cast to `never` lets an itinerary with just these two fields stand in for the full type.
  const data = createJourneyView(createJourney('1', ['RMT', 'MC_']), {
    itinerary: { firstSegment: stops, hasAfterMidnightArrival: false } as never,
  });
  const window = await showPage(ItineraryModal, { data });
  // One list item for each of the two stops, and no refresh button in this window.
  expect(window.find('li')).toHaveLength(2);
  expect(window.find('.refresh-button')).toHaveLength(0);
  window.tap('tv-window-header button');
  expect(close).toHaveBeenCalledOnce();
});
