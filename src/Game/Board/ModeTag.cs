namespace Lexora.Gameplay.Grid;

/// <summary>The small sign on the edge of the tray that names the kind of level.</summary>
public sealed class ModeTag(Label label, string key) : Component
{
    private const float Height = 42;

    public static SceneObject Build(LevelModeUI kind)
    {
        var key = kind switch
        {
            LevelModeUI.Hard => LocallyKeys.HARD,
            LevelModeUI.Emoji => LocallyKeys.EMOJI_LEVEL,
            LevelModeUI.Color => LocallyKeys.COLOR_LEVELS,
            LevelModeUI.DailyChallenge => LocallyKeys.DAILY_CHALLENGE_TITLE,
            _ => "",
        };
        if (key.Length == 0)
        {
            return new("No tag");
        }

        var mode = Mode.Of(kind);
        var label = new Label("", TextStyles.Tag with { Fill = mode.TagText });
        return new("Tag")
        {
            new Box { Anchor = Anchor.Top with { Pivot = new(0.5f) }, Position = new(0, 4), Size = new(0, Height) },
            new Shape(Bodies.Flat(mode.Tag)),
            new ModeTag(label, key),
            label,
        };
    }

    protected override void OnCreated() => Locally.Follow(Show);

    protected override void OnDestroyed() => Locally.Unfollow(Show);

    private void Show()
    {
        label.Text = Locally.GetLocal(key).InCapitals();
        Box.Size = new(TextLayout.Measure(label.Text, label.Style).Width + Height, Height);
    }
}
