/*
 * Lays out one month as a grid of day cells under its title and progress bar. Build creates the
 * weekday labels and cells once, and Initialize then moves and refills them for whichever month is
 * shown. HandleDaySelected finds its cell from the year and month that Initialize stored, and
 * therefore has to be called after it.
 */
namespace Lexora.DailyChallenge;

/// <summary>
/// The page of a month with its name, the number of completed days, and the days in weeks that start on Sunday.
/// </summary>
public sealed class DailyChallengeMonthView : Component
{
    private const int Week = 7;
    /// <summary>
    /// Six weeks cover the longest case: a month of 31 days that starts on Saturday needs 6 + 31 =
    /// 37 cells, more than the 35 of five weeks.
    /// </summary>
    private const int Cells = 6 * Week;
    /// <summary>
    /// Centre of the first column. The last is at 118 + 6 * 124 = 862, equally far from the other
    /// edge of a page 980 wide, so the mirrored grid covers the same area.
    /// </summary>
    private const float Left = 118;
    private const float Top = 636;

    private static readonly Vector2 Step = new(124, 112);
    private static readonly TextStyle WeekDay = TextStyles.Small with { MaxLines = 1 };

    private readonly List<DailyChallengeDayView> dayViews = [];
    private readonly List<SceneObject> weekDays = [];
    private readonly Label monthLabelText = new("", TextStyles.Title with { Size = 62 });
    private readonly Label completedCountText = new(
        "",
        TextStyles.Row with
        {
            Size = 36,
            Weight = SKFontStyleWeight.ExtraBold,
            Align = SKTextAlign.Center,
        }
    );
    private readonly Slider bar = new()
    {
        From = Slider.End.Reading,
        Track = Palette.ClaySide.Mix(Palette.Paper, 0.45f),
    };
    private readonly SceneObject name;
    private int currentYear;
    private int currentMonth;
    private string? selectedDayKey;

    private DailyChallengeMonthView(float width) =>
        name = new("Month") { Box.At(160, 386, width - 320, 90), monthLabelText };

    /// <summary>The label with the month and the year.</summary>
    public SceneObject Name => name;

    public static SceneObject Build(string name, float width)
    {
        var view = new DailyChallengeMonthView(width);
        var page = new SceneObject(name)
        {
            view,
            new BitmapCache(),
            new SceneObject("Won days")
            {
                Box.At((width - 438) / 2, 268, 438, 56),
                new Shape(Bodies.Flat(Palette.Paper)),
                new SceneObject("Bar") { Box.Stretch(8, 8, 8, 8), view.bar },
                new SceneObject("Count") { view.completedCountText },
            },
            view.name,
        };
        for (var day = 0; day < Week; day++)
        {
            var label = Caption.Build(Box.At(0, 0, Step.X, 50), $"WEEK_DAY_SHORT_{day + 1}", WeekDay);
            view.weekDays.Add(label);
            page.Add(label);
        }

        for (var cell = 0; cell < Cells; cell++)
        {
            var day = DailyChallengeDayView.Build();
            view.dayViews.Add(day.Get<DailyChallengeDayView>()!);
            page.Add(day);
        }

        return page;
    }

    public void Initialize(DailyChallengeMonthData? monthData, int year, int month, string? justCompletedDayKey)
    {
        if (monthData == null)
        {
            Log.Error("[DailyChallengeMonthView] MonthData is null");
            return;
        }

        currentYear = year;
        currentMonth = month;
        // Number of empty cells before the first of the month, since Sunday is 0. A month that
        // starts on Wednesday has 3.
        var offset = (int)new DateTime(year, month, 1).DayOfWeek;
        var today = DailyChallengeManager.GetDateKey(VexDateTime.LocalNow);
        foreach (var (place, view) in dayViews.Index())
        {
            // ElementAtOrDefault returns null for -1 and for places after the last day, which
            // leaves those cells without data. With an offset of 3, place 3 holds days[0].
            var data = monthData.days.ElementAtOrDefault(place < offset ? -1 : place - offset);
            // Integer division gives the row: place 17 is column 3 in row 2, with its centre 636 +
            // 2 * 112 = 860 below the top.
            view.Object.Box.Position = GetCellPosition(place % Week, Top + place / Week * Step.Y);
            // The explicit null check matters: with data?.dayKey, cells without data would match a
            // null justCompletedDayKey.
            view.Initialize(
                data,
                data?.dayKey == today,
                data != null,
                data != null && data.dayKey == justCompletedDayKey
            );
        }

        foreach (var (day, label) in weekDays.Index())
        {
            label.Box.Position = GetCellPosition(day, 550);
        }

        monthLabelText.Text = $"{DailyChallengeManager.GetMonthName(month)} {EventParameters.ToInvariantString(year)}";
        completedCountText.Text = $"{monthData.CompletedDays}/{monthData.days.Count}";
        bar.Value = (float)monthData.CompletedDays / monthData.days.Count;
    }

    /// <summary>
    /// Needs at least one active day, since Aggregate without a seed throws on an empty sequence.
    /// </summary>
    public SKRect Days =>
        dayViews
            .Where(static view => view.Object.Active)
            .Select(static view => view.Box.CanvasRect)
            .Aggregate(SKRect.Union);

    public void HandleDaySelected(string dayKey)
    {
        selectedDayKey = dayKey;
        if (DailyChallengeManager.ParseDateKey(dayKey, out var year, out var month, out var day))
        {
            var offset = (int)new DateTime(currentYear, currentMonth, 1).DayOfWeek;
            // With an offset of 3, the 15th is at place 17. A day in another month gives -1, which
            // matches no cell and so clears the highlight.
            var selected = (year, month) == (currentYear, currentMonth) ? offset + day - 1 : -1;
            foreach (var (place, view) in dayViews.Index())
            {
                view.SetSelected(place == selected);
            }
        }
    }

    /// <summary>Returns the position of a weekday. In right-to-left languages weeks start on the right.</summary>
    private static Vector2 GetCellPosition(int day, float middle) =>
        new(Left + (Locally.IsRightToLeft ? Week - 1 - day : day) * Step.X, -middle);
}
