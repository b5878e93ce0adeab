import { TestBed } from '@angular/core/testing';
import { lastValueFrom } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import { sanitizeMarkup } from '~/services/ui/markup';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { createSimulator } from '../../../../simulator/simulator';
import type { Simulator } from '../../../../simulator/simulator';
import { SeatMapVYXSvc } from './seat-map-vyx-svc';
import { VyxSeatMapGroupRulesSvc } from './vyx-seat-map-group-rules-svc';

let simulator: Simulator;
beforeEach(() => {
  simulator = createSimulator();
  TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd(simulator)] });
});
const askedIds = () => simulator.log.of('GetVYXContent').map(({ body }) => (body as { ContentID: number }).ContentID);

describe('The drawing of a coach', () => {
  const draw = (type: string, suffix: string | null, coach: string) =>
    lastValueFrom(TestBed.inject(SeatMapVYXSvc).getCompartmentSVG(type, suffix, coach));

  it.each([
    ['RZK', null, '11', 879],
    ['RZK', 'X', '3', 871],
    ['RZ', 'M', '3B', 882],
    ['RZN', null, '7', 886],
  ])('of %s%s, coach %s, is fetched once', async (type, suffix, coach, id) => {
    const drawing = await draw(type, suffix, coach);
    expect(drawing).toContain('id="Posti"');
    expect(await draw(type, suffix, coach)).toBe(drawing);
    expect(askedIds()).toEqual([id]);
  });

  it('keeps its seats when it is made safe to show', async () => {
    const page = document.createElement('div');
    page.innerHTML = sanitizeMarkup((await draw('RZK', null, '6')) as string);
    expect(page.querySelectorAll('svg[viewBox] #Posti a.seat[href] > g[transform]')).toHaveLength(60);
  });

  it('may be missing, or fail and come the next time', async () => {
    expect(await draw('RZK', null, '12')).toMatchObject({ message: 'SVG_CONTENT_ID_INVALID', isServerSide: false });
    expect(askedIds()).toEqual([]);
    simulator.faults.add({ at: 'GetVYXContent', times: 1, answer: { status: 500 } });
    expect(await draw('RZK', null, '1')).toBeInstanceOf(ErrorApi);
    expect(await draw('RZK', null, '1')).toContain('<svg');
  });
});

describe('The rules of the seat groups', () => {
  const answerWith = (xml: string) =>
    simulator.faults.add({
      at: 'GetVYXContent',
      answer: { status: 200, body: JSON.stringify({ Data: xml, MD5checksum: '' }) },
    });

  it('come as elements or attributes, one or many; the first that names a group holds', async () => {
    const svc = TestBed.inject(VyxSeatMapGroupRulesSvc);
    const rule = (group: number) => svc.groupFeeRuleByCode(group);
    expect(rule(1)).toBeNull();
    answerWith(`<seatGroupRules>
      <seatGroupRule Codice="1, 2" Descrizione="Posto_Standard" Css="tavolino"/>
      <seatGroupRule><Codice>2,31</Codice><Descrizione>Nuovo</Descrizione><Css>sofa</Css></seatGroupRule></seatGroupRules>`);
    await lastValueFrom(svc.currentInfo);
    expect(rule(2)).toEqual({ code: '1, 2', description: 'Posto_Standard', css: 'group-standard-table' });
    expect([rule(31)?.css, rule(3)]).toEqual(['GROUP_NOT_MAPPED_IN_VYX', null]);

    simulator.faults.clear();
    answerWith('<seatGroupRules><seatGroupRule Codice="3" Descrizione="P" Css="premium"/></seatGroupRules>');
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 30_000);
    await lastValueFrom(svc.currentInfo);
    await lastValueFrom(svc.currentInfo);
    vi.restoreAllMocks();
    expect([rule(3)?.css, rule(2), askedIds().length]).toEqual(['group-premium', null, 2]);
  });
});
