import { ProductCatalogue, ProductClass, setProductTexts } from './product-catalogue';

describe('ProductCatalogue', () => {
  it('takes its texts after the store has frozen a row', () => {
    const row = Object.freeze(ProductCatalogue.find(({ key }) => key === ProductClass.Brenvik2)!);
    setProductTexts(ProductClass.Brenvik2, { shortDescription: 'A room', description: 'A room of your own' });
    expect(row.description).toBe('A room of your own');
    expect({ ...row, name: 'Brenvik' }).toMatchObject({ name: 'Brenvik', shortDescription: 'A room' });
  });
});
