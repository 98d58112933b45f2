namespace Lexora.DailyGoals;

/// <summary>Introduces the daily goals by showing today's goals. It is only shown once.</summary>
public sealed class FTUEDailyGoalsPopup : PopUp
{
    private const float Padding = 28;
    private const float Spacing = 20;

    private readonly SceneObject goals = new("Goals")
    {
        Box.Sized(820, 0),
        new Stack { IsVertical = true, Spacing = Spacing },
    };

    public static SceneObject Build()
    {
        var popUp = new FTUEDailyGoalsPopup();
        popUp.goals.Add(new SceneObject("Panel") { new IgnoreLayout(), new Shape(Bodies.Flat(Palette.Panel, 44)) });
        return popUp.BuildTree(
            Card.Rows(
                156,
                28,
                Emblem.Build("gift fern", ShadePalette.Honey.Light),
                Caption.Build(Box.Sized(820, 100), LocallyKeys.DAILY_GOAL_TITLE, TextStyles.Title),
                Paragraph.Build(780, LocallyKeys.DAILY_GOALS_FTUE_MSG1),
                popUp.goals,
                Paragraph.Build(780, LocallyKeys.DAILY_GOALS_FTUE_MSG2),
                Button.Build(Box.Sized(820, 148), LocallyKeys.CONTINUE, popUp.Close)
            )
        );
    }

    public override void AppearSound() => AudioService.PlaySFX("daily_goal_splash");

    protected override void OnEnabled()
    {
        base.OnEnabled();
        foreach (var previous in goals.Children.Skip(1).ToArray())
        {
            previous.DestroyNow();
        }

        var rows = DailyGoalsManager.Instance.Tasks.Select(DailyGoalItem.BuildNamed).ToList();
        rows.ForEach(goals.Add);
        goals.Box.Size = new(820, rows.Sum(static row => row.Box.Height + Spacing) - Spacing + (2 * Padding));
    }
}
