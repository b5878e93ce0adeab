import 'fake-indexeddb/auto';
import { Language } from '~/config/language';
import { AppTheme, PushFlag } from '~/models/device/device-settings';
import { StorageKey } from '~/models/device/storage-key';
import { KeyValueStore } from './key-value-store';
import { DEFAULT_SETTINGS, SettingsSvc } from './settings-svc';
import { StoredRecord } from './stored-record';

describe('StoredRecord', () => {
  let storage: KeyValueStore;
  const stored = () => storage.get(StorageKey.DeviceSettings);

  beforeEach(async () => {
    storage = new KeyValueStore();
    await storage.remove(StorageKey.DeviceSettings);
  });

  it('gives a record of an older release its new fields, and leaves the others alone', async () => {
    const older = { theme: null, language: 'en', os: 'ios', release: { version: '1.2.0' }, push_flags: {} };
    await storage.set(StorageKey.DeviceSettings, older);

    const settings = new SettingsSvc(storage, DEFAULT_SETTINGS);
    await settings.load();

    expect(settings.currentData).toEqual({ ...older, lastRatingTS: 0 });
    expect(await stored()).toEqual({ ...older, lastRatingTS: 0 });
  });

  it('does not write again what is whole', async () => {
    const whole = { ...DEFAULT_SETTINGS, later: 'field' };
    await storage.set(StorageKey.DeviceSettings, whole);
    const write = vi.spyOn(storage, 'set');

    const settings = new SettingsSvc(storage, DEFAULT_SETTINGS);
    expect(await settings.load()).toEqual(whole);
    expect(write).not.toHaveBeenCalled();
  });

  it('takes the defaults for fields of another kind', async () => {
    const damaged = { theme: 1, language: ['en'], release: {}, push_flags: null, lastRatingTS: 5, later: 'field' };
    await storage.set(StorageKey.DeviceSettings, damaged);
    const settings = new SettingsSvc(storage, DEFAULT_SETTINGS);
    expect(await settings.load()).toEqual({ ...DEFAULT_SETTINGS, lastRatingTS: 5, later: 'field' });

    await storage.set(StorageKey.DeviceSettings, 'no record');
    expect(await settings.load()).toEqual(DEFAULT_SETTINGS);
  });

  it('gives up a record that its readers cannot use', async () => {
    class Marks extends StoredRecord<{ marks: readonly { code: string }[] | null }> {
      protected readonly LOCAL_KEY = StorageKey.DeviceSettings;
      protected override rehearse = () => this.current()?.marks?.forEach(({ code }) => code.trim());
    }
    await storage.set(StorageKey.DeviceSettings, { marks: [{ code: 'a' }, null] });
    const marks = new Marks(storage, { marks: null });
    expect([await marks.load(), marks.current(), await stored()]).toEqual(Array(3).fill({ marks: null }));
  });

  it('replaces the record at a change, so that neither the defaults nor an earlier reader see it', async () => {
    const settings = new SettingsSvc(storage, DEFAULT_SETTINGS);
    expect(settings.language()).toBe(Language.IT);
    const first = await settings.load();
    expect(first.push_flags).not.toBe(DEFAULT_SETTINGS.push_flags);

    const flags = settings.updatePushFlags([
      { key: PushFlag.Operative, val: true },
      { key: PushFlag.Commerciali, val: false },
    ]);
    await Promise.all([flags, settings.merge({ language: Language.EN }), settings.setValue('theme', AppTheme.Dark)]);

    expect(first).toEqual(DEFAULT_SETTINGS);
    expect(settings.language()).toBe(Language.EN);
    expect(settings.current()).toMatchObject({ theme: 'dark', push_flags: { operative: true, commercial: false } });
    expect(await stored()).toEqual(settings.currentData);
  });

  it('refuses a change before the record is loaded, which would overwrite what is stored', async () => {
    await storage.set(StorageKey.DeviceSettings, { language: 'en' });
    await expect(new SettingsSvc(storage, DEFAULT_SETTINGS).merge({ os: 'ios' })).rejects.toThrow(
      'before it has been loaded',
    );
    expect(await stored()).toEqual({ language: 'en' });
  });

  it('tells a later release from the same and an earlier one', async () => {
    const settings = new SettingsSvc(storage, DEFAULT_SETTINGS);
    await settings.load();
    const answers: boolean[] = [];
    for (const version of ['2.10.0', '2.10.0', '2.9.0']) answers.push(await settings.updateReleaseInfo(version, '150'));

    expect(answers).toEqual([true, false, false]);
    expect(await settings.getValue('release')).toEqual({ version: '2.9.0', build: '150' });
  });
});
