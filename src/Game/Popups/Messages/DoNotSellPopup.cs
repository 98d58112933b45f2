namespace Lexora.Popups;

/// <summary>Lets players opt out of the sale of their data where the law gives them this right.</summary>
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
    private readonly SceneObject explanation = Paragraph.Build(
        740,
        LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_DO_NOT_SELL_OPTION_DESCRIPTION,
        TextStyles.Small with
        {
            IsBalanced = true,
            Align = SKTextAlign.Left,
        }
    );
    private IDoNotSellFlagProvider? provider;

    private DoNotSellPopup() => doNotSellToggle = TouchArea.Enlarge(ToggleButton.Build(Box.Sized(124, 88), OnToggle));

    private static IDoNotSellFlagModifier? Modifier => UCConsentService.Instance.DnsModifier;

    private ToggleButton Toggle => doNotSellToggle.Get<ToggleButton>()!;

    public static SceneObject Build()
    {
        var popUp = new DoNotSellPopup();
        var label = Caption.Build(
            Box.Square(0),
            LocallyKeys.DO_NOT_SELL_POPUP_DO_NOT_SELL_OPTION_LABEL,
            TextStyles.Row with
            {
                MaxLines = 2,
                IsBalanced = true,
            }
        );
        var choice = new SceneObject("Choice")
        {
            Box.Sized(820, 0),
            new Shape(Bodies.Flat(Palette.Panel, 40)),
            new Stack
            {
                IsVertical = true,
                FitsContent = true,
                Spacing = 8,
                Padding = new(0, 22, 0, 28),
            },
            new("Row")
            {
                Box.Sized(740, 112),
                new Line
                {
                    Text = label,
                    IsSpread = true,
                    Spacing = 24,
                },
                label,
                popUp.doNotSellToggle,
            },
            popUp.explanation,
        };
        return popUp.BuildTree(
            Card.Rows(
                170,
                40,
                Card.Title(LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_PRIVACY_TITLE),
                Card.CloseButton(popUp.CloseClicked),
                Paragraph.Build(780, LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_PRIVACY_DESCRIPTION),
                Section(
                    24,
                    LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_PERSONALIZED_ADS_TITLE,
                    Paragraph.Build(780, LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_PERSONALIZED_ADS_DESCRIPTION),
                    choice
                ),
                Section(
                    14,
                    LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_MANAGE_SETTINGS_TITLE,
                    [.. Steps.Select(static (step, place) => Step(place + 1, step))]
                )
            )
        );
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

        Subscribe(Show, on => provider.OnDoNotSellChanged += on, off => provider.OnDoNotSellChanged -= off);
        var canModify = Modifier?.CanModify == true;
        Log.Info(
            $"{LogTag} DoNotSellPopup opened - DoNotSell: {UCConsentService.FormatFlag(provider.DoNotSell)}, CanModify: {canModify} "
                + "(false = greyed out; needs USA + personalized ads)"
        );
        Toggle.SetIsOn(provider.DoNotSell == true, instant: true);
        Lock(!canModify);
    }

    private static SceneObject Section(float spacing, string title, params SceneObject[] rows)
    {
        var section = new SceneObject("Section")
        {
            Box.Sized(820, 0),
            new Stack
            {
                IsVertical = true,
                FitsContent = true,
                Spacing = spacing,
            },
            Paragraph.Build(780, title, TextStyles.Row with { Align = SKTextAlign.Center }),
        };
        Array.ForEach(rows, section.Add);
        return section;
    }

    private static SceneObject Step(int number, string text)
    {
        var words = Caption.Build(
            Box.Square(0),
            text,
            TextStyles.Small with
            {
                Fill = Palette.Ink,
                Align = SKTextAlign.Left,
                MaxLines = 2,
                IsBalanced = true,
            }
        );
        return new("Step")
        {
            Box.Sized(820, 92),
            new Shape(Bodies.Flat(Palette.Panel, 32)),
            new Line
            {
                Text = words,
                IsSpread = true,
                Spacing = 26,
                Padding = new(26, 0, 26, 0),
            },
            new("Number")
            {
                Box.Square(56),
                new Shape(Bodies.Flat(Palette.Paper)),
                new Label($"{number}", TextStyles.Badge with { Fill = Palette.Ink }),
            },
            words,
        };
    }

    private void OnToggle(bool value)
    {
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
        Log.Info(
            $"{LogTag} DoNotSell changed to {doNotSell} - syncing popup toggle (module sends do_not_sell_status_changed)"
        );
        Toggle.SetIsOn(doNotSell, instant: true);
        Lock(Modifier?.CanModify != true);
    }

    /// <summary>Disables the switch and explains that the device's settings determine its state.</summary>
    private void Lock(bool isLocked)
    {
        Toggle.Interactable = !isLocked;
        explanation.Get<Caption>()!.Words = isLocked
            ? LexoraKeys.DO_NOT_SELL_LOCKED
            : LocallyKeys.DO_NOT_SELL_POPUP_ANDROID_DO_NOT_SELL_OPTION_DESCRIPTION;
    }
}
