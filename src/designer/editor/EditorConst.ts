/** What the listeners of the editor's bus are told. */
export const EditorConst = {
  TYPE_TEXT: 'text',
  TYPE_IMAGE: 'image',
  LISTENER_OPER_CREATED: 'created',
  /** A component was tapped. */
  LISTENER_OPER_FOCUS: 'focus',
  /** A selection ends, or passes to another component. */
  LISTENER_OPER_BLUR: 'blur',
  /** The edit handle of a text was touched. */
  LISTENER_OPER_EDIT: 'edit',
  LISTENER_OPER_DELETE: 'delete',
} as const
