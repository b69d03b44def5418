/** Runs once before the tests, so that a new clone can start with any of them. */
export { buildProtoAndMissingContent as setup } from '../../tools/run/builds';
