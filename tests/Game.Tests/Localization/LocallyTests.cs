/*
 * Exercises the localization classes in an open scene: the choice of language, the update of
 * texts, number formats, highlights, mirrored widgets, text groups, error messages and links. Each
 * test prepares its objects and calls Start, which registers levels for four languages and opens a
 * scene that contains LocallyService. The saved code and the device culture have to be set before
 * Start, whereas changes of language follow it. Locally, the configuration and Desktop.Current are
 * reached through static members, so tests set the state they depend on themselves.
 */
namespace Lexora.Game.Tests.Localization;

public sealed class LocallyTests : StageTest, IDisposable
{
    /// <summary>
    /// Only languages with levels can be selected. Texts alone aren't enough, so "hi" and "es"
    /// serve as languages that are turned down.
    /// </summary>
    private static readonly string[] LanguagesWithLevels = ["en", "de", "fr", "ar"];
    private readonly TestFiles files = new();

    /// <summary>
    /// Runs before each test case, because xUnit creates an instance for each. Tests that set no
    /// culture of their own therefore start in English.
    /// </summary>
    public LocallyTests() => CultureInfo.CurrentUICulture = new("en-GB");

    /// <summary>
    /// Dispose() refers to the inherited method here, since an explicit implementation can't be
    /// called by its simple name. The files are disposed after the stage, not before it.
    /// </summary>
    void IDisposable.Dispose()
    {
        Dispose();
        files.Dispose();
    }

    [Theory]
    [InlineData("de", "fr-FR", "de")]
    [InlineData("", "de-AT", "de")]
    [InlineData("hi", "fr-FR", "fr")] // Hindi has texts, but no levels in this test.
    [InlineData("tlh", "ar-EG", "ar")]
    [InlineData("tlh", "hi-IN", "en")]
    [InlineData("", "", "en")]
    public void Game_starts_in_the_saved_or_device_language_if_it_has_levels(
        string saved,
        string device,
        string expected
    )
    {
        // The saved code is tried first, then the device, then English. "hi" with fr-FR gives fr
        // because Hindi is skipped, and an empty code with an empty culture name gives en.
        Locally.SaveDeviceLanguageCode(saved);
        CultureInfo.CurrentUICulture = new(device);

        Start();

        Assert.Equal(expected, Locally.SelectedLanguage);
    }

    [Fact]
    public void Changing_the_language_updates_every_text_immediately()
    {
        var title = new LocallyTmpText { locallyKey = LocallyKeys.PAUSE };
        var level = new LocallyAlphaNumericText { locallyKey = LocallyKeys.LEVEL_NO, X = 7 };
        var levelLabel = new Label();
        var month = new LocallyTmpUiText();
        var monthLabel = new Label();
        Start(new SceneObject { title }, new SceneObject { levelLabel, level }, new SceneObject { monthLabel, month });
        // Set after Start and before the language changes. The Arabic text must contain "Mai"
        // again, which shows that the placeholder value outlives the change.
        month.SetTextByKey(LocallyKeys.DAILY_CHALLENGE_MONTH_COMPLETED, ("{X}", "Mai"));
        // Evaluated at each call, so the same four texts can be compared before and after the
        // change. The last one comes from a formatting method and not from a label.
        string[] GetTexts() =>
            [title.Text, levelLabel.Text, monthLabel.Text, TimeSpan.FromDays(3).FromTimeSpanToString2Components()];

        Assert.Equal(["Paused", "Level 7", "Mai is complete. The vase is yours.", "3d 0h"], GetTexts());
        Locally.ChangeSelectedLanguageId("ar");
        // In the Arabic duration a word joiner and a no-break space tie each number to its unit.
        // The ordinary space between "3" with its unit and "0" with its unit remains the place
        // where a line may break.
        Assert.Equal(
            ["إيقاف مؤقت", "المستوى 7", "اكتمل شهر Mai. المزهرية لك.", "3\u2060\u00A0ي 0\u2060\u00A0س"],
            GetTexts()
        );
    }

    [Fact]
    public void Language_without_levels_cannot_be_selected()
    {
        var title = new LocallyTmpText { locallyKey = LocallyKeys.PAUSE };
        Start(new SceneObject { title });
        // Selects Arabic first, so that a refused change can be told from a fall back to English.
        Locally.ChangeSelectedLanguageId("ar");

        Locally.ChangeSelectedLanguageId("hi");

        Assert.Equal("إيقاف مؤقت", title.Text);
    }

    [Fact]
    public void Previewing_a_language_changes_only_the_previewed_text()
    {
        var title = new LocallyTmpText { locallyKey = LocallyKeys.PAUSE };
        var level = new LocallyAlphaNumericText { locallyKey = LocallyKeys.LEVEL_NO, X = 7 };
        Start(new SceneObject { title }, new SceneObject { new Label(), level });
        Locally.ChangeSelectedLanguageId("ar");

        // Arabic stays selected, so the title keeps its text while this one turns French.
        level.PreviewLanguage("fr");

        Assert.Equal("إيقاف مؤقت", title.Text);
        Assert.Equal("Niveau 7", level.Text);
    }

    /// <summary>
    /// Spanish has no levels in this test, so the selection stays English and the comma is
    /// expected. The French separator is a no-break space, written as an escape to be visible.
    /// </summary>
    [Theory]
    [InlineData("en", "12,345")]
    [InlineData("de", "12.345")]
    [InlineData("fr", "12\u00a0345")]
    [InlineData("es", "12,345")]
    public void Numbers_use_the_thousands_separator_of_the_language(string language, string expected)
    {
        Start();
        Locally.ChangeSelectedLanguageId(language);
        Assert.Equal(expected, Locally.Number(12345));
    }

    [Fact]
    public void Highlight_colors_replace_the_color_placeholders_of_a_text_in_order()
    {
        // A set of texts of its own, since RULE isn't one of the common keys. It is initialized
        // before the lookup and passed to SetTextByKey together with the key.
        var feature = new LocallyAddressable
        {
            LocallyLanguageDataList =
            [
                new("en", "English", new Dictionary<string, string> { ["RULE"] = "{COLOR} {COLOR} {COLOR}" }),
            ],
        };
        var rule = new LocallyTmpUiText();
        Start(new SceneObject { new Label(), rule });
        feature.Init();

        rule.SetTextByKey("RULE", feature);
        rule.SetTextHighlightColor(SKColors.Red);
        // Red has taken the first placeholder. A count of 5 exceeds the two that remain, so both
        // become lime and the surplus is ignored.
        rule.SetTextHighlightColor(SKColors.Lime, 5);

        Assert.Equal("#FF0000 #00FF00 #00FF00", rule.Text);
    }

    [Theory]
    [InlineData("en", "PAUSE", "Paused", true)]
    [InlineData("ar", "PAUSE", "إيقاف مؤقت", false)]
    [InlineData("ar", "Player 7", "Player 7", false)]
    public void Widgets_are_translated_and_are_mirrored_in_right_to_left_languages(
        string language,
        string text,
        string expected,
        bool isIconLeft
    )
    {
        // The text doubles as a key: PAUSE is translated, while "Player 7" matches no key and is
        // kept. Both are mirrored in Arabic all the same.
        var row = ListRow.Build(Box.Sized(820, 116), "mail", text);
        var button = Button.Build(Box.Sized(600, 150), text, null, icon: "home");
        Start(row, button);
        Locally.ChangeSelectedLanguageId(language);
        // Positions are read only after the stage has run with the new language.
        Run();
        foreach (var widget in (SceneObject[])[row, button])
        {
            var label = widget.Find<Label>()!;
            Assert.Equal(expected, label.Text);
            // Compares the middle of the icon with the left edge of the label, so the icon counts
            // as left only if its centre lies outside the label.
            Assert.Equal(isIconLeft, widget.Find<Picture>()!.Box.CanvasRect.MidX < label.Box.CanvasRect.Left);
        }
    }

    [Fact]
    public void Setting_the_text_of_a_label_group_also_updates_hidden_labels()
    {
        var group = new VexMultipleAlphaNumericTextLocally();
        var visibleLabel = new Label();
        var hiddenLabel = new Label();
        var hidden = new SceneObject { hiddenLabel, new LocallyAlphaNumericText() };
        // Deactivated before the scene is opened, so the group has to reach a text that was never
        // shown.
        hidden.Active = false;
        Start(
            new SceneObject
            {
                group,
                new SceneObject { visibleLabel, new LocallyAlphaNumericText() },
                hidden,
            }
        );

        group.SetTextByKey(LocallyKeys.DAY_X, 3);

        Assert.Equal("Day 3", visibleLabel.Text);
        Assert.Equal("Day 3", hiddenLabel.Text);
    }

    [Fact]
    public void Missing_translation_is_replaced_by_an_error_message()
    {
        // Locally is static and may still be initialized by another test, in which case the first
        // message wouldn't appear.
        Locally.Cleanup();
        Assert.Equal("Locally not initialised!", Locally.GetLocal(LocallyKeys.PLAY));
        Start();

        Assert.Equal("Invalid key!", Locally.GetLocal(""));
        Assert.Equal("PLAYY not found!", Locally.GetLocal("PLAYY"));
        // Counts the errors of the whole test: two for three failed lookups.
        Assert.Equal(2, TakeErrors().Length);
    }

    [Fact]
    public void Clicking_a_link_in_a_text_opens_it()
    {
        var previous = Desktop.Current;
        var desktop = new FakeDesktop();
        Desktop.Current = desktop;
        Start(
            new SceneObject { new Label("<link=https://example.org/rules>Rules</link>", new()), new TMPLinkOpener() }
        );

        // Pressing and releasing at one point makes a click, and that point has to lie on the link
        // for the address to arrive.
        Stage.Pointer.Press(new(540, 960));
        Stage.Pointer.Release(new(540, 960));
        Run();
        // Desktop.Current is shared, so the previous one returns before the assertion can throw.
        Desktop.Current = previous;

        Assert.Equal([new("https://example.org/rules")], desktop.Opened);
    }

    private void Start(params SceneObject[] screen)
    {
        // Replaces the level list in the shared configuration. This has to happen before the scene
        // opens, as the service's choice of language depends on it.
        ConfigController.Instance.GetConfig<LevelCollectionConfig>().levelCollectionConfigData =
        [
            .. LanguagesWithLevels.Select(language => new Lexora.Configs.LevelCollectionData
            {
                language = language,
                baseUrl = "levels",
                totalLevels = 1,
            }),
        ];
        var scene = new Scene("Texts") { new LocallyService() };
        // Adds nothing when Start is called without objects, which is enough for tests that only
        // ask Locally.
        Array.ForEach(screen, scene.Add);
        Stage.Open(scene);
        Run(0.2);
    }

    /// <summary>
    /// Keeps the addresses in a list instead of opening them, and answers true as if each had been
    /// opened.
    /// </summary>
    private sealed class FakeDesktop : IDesktop
    {
        public List<Uri> Opened { get; } = [];

        public void CopyText(string text) { }

        public bool Open(Uri address)
        {
            Opened.Add(address);
            return true;
        }

        public void Quit() { }
    }
}
