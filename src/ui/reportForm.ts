/** What the player writes about somebody he reports. */
export interface ReportForm {
  playerReporting: string;
  reasonForReport: string;
  /** What is typed goes to the reason, not to the name. */
  reportBox2Selected: boolean;
}

export const newReportForm = (): ReportForm => ({
  playerReporting: "",
  reasonForReport: "",
  reportBox2Selected: false,
});
