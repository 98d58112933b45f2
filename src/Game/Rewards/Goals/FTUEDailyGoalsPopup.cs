namespace Lexora.DailyGoals;

/// <summary>Introduces the daily goals, once.</summary>
public sealed class FTUEDailyGoalsPopup : PopUp
{
    public static SceneObject Build()
    {
        var popUp = new FTUEDailyGoalsPopup();
        return popUp.With(Card.Build(
            740,
            Emblem.Build("gift", Glazes.Honey.Light, hasRays: true),
            Card.Title(LocallyKeys.DAILY_GOAL_TITLE, Card.TitleBelowEmblem),
            Card.Text(LocallyKeys.DAILY_GOALS_FTUE_MSG1, 310),
            Card.Text(LocallyKeys.DAILY_GOALS_FTUE_MSG2, 420),
            Card.MainButton(LocallyKeys.CONTINUE, popUp.Close)));
    }

    public override void AppearSound() => AudioService.PlaySFX("daily_goal_splash");
}
