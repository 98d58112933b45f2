/*
 * Checks in running scenes how texts, numbers and widgets follow the player's language. A test
 * builds its objects and hands them to Start, which gives four languages a level, opens a scene
 * with LocallyService in it and lets it run. Locally is static and answers with an error text
 * until it is initialised, so changes of language come after Start. The saved code and the device
 * culture, by contrast, are set before it, because they decide the first language.
 */
namespace Lexora.Game.Tests.Localisation;

public sealed class LocallyTests : StageTest, IDisposable
{
    /// <summary>
    /// Start gives levels to these languages alone. Hindi isn't among them though it has texts, so
    /// the tests use it as a language that must be refused.
    /// </summary>
    private static readonly string[] LanguagesWithLevels = ["en", "de", "fr", "ar"];
    private readonly OwnFiles files = new();

    /// <summary>
    /// xUnit creates a new instance for each test case, so each begins with a British device and
    /// thus in English, unless the test sets another culture.
    /// </summary>
    public LocallyTests() => CultureInfo.CurrentUICulture = new("en-GB");

    /// <summary>
    /// As this implementation is explicit, the call to Dispose() inside means the inherited method
    /// and doesn't recurse. The stage is cleaned up before the files go.
    /// </summary>
    void IDisposable.Dispose()
    {
        Dispose();
        files.Dispose();
    }

    [Theory]
    [InlineData("de", "fr-FR", "de")]
    [InlineData("", "de-AT", "de")]
    [InlineData("hi", "fr-FR", "fr")] // has texts, but no levels
    [InlineData("tlh", "ar-EG", "ar")]
    [InlineData("tlh", "hi-IN", "en")]
    [InlineData("", "", "en")]
    public void The_game_starts_in_the_players_language_if_it_can_be_played(
        string saved,
        string device,
        string expected
    )
    {
        // An empty code leaves the choice to the device: "" with de-AT gives de. With "tlh" and
        // hi-IN neither side has levels, which leaves en.
        Locally.SaveDeviceLanguageCode(saved);
        CultureInfo.CurrentUICulture = new(device);

        Start();

        Assert.Equal(expected, Locally.SelectedLanguage);
    }

    [Fact]
    public void A_new_language_reaches_every_text_at_once()
    {
        var title = new LocallyTmpText { locallyKey = LocallyKeys.PAUSE };
        var (level, levelLabel) = (
            new LocallyAlphaNumericText { locallyKey = LocallyKeys.LEVEL_NO, X = 7 },
            new Label()
        );
        var (month, monthLabel) = (new LocallyTmpUiText(), new Label());
        Start(new SceneObject { title }, new SceneObject { levelLabel, level }, new SceneObject { monthLabel, month });
        // "Mai" is passed once but expected again after the change to Arabic, so a text has to
        // keep its placeholder values along with its key.
        month.SetTextByKey(LocallyKeys.DAILY_CHALLENGE_MONTH_COMPLETED, ("{X}", "Mai"));
        // Reads the texts anew at each call. The time span belongs to no widget and is formatted
        // in the language selected at that moment.
        string[] Shown() =>
            [title.Text, levelLabel.Text, monthLabel.Text, TimeSpan.FromDays(3).FromTimeSpanToString2Components()];

        Assert.Equal(["Paused", "Level 7", "Mai is complete. The vase is yours.", "3d 0h"], Shown());
        Locally.ChangeSelectedLanguageId("ar");
        Assert.Equal(["استراحة", "مستوى 7", "اكتمل شهر Mai. المزهرية لك.", "3ي 0س"], Shown());
        // Refused for want of levels, so Arabic stays. The preview below then turns only the level
        // text to French, and the title remains Arabic.
        Locally.ChangeSelectedLanguageId("hi");
        level.PreviewLanguage("fr");
        Assert.Equal(["استراحة", "Niveau 7"], Shown()[..2]);
    }

    /// <summary>
    /// French expects U+00A0, the no-break space, written as an escape because it would look like a
    /// plain space here.
    /// </summary>
    [Theory]
    [InlineData("en", "12,345")]
    [InlineData("de", "12.345")]
    [InlineData("fr", "12\u00a0345")]
    public void Thousands_are_parted_as_the_language_does(string language, string expected)
    {
        Start();
        Locally.ChangeSelectedLanguageId(language);
        Assert.Equal(expected, Locally.Number(12345));
    }

    [Fact]
    public void Highlighted_words_take_their_colours_in_turn()
    {
        // RULE exists only in this separate set of texts, which is why SetTextByKey is given the
        // set as well, after its Init.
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
        // The first call coloured one placeholder. This one allows five but finds two left, and
        // fills both without failing.
        rule.SetTextHighlightColor(SKColors.Lime, 5);

        Assert.Equal("#FF0000 #00FF00 #00FF00", rule.Text);
    }

    [Theory]
    [InlineData("en", "PAUSE", "Paused", true)]
    [InlineData("ar", "PAUSE", "استراحة", false)]
    [InlineData("ar", "Player 7", "Player 7", false)]
    public void Widgets_say_their_text_and_are_laid_out_as_the_player_reads(
        string language,
        string words,
        string read,
        bool isIconLeft
    )
    {
        // "Player 7" is no key and must be shown as it stands. Its icon still changes sides in
        // Arabic, as the side depends on the language and not on the words.
        var (row, button) = (
            ListRow.Build(Box.Sized(820, 116), "mail", words),
            Button.Build(Box.Sized(600, 150), words, null, icon: "home")
        );
        Start(row, button);
        Locally.ChangeSelectedLanguageId(language);
        // Lets the stage run after the change, before positions are measured.
        Run();
        foreach (var widget in (SceneObject[])[row, button])
        {
            var label = widget.Find<Label>()!;
            Assert.Equal(read, label.Text);
            Assert.Equal(isIconLeft, widget.Find<Picture>()!.Box.CanvasRect.MidX < label.Box.CanvasRect.Left);
        }
    }

    [Fact]
    public void Several_texts_are_driven_as_one_even_hidden_ones()
    {
        var all = new VexMultipleAlphaNumericTextLocally();
        var (front, back) = (new Label(), new Label());
        var hidden = new SceneObject { back, new LocallyAlphaNumericText() };
        // Hidden before the scene opens, so its text is never active when the group sets the key.
        hidden.Active = false;
        Start(
            new SceneObject
            {
                all,
                new SceneObject { front, new LocallyAlphaNumericText() },
                hidden,
            }
        );

        all.SetTextByKey(LocallyKeys.DAY_X, 3);

        Assert.Equal(("Day 3", "Day 3"), (front.Text, back.Text));
    }

    [Fact]
    public void What_is_missing_is_named_instead()
    {
        // Clears what another test may have left in the static Locally. Otherwise the first answer
        // would depend on the order of the tests.
        Locally.Cleanup();
        Assert.Equal("Locally not initialised!", Locally.GetLocal(LocallyKeys.PLAY));
        Start();

        Assert.Equal("Invalid key!", Locally.GetLocal(""));
        Assert.Equal("PLAYY not found!", Locally.GetLocal("PLAYY"));
        // Three lookups go wrong in this test, but two errors are expected in all.
        Assert.Equal(2, TakeErrors().Length);
    }

    [Fact]
    public void A_tap_opens_the_link_below_it()
    {
        var (previous, desktop) = (Desktop.Current, new FakeDesktop());
        Desktop.Current = desktop;
        Start(
            new SceneObject { new Label("<link=https://example.org/rules>Rules</link>", new()), new TMPLinkOpener() }
        );

        Stage.Pointer.Press(new(540, 960));
        Stage.Pointer.Release(new(540, 960));
        Run();
        // Restored ahead of the assertion, so a failed comparison doesn't leave the fake to later
        // tests.
        Desktop.Current = previous;

        Assert.Equal([new("https://example.org/rules")], desktop.Opened);
    }

    private void Start(params SceneObject[] screen)
    {
        // Written to the shared configuration before the scene opens, so that the levels are known
        // when the service starts.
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
        Array.ForEach(screen, scene.Add);
        Stage.Open(scene);
        Run(0.2);
    }

    /// <summary>
    /// Records addresses in the order they arrive and reports success, so a test opens no real
    /// browser.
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
