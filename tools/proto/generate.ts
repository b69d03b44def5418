/*
 * Turns .proto files into the text of a JavaScript module and of its type declarations; writing
 * them to disk is left to the caller. protobufjs parses the files into one namespace, whose
 * messages and enums are then printed twice. The module holds a compact description of the fields,
 * from which `defineMessages` makes the classes when it is loaded. The declarations carry the
 * types and the comments of the .proto files.
 */
import { join } from 'node:path';
import protobuf from 'protobufjs';

const packageName = 'pbMsg';

/**
 * A type that isn't listed here is taken for a message by `declaredType`. 64-bit integers become
 * `number`, which is exact only up to 2 ** 53.
 */
const typeNames: Readonly<Record<string, string>> = {
  int32: 'number',
  uint32: 'number',
  int64: 'number',
  uint64: 'number',
  double: 'number',
  bool: 'boolean',
  string: 'string',
  bytes: 'Uint8Array',
};

/**
 * Reads the given .proto files, whose paths are relative to `source`. Returns the namespace with
 * all messages and enums.
 */
export function readProto(source: string, files: string[]): protobuf.Namespace {
  const root = new protobuf.Root();
  // Resolves imports between .proto files from `source` too, not from the folder of the importing
  // file.
  root.resolvePath = (_, path) => join(source, path);
  // Without `keepCase`, protobufjs would change names like `user_id` to `userId`.
  // `alternateCommentMode` makes it keep ordinary `//` comments as well, which end up in the
  // declarations.
  root.loadSync(files, { keepCase: true, alternateCommentMode: true });
  root.resolveAll();
  return root.lookup(packageName) as protobuf.Namespace;
}

/** Returns the code of a module with all message classes and enums, and its type declarations. */
export function generate(source: string, files: string[]) {
  const { nestedArray } = readProto(source, files);
  const messages = nestedArray.filter((part) => part instanceof protobuf.Type);
  const enums = nestedArray.filter((part) => part instanceof protobuf.Enum);
  return {
    declarations: generateDeclarations(messages, enums),
    module: generateModule(messages, enums),
  };
}

function generateModule(messages: protobuf.Type[], enums: protobuf.Enum[]): string {
  const schema = messages.map((message) => `  ${message.name}: '${describeFields(message)}',`);
  const values = enums.map((set) => `  ${set.name}: ${JSON.stringify(set.values)},`);
  return [
    "import { defineEnums, defineMessages } from '../messages/define-messages';",
    `export const ${packageName} = {`,
    '...defineMessages({',
    ...schema,
    '}),',
    '...defineEnums({',
    ...values,
    '}),',
    '};',
    '',
  ].join('\n');
}

/** Returns the fields of a message in the format of `Schema`, which the game reads in `Layout`. */
function describeFields(message: protobuf.Type): string {
  let last = 0;
  return fieldsOf(message)
    .map(({ id, name, type, repeated }) => {
      // An id is written only if it doesn't follow the one before, which needs the fields in order
      // of id. Fields a, b and c with ids 1, 2 and 5 give `a int32,b *string,c bool 5`; a field
      // with id 6 after them would again have no number.
      const number = id === last + 1 ? '' : ` ${id}`;
      last = id;
      return `${name} ${repeated ? '*' : ''}${type}${number}`;
    })
    .join(',');
}

function generateDeclarations(messages: protobuf.Type[], enums: protobuf.Enum[]): string {
  return [
    "import type { MessageClass } from '../messages/message-class';",
    '',
    `export namespace ${packageName} {`,
    ...messages.flatMap((message) => [
      ...docComment(message.comment, '  '),
      `  interface ${message.name} {`,
      ...fieldsOf(message).flatMap((field) => [
        ...docComment(field.comment, '    '),
        `    ${field.name}: ${declaredType(field)};`,
      ]),
      '  }',
      `  const ${message.name}: MessageClass<${message.name}>;`,
    ]),
    ...enums.flatMap((set) => [
      ...docComment(set.comment, '  '),
      `  enum ${set.name} {`,
      ...Object.keys(set.values).flatMap((name) => [
        ...docComment(set.comments[name] ?? null, '    '),
        `    ${name} = ${set.values[name]},`,
      ]),
      '  }',
    ]),
    '}',
    '',
  ].join('\n');
}

function declaredType(field: protobuf.Field): string {
  const name = typeNames[field.type];
  if (field.repeated) return `${name ?? field.type}[]`;
  // A single message can be absent, so its type includes `null`. Scalars and lists don't.
  return name ?? `${field.type} | null`;
}

function fieldsOf(message: protobuf.Type): protobuf.Field[] {
  // Sorts a copy, so the array that belongs to protobufjs keeps its order.
  return message.fieldsArray.toSorted((a, b) => a.id - b.id);
}

function docComment(text: string | null, indent: string): string[] {
  // Returns an empty list if there is no comment, so that spreading it adds no line.
  return text ? [`${indent}/** ${text.replaceAll('\n', ' ')} */`] : [];
}
