namespace Lexora.Popups;

/// <summary>Lets players refuse the sale of their data where they have the right to.</summary>
public sealed class DoNotSellPopup : PopUp
{
    private const string LogTag = UCConsentService.CONSENT_LOG_TAG;

    private static readonly string[] Steps =
    [
        LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_MANAGE_SETTINGS_DESCRIPTION_PART1,
        LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_MANAGE_SETTINGS_DESCRIPTION_PART2,
        LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_MANAGE_SETTINGS_DESCRIPTION_PART3,
        LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_MANAGE_SETTINGS_DESCRIPTION_PART4,
    ];

    private readonly SceneObject doNotSellToggle;
    private IDoNotSellFlagProvider? provider;

    private DoNotSellPopup() => doNotSellToggle = Switch.Build(Box.Sized(124, 88), isOn: false, OnToggle);

    private static IDoNotSellFlagModifier? Modifier => UCConsentService.Instance.DnsModifier;

    private Switch Toggle => doNotSellToggle.Get<Switch>()!;

    public static SceneObject Build()
    {
        var popUp = new DoNotSellPopup();
        var heading = TextStyles.Row with { Align = SKTextAlign.Center };
        var choice = new SceneObject("Choice")
        {
            Box.Sized(820, 0),
            new Shape(Bodies.Flat(Palette.Panel, 40)),
            new Stack { Vertical = true, FitsContent = true, Padding = new(0, 10, 0, 24) },
            ListRow.Build(Box.Sized(820, 120), "", LocallyKeys.DO_NOT_SELL_POPUP_DO_NOT_SELL_OPTION_LABEL, null, popUp.doNotSellToggle),
            Paragraph.Build(740, LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_DO_NOT_SELL_OPTION_DESCRIPTION, TextStyles.Small with { IsEven = true }),
        };
        return popUp.With(Card.Rows(
            170,
            22,
            [
                Card.Title(LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_PRIVACY_TITLE),
                Card.CloseButton(popUp.CloseClicked),
                Paragraph.Build(780, LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_PRIVACY_DESCRIPTION),
                Paragraph.Build(780, LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_PERSONALIZED_ADS_TITLE, heading),
                Paragraph.Build(780, LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_PERSONALIZED_ADS_DESCRIPTION),
                choice,
                Paragraph.Build(780, LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_MANAGE_SETTINGS_TITLE, heading),
                .. Steps.Select(static (step, place) => Step(place + 1, step)),
            ]));
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        provider = UCConsentService.Instance.DnsProvider;
        if (provider == null)
        {
            Toggle.Interactable = false;
            Log.Warning($"{LogTag} DoNotSellPopup opened but provider is null - toggle left untouched");
            return;
        }

        provider.OnDoNotSellChanged += Show;
        var canModify = Modifier?.CanModify == true;
        Log.Info($"{LogTag} DoNotSellPopup opened - DoNotSell: {Flag(provider.DoNotSell)}, CanModify: {canModify} "
            + "(false = greyed out; needs USA + personalized ads)");
        Toggle.SetIsOnWithoutNotify(provider.DoNotSell == true);
        Toggle.Interactable = canModify;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        provider?.OnDoNotSellChanged -= Show;
    }

    private static SceneObject Step(int number, string text) => new("Step")
    {
        Box.Sized(820, 92),
        new Shape(Bodies.Flat(Palette.Panel, 32)),
        new SceneObject("Number") { Box.At(26, 18, 56, 56), new Shape(Bodies.Flat(Palette.Paper)), new Label($"{number}", TextStyles.Badge with { Fill = Palette.Ink }) },
        Caption.Build(Box.At(108, 6, 690, 80), text, TextStyles.Small with { Fill = Palette.Ink, Align = SKTextAlign.Left, Lines = 2 }),
    };

    private static string Flag(bool? value) => value?.ToString() ?? "null";

    private void OnToggle(bool value)
    {
        // The switch also tells its state when it appears.
        if (provider == null || provider.DoNotSell == value)
        {
            Log.Info($"{LogTag} Toggle -> {value} ignored - already at that value");
            return;
        }

        Log.Info($"{LogTag} User toggled DoNotSell -> {value}, calling UpdateDoNotSellFlag()");
        Modifier?.UpdateDoNotSellFlag(value, forceUpdate: false);
    }

    private void Show(bool doNotSell)
    {
        Log.Info($"{LogTag} DoNotSell changed to {doNotSell} - syncing popup toggle (module sends do_not_sell_status_changed)");
        Toggle.SetIsOnWithoutNotify(doNotSell);
        Toggle.Interactable = Modifier?.CanModify == true;
    }
}
