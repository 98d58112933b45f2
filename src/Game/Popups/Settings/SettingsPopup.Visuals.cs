namespace Lexora.Popups;

/// <content>The popup's content.</content>
public sealed partial class SettingsPopup
{
    private readonly SettingTile soundToggle;
    private readonly SettingTile musicToggle;
    private readonly SettingTile hapticsToggle;
    private readonly SettingTile remindersToggle;

    /// <summary>The row of switches.</summary>
    private readonly SceneObject tiles = new("Switches")
    {
        Box.Sized(820, 280),
        new Line { Spacing = 20 },
    };
    private readonly SceneObject languageName = ListRow.Value("");
    private readonly SceneObject languageSelectButton;

    /// <summary>Rows below the switches, from top to bottom, with the conditions under which they are shown.</summary>
    private readonly (SceneObject Button, Func<bool> IsOffered)[] rows;

    private readonly SceneObject restartButton;
    private readonly SceneObject homeButton;
    private readonly SceneObject player = PlayerIdSection.Build();
    private readonly SceneObject question;
    private readonly RestartTooltip restartTooltip;

    private SettingsPopup()
    {
        soundToggle = AddSwitch("sound", LocallyKeys.SOUNDS, SwitchSound);
        musicToggle = AddSwitch("music", LocallyKeys.MUSIC, SwitchMusic);
        hapticsToggle = AddSwitch("haptics", LocallyKeys.HAPTICS, SwitchHaptics);
        remindersToggle = AddSwitch("bell", LocallyKeys.NOTIFICATIONS, SwitchReminders);
        languageSelectButton = Row("🌐", LocallyKeys.SELECT_LANGUAGE, OnLanguageSelectButtonClicked, languageName);
        rows =
        [
            (languageSelectButton, () => AreLanguagesOffered),
            (Row("mail", LocallyKeys.SUPPORT, OnContactSupportButtonClicked), static () => true),
            (Row("shield", LocallyKeys.PRIVACY_SETTINGS, OnPrivacyButtonClicked), static () =>
                ShouldShowPrivacyButton(Consent.IsTcf, Consent.IsUsa)
            ),
        ];
        restartButton = Button.Build(
            Card.HalfWidthBox(147),
            LocallyKeys.RESTART,
            OnRestartButtonClicked,
            SurfaceStyle.Porcelain,
            "restart",
            isHalf: true
        );
        homeButton = Button.Build(
            Card.HalfWidthBox(147),
            LexoraKeys.HOME,
            OnHomeButtonClicked,
            SurfaceStyle.Porcelain,
            "home",
            isHalf: true
        );
        var smallPrint = new Group();
        player.Add(smallPrint);
        question = RestartTooltip.Build([restartButton], smallPrint);
        restartTooltip = question.Get<RestartTooltip>()!;
    }

    public SettingPopupType SettingPopupType { get; private init; }

    public static SceneObject BuildSettings() => Build(SettingPopupType.Settings);

    public static SceneObject BuildPause() => Build(SettingPopupType.Pause);

    /// <summary>Hides the confirmation for restarting the level when the player clicks next to the buttons.</summary>
    public override void OnPointerClick(PointerEvent press) => restartTooltip.Hide();

    private static SceneObject Build(SettingPopupType type)
    {
        var popUp = new SettingsPopup { SettingPopupType = type };
        var ways = Card.Pair(185, popUp.restartButton, popUp.homeButton);
        var resume = Button.Build(Box.Sized(820, 148, Anchor.Bottom), LocallyKeys.CONTINUE_PLAYING, popUp.CloseClicked);
        var resumeRow = new SceneObject("Resume") { Box.Sized(820, 167), resume };
        resumeRow.Active = ways.Active = popUp.IsPause;
        var close = Card.CloseButton(popUp.CloseClicked);
        (popUp.IsPause ? resume : close).Get<Button>()!.IsInitialSelection = true;
        return popUp.BuildTree(
            Card.Rows(
                170,
                16,
                [
                    Card.Title(popUp.IsPause ? LocallyKeys.PAUSE : LocallyKeys.SETTINGS),
                    close,
                    popUp.tiles,
                    .. popUp.rows.Select(static row => row.Button),
                    resumeRow,
                    ways,
                    popUp.player,
                ]
            ),
            popUp.question
        );
    }

    private static SceneObject Row(string icon, string text, Action clicked, params SceneObject[] end) =>
        ListRow.Build(Box.Sized(820, 116), icon, text, clicked, end);

    private SettingTile AddSwitch(string icon, string text, Action<bool> changed)
    {
        var tile = SettingTile.Build(icon, text, changed);
        tiles.Add(tile);
        return tile.Get<SettingTile>()!;
    }

    /// <summary>Adapts the width of the switches to their number.</summary>
    private void FitSwitches()
    {
        var shown = tiles.Children.Where(static tile => tile.Active).ToArray();
        var room = (tiles.Box.Size.X + tiles.Get<Line>()!.Spacing) / shown.Length - tiles.Get<Line>()!.Spacing;
        foreach (var tile in shown)
        {
            tile.Box.Size = new(Math.Min(SettingTile.Width, room), tile.Box.Size.Y);
        }
    }

    private void UpdateTexts()
    {
        player.Get<PlayerIdSection>()!.Refresh();
        var language = Languages.GetLanguageData(Locally.SelectedLanguage);
        languageName.Get<Caption>()!.Words = language?.name ?? "";
        languageSelectButton.Find<Picture>(includeInactive: true)!.Name = language?.flag ?? "";
    }
}
