/** Runs the tests on devices at home, west and east of Italy. */
export function describeInEveryZone(title: string, tests: () => void): void {
  describe.each(['Europe/Rome', 'America/New_York', 'Asia/Tokyo'])(`${title}, on a device in %s`, (zone) => {
    const zoneBefore = process.env['TZ'];
    beforeAll(() => {
      process.env['TZ'] = zone;
      expect(Intl.DateTimeFormat().resolvedOptions().timeZone).toBe(zone);
    });
    afterAll(() => {
      if (zoneBefore === undefined) delete process.env['TZ'];
      else process.env['TZ'] = zoneBefore;
    });
    tests();
  });
}
