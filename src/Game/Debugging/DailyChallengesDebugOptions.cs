namespace Lexora.Services;

/// <summary>
/// Debug options that start the daily challenge of any date, or complete all but two days of a month.
/// </summary>
public sealed class DailyChallengesDebugOptions : IDebugOptions
{
    private const string Group = "Daily Challenges";

    public int TestLevel { get; set; } = 1;

    public int TestDay { get; set; } = VexDateTime.LocalNow.Day;

    public int TestMonth { get; set; } = VexDateTime.LocalNow.Month;

    public int TestYear { get; set; } = VexDateTime.LocalNow.Year;

    public IEnumerable<DebugOption> Options =>
        [
            new DebugAction(Group, "Complete Test Month Challenges", 3, CompleteMonth),
            Number("Test Level", 4, 500, TestLevel, value => TestLevel = value),
            new DebugAction(Group, "Play Test Level", 4, PlayTestLevel) { HidesPanel = true },
            Number("Test Day", 5, 31, TestDay, value => TestDay = value),
            Number("Test Month", 5, 12, TestMonth, value => TestMonth = value),
            Number("Test Year", 5, 2100, TestYear, value => TestYear = value),
        ];

    private static DebugField Number(string label, int sort, int last, int value, Action<int> changed) =>
        new(Group, label, sort, () => Stepper.Build(Box.Sized(320, 72), 1, last, value, changed));

    private void CompleteMonth()
    {
        DailyChallengeManager.Instance.TestCompleteAllMonthChallenges(TestMonth, TestYear);
        DebugService.ShowMessage($"Only the first and the last day of {TestMonth}/{TestYear} are left");
    }

    private void PlayTestLevel() =>
        DailyChallengeManager.Instance.TestPlayLevel(
            TestLevel,
            Math.Min(TestDay, DateTime.DaysInMonth(TestYear, TestMonth)),
            TestMonth,
            TestYear
        );
}
