/** The fields of a model, without its operations. */
export type FieldsOf<T> = { [K in keyof T as T[K] extends (...args: never[]) => unknown ? never : K]: T[K] };

/**
 * A model that can be built from a plain record. A derived class sets its defaults as fields and
 * calls `assign` in its own constructor: called from here, the defaults would overwrite the record.
 */
export abstract class BaseModel {
  /** Copies all fields of the record, also those that the model does not declare. Nested records are taken as they are. */
  assign(record?: object | null): void {
    Object.assign(this, record);
  }

  /** The model's own fields as a plain record, ready for a request body. */
  toPlainObj(): FieldsOf<this> {
    return { ...this };
  }
}
