// The server makes the ids of its mails by this file too.

const GIFT = 'gift-';

export const mailIdOf = (uid: string, occasion: string): string => `${uid}-${occasion}`;

/** Of the mail that brings what the server gave with that version of the record, should it get lost. */
export const giftOccasion = (version: number): string => `${GIFT}${version}`;

export const isOfGift = (mailId: string): boolean => mailId.includes(`-${GIFT}`);
