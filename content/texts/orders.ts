/** Texts of the strip of order cards above the boards. */
export const orderTexts = {
  task_deliver: '交付',
  task_unclaimed: '待领取',
  task_build: '建造',
  task_to_cup: '去杯赛',
  task_to_chef: '去厨房',
  task_no_tasks: '建造更多家具以获得更多任务。',
  board_order_title: '从仓库取货',
  board_order_question: '棋盘上还差这些，从仓库里拿吗？',
  board_order_cancel: '再想想',
  board_order_confirm: '取出交付',
};
