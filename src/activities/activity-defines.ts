export const ActivityEvent = {
  /** The player takes part in an event's pass from now on. */
  PassCardParticipate: 'pass_card_participate',
} as const;

declare module '../core/event-name' {
  interface EventPayloads {
    [ActivityEvent.PassCardParticipate]: [];
  }
}
