/** The stalls above the boards. */
export const orderTexts = {
  task_deliver: '交付',
  task_unclaimed: '待领取',
  task_build: '建造',
  task_to_cup: '去海滩',
  task_to_chef: '去厨房',
  task_no_tasks: '建造更多家具以获得更多任务。',
};
