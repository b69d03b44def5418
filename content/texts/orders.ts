/** The stalls above the boards. */
export const orderTexts = {
  task_deliver: '交付',
  task_unclaimed: '待领取',
  task_build: '建造',
  task_no_tasks: '建造更多家具以获得更多任务。',
};
