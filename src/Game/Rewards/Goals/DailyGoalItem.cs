/*
 * Draws a daily goal in three layouts. BuildCompact and BuildExpanded each create an item, place
 * the parts it needs and leave the progress blank until Show is called with the task and the
 * current count. BuildNamed creates no item, so its row has nothing to update later. Icon and
 * title are fixed when a row is built, and Show changes only the tick, count, glow and bar.
 */
namespace Lexora.DailyGoals;

/// <summary>Shows one daily goal, either compact or with its title and a progress bar.</summary>
public sealed class DailyGoalItem : Component
{
    /// <summary>
    /// Limits only the printed count. The tick, glow and bar work with the unclamped value.
    /// </summary>
    private const int MaxDisplayedProgress = 999_999;

    private readonly Label progress = new("", TextStyles.Title with { Size = 42 });
    private readonly SceneObject tickObject = new("Tick")
    {
        new Shape(Bodies.Flat(Palette.Leaf)),
        new SceneObject("Sign") { Box.Stretch(12, 12, 12, 12), new Picture("tick", SKColors.White) },
    };
    private readonly Slider bar = new() { From = Slider.End.Reading, Track = Mode.Normal.BarTrack };

    /// <summary>Light around the bar of a goal that the player has exceeded.</summary>
    private readonly SceneObject glow = new("Glow")
    {
        Box.At(124, 60, 490, 28),
        new Shape(Bodies.Flat(Palette.Reached) with { Glow = new(0, 14, Palette.Sun, Grow: 5) }),
    };
    private readonly Caption title = new();

    private DailyGoalItem() { }

    /// <summary>
    /// Set only by BuildCompact. Show reads it to decide whether the tick replaces the count or
    /// appears together with it.
    /// </summary>
    private bool IsCompact { get; init; }

    /// <summary>Builds the compact form with icon and count.</summary>
    /// <param name="index">Position in reading direction, starting at 0.</param>
    public static SceneObject BuildCompact(DailyGoalTask task, int index)
    {
        // The bar, glow and title are not put into this tree. Show still sets the bar and glow,
        // which changes nothing visible in the compact form.
        var item = new DailyGoalItem { IsCompact = true };
        var count = new SceneObject("Count") { Box.Square(0), item.progress };
        item.tickObject.Box.Size = new(52, 52);
        item.tickObject.Box.Anchor = Anchor.Center;
        // Goals are 196 wide and placed in steps of 206, which leaves a gap of 10: index 2 starts
        // at 412.
        return RightToLeftMirror.AddTo(
            new("Goal")
            {
                Box.At(index * 206, 22, 196, 84),
                item,
                new Line { Text = count, Spacing = 14 },
                Icon(task.type, 84),
                count,
                item.tickObject,
            }
        );
    }

    /// <summary>Builds the row for the expanded panel, with title and progress bar.</summary>
    public static SceneObject BuildExpanded(DailyGoalTask task)
    {
        var item = new DailyGoalItem();
        var icon = Icon(task.type, 96);
        icon.Box.Anchor = Anchor.Left;
        icon.Box.Position = Vector2.Zero;
        // The target is written into the title here and not refreshed by Show, so Show must get a
        // task with the same type and target as the one passed here.
        item.title.Words = Format(task);
        item.tickObject.Box.Size = new(48, 48);
        item.tickObject.Box.Anchor = Anchor.Left;
        // Centres the tick horizontally on the count: 671 + 48 / 2 = 695, and the count's box has
        // its centre at 630 + 130 / 2 = 695. Move both together.
        item.tickObject.Box.Position = new(671, 24);
        return new("Goal")
        {
            Box.Sized(760, 96),
            item,
            RightToLeftMirror.AddTo(icon),
            RightToLeftMirror.AddTo(
                new("Title") { Box.At(124, 0, 520, 50), new Label("", TextStyles.Row with { Size = 40 }), item.title }
            ),
            RightToLeftMirror.AddTo(item.glow),
            RightToLeftMirror.AddTo(new("Bar") { Box.At(124, 60, 490, 28), item.bar }),
            RightToLeftMirror.AddTo(new("Count") { Box.At(630, 48, 130, 52), item.progress }),
            RightToLeftMirror.AddTo(item.tickObject),
        };
    }

    /// <summary>Builds a row with icon and title but without progress.</summary>
    public static SceneObject BuildNamed(DailyGoalTask task)
    {
        var icon = Icon(task.type, 84);
        icon.Box.Anchor = Anchor.Left;
        icon.Box.Position = new(36, 0);
        return new("Goal")
        {
            Box.Sized(820, 84),
            RightToLeftMirror.AddTo(icon),
            RightToLeftMirror.AddTo(
                new("Title")
                {
                    Box.Stretch(150, 0, 36, 0),
                    new Label("", TextStyles.Row with { Align = SKTextAlign.Left }),
                    new Caption { Words = Format(task) },
                }
            ),
        };
    }

    /// <summary>
    /// Needs a target above 0, because the bar divides by it. DailyGoalsCollection.BuildTasks keeps
    /// that rule by dropping goals without a positive target. Call this after building and again
    /// whenever the count changes.
    /// </summary>
    public void Show(DailyGoalTask task, int current)
    {
        var isDone = current >= task.target;
        tickObject.Active = isDone;
        // The compact form has room for one of the two, so a finished goal hides its count there.
        // The expanded row keeps the count beside the tick.
        progress.Object.Active = !isDone || !IsCompact;
        // Progress may pass the target: 7 of 5 prints "7/5", fills the bar to 1 and turns the glow
        // on, whereas exactly 5 of 5 fills the bar without a glow.
        progress.Text = $"{Math.Clamp(current, 0, MaxDisplayedProgress)}/{task.target}";
        glow.Active = current > task.target;
        // The cast prevents integer division, which would turn 3 of 4 into 0 instead of 0.75.
        bar.Value = Math.Min(1, (float)current / task.target);
        bar.Fill = isDone ? Palette.Reached : Palette.Moves;
    }

    // Don't use string.Format, because it throws an exception if a remote text contains an unknown placeholder.
    private static string Format(DailyGoalTask task) =>
        (Locally.GetLocal(GetTitleKey(task.type)) ?? "").Replace("{0}", $"{task.target}");

    /// <summary>
    /// TimeSeconds has no arm of its own and uses the default. A new goal type would also get the
    /// time title until it is added here and in Icon.
    /// </summary>
    private static string GetTitleKey(DailyGoalType type) =>
        type switch
        {
            DailyGoalType.Levels => LocallyKeys.DAILY_GOAL_TASK_LEVEL,
            DailyGoalType.HardLevels => LocallyKeys.DAILY_GOAL_TASK_HARDLEVEL,
            DailyGoalType.UseHints => LocallyKeys.DAILY_GOAL_TASK_HINTS,
            DailyGoalType.Categories => LocallyKeys.DAILY_GOAL_TASK_CATEGORY,
            DailyGoalType.Pictures => LocallyKeys.DAILY_GOAL_TASK_PICTURE,
            _ => LocallyKeys.DAILY_GOAL_TASK_TIME,
        };

    /// <summary>
    /// Sets only the size, so callers that need a certain place must set anchor and position
    /// afterwards. TimeSeconds takes the default clock.
    /// </summary>
    private static SceneObject Icon(DailyGoalType type, float size)
    {
        var (picture, shades) = type switch
        {
            DailyGoalType.Levels => ("play", ShadePalette.Lagoon),
            DailyGoalType.HardLevels => ("🌙", ShadePalette.Iris),
            DailyGoalType.UseHints => ("bulb", ShadePalette.Orchid),
            DailyGoalType.Categories => ("categories", ShadePalette.Coral),
            DailyGoalType.Pictures => ("🖼️", ShadePalette.Honey),
            _ => ("clock", ShadePalette.Sky),
        };
        return new("Icon")
        {
            Box.Square(size),
            new Shape(Bodies.Flat(shades.Light)),
            new SceneObject("Picture") { Box.Square(0.56f * size), new Picture(picture, Palette.Ink) },
        };
    }
}
