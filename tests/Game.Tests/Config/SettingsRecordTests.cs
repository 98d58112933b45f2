using System.Text.RegularExpressions;

namespace Lexora.Game.Tests.Config;

/// <summary>What the settings records work out from their values, and the remote texts that have another shape than they.</summary>
public sealed class SettingsRecordTests : StageTest
{
    [Theory]
    [InlineData(0, 0)]
    [InlineData(5, 5)] // below the first step
    [InlineData(20, 0)]
    [InlineData(49, 0)]
    [InlineData(50, 1)]
    [InlineData(5000, 5)]
    public void A_bigger_reward_has_a_richer_picture(int hints, int picture) =>
        Assert.Equal(picture, new GeneralSettings().GetIndexByHintsCount(hints));

    [Theory]
    [InlineData(5, true, 50)]
    [InlineData(0, true, 20)]
    [InlineData(3, false, 20)]
    public void Further_adverts_may_bring_more_moves(int watched, bool growing, int moves) =>
        Assert.Equal(moves, new GeneralSettings().GetExtraEnergy(watched, growing));

    [Fact]
    public void Remote_amounts_have_names_of_their_own_and_empty_lists_change_nothing()
    {
        var settings = new GeneralSettings();
        settings.ApplyJson("""{ "EXTRAENERGY": [7], "HintsCountIndexes": [] }""");
        Assert.Equal(7, settings.GetExtraEnergy(0, false));
        Assert.Equal(6, settings.HintsCountIndexes.Count);
    }

    [Fact]
    public void What_is_below_zero_keeps_its_value_and_costs_nothing_else()
    {
        var settings = new GeneralSettings();
        settings.ApplyJson("""{ "EXTRAENERGY": [7, -7], "HintsCountIndexes": [3] }""");
        Assert.Equal((20, 3), (settings.GetExtraEnergy(0, false), Assert.Single(settings.HintsCountIndexes)));

        var prices = new EconomyConfig();
        prices.ApplyJson("""{ "powerUpsPrice": 300 }""");
        prices.ApplyJson("""{ "powerUpsPrice": -1, "powerUpsQuant": 5 }""");
        Assert.Equal((300, 5), (prices.powerUpsPrice, prices.powerUpsQuant));
        Assert.Equal(["extraEnergy", "powerUpsPrice"], TakeFaults());
    }

    [Fact]
    public void Only_prices_and_what_the_player_gets_are_never_below_zero()
    {
        // What a number below zero means everywhere else, its readers know. Whose law holds is nothing that can be changed from afar.
        var kept = ConfigController
            .Instance.GetAllConfigs()
            .Where(static record => record is not ConsentSettings)
            .SelectMany(static record =>
            {
                var numbers = record
                    .GetType()
                    .GetFields()
                    .Where(static field => field.FieldType == typeof(int) || field.FieldType == typeof(float))
                    .ToList();
                record.ApplyJson(
                    $$"""{ {{string.Join(", ", numbers.Select(static field => $"\"{field.Name}\": -1"))}} }"""
                );
                return numbers
                    .Where(field => Convert.ToSingle(field.GetValue(record)) != -1)
                    .Select(static field => field.Name);
            });
        Assert.Equal(
            [
                "coinPrice",
                "extraEnergyMultiplier",
                "freeCoins",
                "hintsPerRewardedAd",
                "hintsPrize",
                "powerUpsPrice",
                "powerUpsQuant",
                "tutorialCompleteHintsReward",
            ],
            kept.Order()
        );
        TakeErrors();
    }

    [Fact]
    public void No_time_is_longer_than_can_be_reckoned_with()
    {
        var ads = new AdsSettings();
        ads.ApplyJson(
            """{ "interstitialStartTimeout": 1e12, "timeoutAfterRewardedAd": "NaN", "interstitialTimeout": 2147483647 }"""
        );
        Assert.Equal(
            (30, 20, int.MaxValue),
            (ads.InterstitialStartTimeout, ads.TimeoutAfterRewardedAd, ads.InterstitialTimeout)
        );
        Assert.Equal(["interstitialStartTimeout", "timeoutAfterRewardedAd"], TakeFaults());

        var offers = new OffersCollection { noAdsOffer = new() { NoAdsOfferDuration = 7200 } };
        offers.ApplyJson("""[{ "id": "NoAdsOffer", "metadata": "{\"NoAdsOfferDuration\":1e12}" }]""");
        Assert.Equal((2, "noAdsOffer.NoAdsOfferDuration"), (offers.NoAdsOfferDuration, Assert.Single(TakeFaults())));

        // Nor does one end before it begins.
        offers.ApplyJson("""[{ "id": "NoAdsOffer", "metadata": "{\"NoAdsOfferDuration\":-1}" }]""");
        Assert.Equal(0, offers.NoAdsOfferDuration);
    }

    [Fact]
    public void Below_zero_a_feature_is_off_and_a_time_without_adverts_has_no_end()
    {
        var features = new GameplaySettings();
        features.ApplyJson("""{ "dailyGoals": -1, "hardLevelsEnabled": -1, "hintsPerRewardedAd": -1 }""");
        Assert.Equal(
            (false, true, 1),
            (features.IsDailyGoalEnabled, features.HardLevelsEnabled, features.HintsPerRewardedAd)
        );
        Assert.Equal("hintsPerRewardedAd", Assert.Single(TakeFaults()));

        var ads = new AdsSettings();
        ads.ApplyJson("""{ "adbreak": -1 }""");
        var thanks = new AdGraceSettings();
        thanks.ApplyJson("""{ "rVforAdBreakCount": -1, "adBreakGraceDuration": -1 }""");
        Assert.Equal(
            (false, -1, -1),
            (ads.IsAdBreakEnabled, thanks.RVforAdBreakCount, thanks.AdBreakGraceDurationSeconds)
        );
    }

    [Fact]
    public void Times_that_are_as_long_as_can_be_written_never_end()
    {
        var thanks = new AdGraceSettings { timeFrame = int.MaxValue, turnOffOnPurchaseDuration = int.MaxValue };
        var now = new DateTime(2026, 5, 1, 0, 0, 0, DateTimeKind.Utc);
        var save = new AdGraceSaveData();
        save.AddRewardedWatch(now.AddYears(-1));
        Assert.Equal(1, save.GetRewardedCountInWindow(now, thanks.TimeFrameHours));
        Assert.True(
            AdGracePeriodManager.IsGraceDurationActive(
                now.AddYears(-1),
                thanks.TurnOffOnPurchaseDurationHours,
                now,
                TimeUnit.Hour
            )
        );
        Assert.Equal(int.MaxValue, new EconomyConfig { freeCoinsTimer = int.MaxValue }.GetFreeCoinsTimerSeconds());
    }

    [Theory]
    [InlineData(
        typeof(ShopCollection),
        """[{ "bundleName": "no_ads", "isActive": true, "priceInUSD": "4.99", "noAdsDays": 0 }]"""
    )]
    [InlineData(typeof(WelcomeBackCollection), """[{ "day": 1, "rewardType": 1, "amount": 0 }]""")]
    [InlineData(typeof(WelcomeBackCollection), """[{ "day": 1, "rewardType": 9, "amount": 5 }]""")]
    public void Nothing_is_sold_or_promised_that_gives_nothing(Type type, string table)
    {
        var record = ConfigController.Instance.GetAllConfigs().Single(record => record.GetType() == type);
        var shipped = record.GetJson();
        record.ApplyJson(table);
        Assert.Equal(shipped, record.GetJson());
        Assert.NotEmpty(TakeFaults());
    }

    [Fact]
    public void A_list_that_the_game_needs_costs_nothing_beside_it()
    {
        var colors = new ColorConfig();
        colors.ApplyJson("""{ "colorSettings": [], "categoryColorGroups": [{}, {}] }""");
        Assert.Equal((null, 2), (colors.MissingRequirement, colors.categoryColorGroups.Count));
        Assert.Contains("would leave the game without colours", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void A_wrong_row_leaves_its_table_alone()
    {
        var steps = new GiftProgressBar.ProgressBarGiftCollection();
        steps.ApplyJson("""[{ "rewardID": 1, "unlockLevel": 1e12 }, { "REWARDID": 2, "unlockLevel": 12 }]""");
        Assert.Equal([(1, 0), (2, 12)], steps.rewards.Select(static step => (step.rewardID, step.unlockLevel)));
        TakeErrors();
    }

    [Fact]
    public void Ad_breaks_are_sorted_and_their_pairs_may_be_texts()
    {
        var breaks = new AdBreakCollection();
        breaks.ApplyJson(
            """
            [{ "FromLevel": 50, "ToLevel": 99, "Hard": 3 },
             { "FromLevel": 1, "ToLevel": 49, "Normal": "{\"StartTimeout\": 60, \"Timeout\": 90}" }]
            """
        );
        Assert.Equal([1, 50], breaks.AdsTimeouts.Select(range => range.FromLevel));
        Assert.Equal((60, 90), (breaks.AdsTimeouts[0].Normal!.StartTimeout, breaks.AdsTimeouts[0].Normal!.Timeout));
        Assert.Null(breaks.AdsTimeouts[1].Hard);

        breaks.ApplyJson("""[{ "FromLevel": 2, "Normal": "soon" }]""");
        Assert.StartsWith("[AdBreakCollection] ApplyJson failed: ", Assert.Single(TakeErrors()));
        Assert.Equal(2, breaks.AdsTimeouts.Count);
    }

    [Fact]
    public void A_row_of_the_remote_shop_becomes_a_product()
    {
        var shop = new ShopCollection();
        shop.ApplyJson(
            """
            [{ "bundleName": "big", "isActive": true, "priceInUSD": "4.99", "noAdsDays": 7, "coin": 500, "productType": "9", "tag": "3" }]
            """
        );
        var item = shop.GetItemByName("BIG")!;
        Assert.Equal(
            (4.99f, ProductType.Consumable, ShopItemTag.BestValue_Blue),
            (item.PriceInUSD, item.ProductType, item.tag)
        );
        Assert.Equal(
            [(ShopRewardType.NoAds, 7), (ShopRewardType.Coins, 500)],
            item.Rewards.Select(reward => (reward.type, reward.value))
        );
    }

    [Fact]
    public void The_terms_of_an_offer_without_text_are_the_usual_ones()
    {
        var offers = new OffersCollection();
        offers.ApplyJson(
            """[{ "id": "NoAdsOffer", "metadata": "{\"NoAdsBonusDays\":5,\"NoAdsOfferDuration\":7200}" }, { "id": "iOSAppId", "metadata": "42" }]"""
        );
        Assert.Equal((5, 2f, "42"), (offers.NoAdsBonusDays, offers.NoAdsOfferDuration, offers.IOSAppId));
        offers.ApplyJson("""[{ "id": "NoAdsOffer", "metadata": "" }]""");
        Assert.Equal((2, 24f, "42"), (offers.NoAdsBonusDays, offers.NoAdsOfferDuration, offers.IOSAppId));
    }

    [Theory]
    [InlineData("""[{ "language": "en", "baseUrl": "en", "totalLevels": 300 }]""")]
    [InlineData("""{ "levelCollectionConfigData": [{ "language": "en", "baseUrl": "en", "totalLevels": 300 }] }""")]
    [InlineData(""" "[{ \"language\": \"en\", \"baseUrl\": \"en\", \"totalLevels\": 300 }]" """)]
    public void Level_packs_come_in_three_shapes(string json)
    {
        var packs = new LevelCollectionConfig();
        packs.ApplyJson(json);
        Assert.Equal((300, 0), (packs.GetTotalLevelsForLanguage("EN"), packs.GetTotalLevelsForLanguage("de")));
    }

    [Fact]
    public void A_remote_table_of_texts_lies_over_the_shipped_ones()
    {
        var texts = new LocalizationCollection();
        texts.Init();
        Assert.Equal("Play", texts.GetValue("en", "PLAY"));

        texts.ApplyJson("""[{ "key": "PLAY", "en": "Go", "ptBR": "Jogar", "de": "" }, { "fr": "ohne", "hi": null }]""");
        texts.Init();
        texts.ApplyJson("""[{ "key": "PLAY", "en": "Gone" }, null]""");
        Assert.Single(TakeErrors());
        Assert.Equal(
            ["Go", "Jogar", "Spielen"],
            new[] { "en", "pt_BR", "de" }.Select(language => texts.GetValue(language, "PLAY"))
        );
        Assert.Equal("Weiter", texts.GetValue("de", "CONTINUE"));
        Assert.True(texts.HasLanguage("pt_BR") && texts.HasLanguage("fr"));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void The_first_levels_have_colours_that_are_far_apart(int level)
    {
        var colors = ConfigController.GetEditorConfig<ColorConfig>();
        colors.Initialize(default, level, LevelType.Normal);
        var hues = Enumerable
            .Range(0, 4)
            .Select(index =>
            {
                SKColor.Parse(colors.GetCategoryColorInfo("", index, false)!.tile).ToHsv(out var hue, out _, out _);
                return hue;
            })
            .Order()
            .ToList();
        Assert.All(hues.Zip(hues.Skip(1).Append(hues[0] + 360)), static pair =>
            Assert.True(pair.Second - pair.First > 20, $"{pair}")
        );
    }

    [Fact]
    public void A_level_has_the_same_colours_whenever_it_is_played()
    {
        var colors = ConfigController.Instance.GetConfig<ColorConfig>();
        string[] Colors(int level)
        {
            colors.Initialize(default, level, LevelType.Normal);
            return [.. Enumerable.Range(0, 7).Select(index => colors.GetCategoryColorInfo("", index, false)!.tile)];
        }

        var seventh = Colors(7);
        Assert.Equal(7, seventh.Distinct().Count());
        Assert.NotEqual(seventh, Colors(8));
        Assert.Equal(seventh, Colors(7));
        Assert.Equal(
            ["#ff7cc07e", "#ff6db9e8"],
            new[] { 1, 12, 2 }.Select(index => colors.GetMarkerColorInfo(index).tile).Distinct()
        );
    }

    [Fact]
    public void No_hint_has_the_yellow_of_a_target()
    {
        Palette.Sun.ToHsl(out var sun, out _, out _);
        var shades = ConfigController
            .Instance.GetConfig<ColorConfig>()
            .categoryColorGroups.SelectMany(static scheme => scheme.categoryColorInfo)
            .Select(static look => look.info.color.GetColorByType(ColorType.Medium));
        Assert.All(shades, shades =>
        {
            shades.ToHsl(out var hue, out _, out _);
            Assert.NotInRange(hue, sun - 8, sun + 8);
        });
    }

    /// <summary>The matrices turn light into what is seen without one kind of cones: the long, the middle and the short ones.</summary>
    [Theory]
    [InlineData(1f, 0f, 0f, 0f, 1f, 0f, 0f, 0f, 1f)]
    [InlineData(0.152f, 1.053f, -0.205f, 0.115f, 0.786f, 0.099f, -0.004f, -0.048f, 1.052f)]
    [InlineData(0.367f, 0.861f, -0.228f, 0.28f, 0.673f, 0.047f, -0.012f, 0.043f, 0.969f)]
    [InlineData(1.256f, -0.077f, -0.179f, -0.078f, 0.931f, 0.148f, 0.005f, 0.691f, 0.304f)]
    public void Everybody_can_tell_the_first_markers_apart(params float[] eye)
    {
        var colors = ConfigController.Instance.GetConfig<ColorConfig>();
        var seen = Enumerable
            .Range(1, 4)
            .Select(marker => See(colors.GetMarkerColorInfo(marker).color.GetColorByType(ColorType.Medium)))
            .ToList();
        Assert.All(
            seen.SelectMany((one, place) => seen.Skip(place + 1).Select(other => Vector3.Distance(one, other))),
            static distance => Assert.True(distance > 15, $"{distance}")
        );

        // Lightness, and how red and how yellow it is: equal distances look equally far.
        Vector3 See(SKColor color)
        {
            var light = new Vector3(Light(color.Red), Light(color.Green), Light(color.Blue));
            var (red, green, blue) = (Cone(0, light), Cone(3, light), Cone(6, light));
            var (x, y, z) = (
                Root(((0.4124f * red) + (0.3576f * green) + (0.1805f * blue)) / 0.9505f),
                Root((0.2126f * red) + (0.7152f * green) + (0.0722f * blue)),
                Root(((0.0193f * red) + (0.1192f * green) + (0.9505f * blue)) / 1.0888f)
            );
            return new((116 * y) - 16, 500 * (x - y), 200 * (y - z));
        }

        float Cone(int row, Vector3 light) =>
            Math.Clamp((eye[row] * light.X) + (eye[row + 1] * light.Y) + (eye[row + 2] * light.Z), 0, 1);

        static float Light(byte part) => MathF.Pow(((part / 255f) + 0.055f) / 1.055f, 2.4f);

        static float Root(float part) => part > 0.0089f ? MathF.Cbrt(part) : (7.787f * part) + 0.138f;
    }

    [Fact]
    public void All_colours_of_a_category_follow_from_its_glaze()
    {
        var fern = ConfigController.Instance.GetConfig<ColorConfig>().GetMarkerColorInfo(1).color;
        Assert.Equal(
            ["#ffd5ebd6", "#ff7cc07e", "#ff548356", "#ff1f3020"],
            new[] { ColorType.Light, ColorType.Medium, ColorType.Dark, ColorType.TextGradient1 }.Select(part =>
                fern.GetColorByType(part).ToString()
            )
        );
    }

    [Fact]
    public void A_record_can_be_pasted_into_a_spreadsheet()
    {
        var lines = new PopUpPriorityCollection
        {
            _orderedPopUps = [OrreryGames.PopUps.PopUpType.Gift, OrreryGames.PopUps.PopUpType.Pause],
        };
        Assert.Equal("OrderedPopUps\tGift, Pause", lines.GetSheetData());
    }

    /// <summary>The values that were read and couldn't be right.</summary>
    private IEnumerable<string> TakeFaults() =>
        TakeErrors()
            .SelectMany(static error => Regex.Matches(error, "([^ ]+): it can't be right"))
            .Select(static fault => fault.Groups[1].Value);
}
