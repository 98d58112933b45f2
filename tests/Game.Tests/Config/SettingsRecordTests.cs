/*
 * Applies small JSON texts to settings records with ApplyJson, then checks the values that the
 * game reads and the errors that were logged. Many tests combine valid and invalid values to show
 * how much is rejected: a field, a row or the whole table. TakeFaults picks the names of rejected
 * fields out of the logged errors. The color tests calculate hues and color distances from the
 * shipped settings. Records from ConfigController.Instance come with their configured values,
 * while those made with new start from the defaults in their class.
 */
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests.Config;

/// <summary>Tests calculated settings, and remote settings whose format differs from the shipped files.</summary>
public sealed class SettingsRecordTests : StageTest
{
    /// <summary>
    /// From 20 hints on, the result is the position of the last step reached: 49 still gives 0, and
    /// 50 gives 1. A smaller number is returned unchanged, so 5 gives 5.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(5, 5)] // below the first step
    [InlineData(20, 0)]
    [InlineData(49, 0)]
    [InlineData(50, 1)]
    [InlineData(5000, 5)]
    public void Reward_picture_for_hints_depends_on_their_number(int hints, int picture) =>
        Assert.Equal(picture, new GeneralSettings().GetIndexByHintsCount(hints));

    /// <summary>
    /// With the setting off, three watched ads still give the first amount, 20. With it on, the
    /// amount rises from 20 to 50 after five ads.
    /// </summary>
    [Theory]
    [InlineData(5, true, 50)]
    [InlineData(0, true, 20)]
    [InlineData(3, false, 20)]
    public void Extra_moves_per_ad_increase_with_each_watched_ad_if_the_setting_is_on(
        int watched,
        bool growing,
        int moves
    ) => Assert.Equal(moves, new GeneralSettings().GetExtraEnergy(watched, growing));

    [Fact]
    public void Remote_settings_ignore_the_case_of_field_names_and_skip_empty_lists()
    {
        var settings = new GeneralSettings();
        settings.ApplyJson("""{ "EXTRAENERGY": [7], "HintsCountIndexes": [] }""");
        Assert.Equal(7, settings.GetExtraEnergy(0, false));
        // The empty list didn't replace the six default steps.
        Assert.Equal(6, settings.HintsCountIndexes.Count);
    }

    [Fact]
    public void Negative_amount_in_remote_settings_is_ignored_but_other_fields_are_applied()
    {
        var settings = new GeneralSettings();
        settings.ApplyJson("""{ "EXTRAENERGY": [7, -7], "HintsCountIndexes": [3] }""");
        // One negative number rejects the whole list. The valid 7 in front of it isn't used
        // either, and the default 20 stays.
        Assert.Equal((20, 3), (settings.GetExtraEnergy(0, false), Assert.Single(settings.HintsCountIndexes)));

        var prices = new EconomyConfig();
        prices.ApplyJson("""{ "powerUpsPrice": 300 }""");
        // The rejected price keeps 300 from the previous call and doesn't return to the default,
        // while the quantity next to it is applied.
        prices.ApplyJson("""{ "powerUpsPrice": -1, "powerUpsQuant": 5 }""");
        Assert.Equal((300, 5), (prices.powerUpsPrice, prices.powerUpsQuant));
        Assert.Equal(["extraEnergy", "powerUpsPrice"], TakeFaults());
    }

    [Fact]
    public void Only_prices_and_reward_amounts_in_remote_settings_reject_negative_numbers()
    {
        // Set all numbers to -1 and collect the fields that reject it. The other fields accept it, because a negative
        // value has a meaning there. Skip consent settings, which can't be changed remotely.
        var kept = ConfigController
            .Instance.GetAllConfigs()
            .Where(static record => record is not ConsentSettings)
            .SelectMany(static record =>
            {
                // Reflection finds new number fields by itself, so a new field that rejects -1
                // must be added to the list below. Only public fields are found, not properties.
                var numbers = record
                    .GetType()
                    .GetFields()
                    .Where(static field => field.FieldType == typeof(int) || field.FieldType == typeof(float))
                    .ToList();
                // Two dollar signs make single braces plain text and double braces a placeholder.
                // The result looks like { "coinPrice": -1, "freeCoins": -1 }.
                record.ApplyJson(
                    $$"""{ {{string.Join(", ", numbers.Select(static field => $"\"{field.Name}\": -1"))}} }"""
                );
                // A field that doesn't hold -1 now has rejected it. Converting to float lets one
                // comparison serve both number types.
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
        // The query above runs only when the assertion reads it, so the errors exist only from
        // here on. Taking them earlier would find none.
        TakeErrors();
    }

    [Fact]
    public void Out_of_range_durations_in_settings_are_rejected()
    {
        var ads = new AdsSettings();
        // 1e12 doesn't fit into an int and "NaN" is no usable number, so both fields keep their
        // defaults, 30 and 20. The largest int is still accepted.
        ads.ApplyJson(
            """{ "interstitialStartTimeout": 1e12, "timeoutAfterRewardedAd": "NaN", "interstitialTimeout": 2147483647 }"""
        );
        Assert.Equal(
            (30, 20, int.MaxValue),
            (ads.InterstitialStartTimeout, ads.TimeoutAfterRewardedAd, ads.InterstitialTimeout)
        );
        Assert.Equal(["interstitialStartTimeout", "timeoutAfterRewardedAd"], TakeFaults());

        // The field counts seconds and the property hours, so 7200 is read as 2. The metadata is
        // JSON inside a string, and the error names the full path to the field in it.
        var offers = new OffersCollection { noAdsOffer = new() { NoAdsOfferDuration = 7200 } };
        offers.ApplyJson("""[{ "id": "NoAdsOffer", "metadata": "{\"NoAdsOfferDuration\":1e12}" }]""");
        Assert.Equal((2, "noAdsOffer.NoAdsOfferDuration"), (offers.NoAdsOfferDuration, Assert.Single(TakeFaults())));

        // Negative durations become 0.
        offers.ApplyJson("""[{ "id": "NoAdsOffer", "metadata": "{\"NoAdsOfferDuration\":-1}" }]""");
        Assert.Equal(0, offers.NoAdsOfferDuration);
    }

    [Fact]
    public void Negative_numbers_in_settings_disable_a_feature_or_mean_that_there_is_no_limit()
    {
        var features = new GameplaySettings();
        features.ApplyJson("""{ "dailyGoals": -1, "hardLevelsEnabled": -1, "hintsPerRewardedAd": -1 }""");
        // The same -1 has three results: it turns daily goals off, leaves hard levels on, and is
        // rejected as a number of hints, which stays 1.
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
    public void Maximum_durations_in_settings_do_not_overflow()
    {
        // As hours, the largest int is about 245,000 years. DateTime ends at the year 9999, so
        // plain date arithmetic would throw. An event from a year ago must still lie within both
        // periods.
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
        // The largest timer must come back as it is, not wrapped to a negative number.
        Assert.Equal(int.MaxValue, new EconomyConfig { freeCoinsTimer = int.MaxValue }.GetFreeCoinsTimerSeconds());
    }

    [Theory]
    [InlineData(
        typeof(ShopCollection),
        """[{ "bundleName": "no_ads", "isActive": true, "priceInUSD": "4.99", "noAdsDays": 0 }]"""
    )]
    [InlineData(typeof(WelcomeBackCollection), """[{ "day": 1, "rewardType": 1, "amount": 0 }]""")]
    [InlineData(typeof(WelcomeBackCollection), """[{ "day": 1, "rewardType": 9, "amount": 5 }]""")]
    public void Remote_shop_and_gift_tables_with_empty_or_unknown_rewards_are_rejected(Type type, string table)
    {
        var record = ConfigController.Instance.GetAllConfigs().Single(record => record.GetType() == type);
        // Comparing the JSON before and after shows that nothing of the table was taken over. The
        // three tables fail for zero days, a zero amount and the unknown reward type 9.
        var shipped = record.GetJson();
        record.ApplyJson(table);
        Assert.Equal(shipped, record.GetJson());
        Assert.NotEmpty(TakeFaults());
    }

    [Fact]
    public void Empty_list_for_a_required_remote_setting_is_rejected_but_other_fields_are_applied()
    {
        var colors = new ColorConfig();
        colors.ApplyJson("""{ "colorSettings": [], "categoryColorGroups": [{}, {}] }""");
        // The empty color list is refused while both groups are applied. MissingRequirement is
        // null because the record still has what it needs.
        Assert.Equal((null, 2), (colors.MissingRequirement, colors.categoryColorGroups.Count));
        Assert.Contains("would leave the game without colors", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void Invalid_value_in_a_remote_table_does_not_affect_other_values()
    {
        var steps = new GiftProgressBar.ProgressBarGiftCollection();
        steps.ApplyJson("""[{ "rewardID": 1, "unlockLevel": 1e12 }, { "REWARDID": 2, "unlockLevel": 12 }]""");
        // The row with the invalid level stays in the list with level 0. The second row is
        // complete, although its REWARDID is written in capitals.
        Assert.Equal([(1, 0), (2, 12)], steps.rewards.Select(static step => (step.rewardID, step.unlockLevel)));
        TakeErrors();
    }

    [Fact]
    public void Ad_break_settings_are_sorted_by_level()
    {
        var breaks = new AdBreakCollection();
        // The rows come in reverse order, and Normal holds its object as text, which must be
        // parsed a second time.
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
        // The single error belongs to this table, so the number 3 for Hard above became null
        // without an error. The failed table leaves both earlier rows in place.
        Assert.StartsWith("[AdBreakCollection] ApplyJson failed: ", Assert.Single(TakeErrors()));
        Assert.Equal(2, breaks.AdsTimeouts.Count);
    }

    [Fact]
    public void Row_of_the_remote_shop_table_is_converted_to_a_product()
    {
        var shop = new ShopCollection();
        shop.ApplyJson(
            """
            [{ "bundleName": "big", "isActive": true, "priceInUSD": "4.99", "noAdsDays": 7, "coin": 500, "productType": "9", "tag": "3" }]
            """
        );
        // The lookup ignores case, so "BIG" finds "big".
        var item = shop.GetItemByName("BIG")!;
        Assert.Equal(
            (4.99f, ProductType.Consumable, ShopItemTag.BestValue_Blue),
            (item.PriceInUSD, item.ProductType, item.tag)
        );
        // Each filled reward column of the row becomes a reward of its own, with the days or coins
        // as its value.
        Assert.Equal(
            [(ShopRewardType.NoAds, 7), (ShopRewardType.Coins, 500)],
            item.Rewards.Select(reward => (reward.type, reward.value))
        );
    }

    [Fact]
    public void Product_without_a_reward_is_left_out_of_the_remote_shop_table()
    {
        var shop = new ShopCollection();
        // The comma after the last row is accepted. The row without a reward costs only itself,
        // and the error gives its position counted from 0.
        shop.ApplyJson(
            """
            [
              { "bundleName": "small", "isActive": true, "priceInUSD": "1.99", "coin": 100 },
              { "bundleName": "empty", "isActive": true, "priceInUSD": "2.99" },
              { "bundleName": "big", "isActive": true, "priceInUSD": "4.99", "coin": 500 },
            ]
            """
        );
        Assert.Contains("items[1]: invalid value", Assert.Single(TakeErrors()));
        Assert.Equal(["small", "big"], shop.GetItems().Select(static item => item.name));
    }

    [Fact]
    public void Remote_offer_without_metadata_uses_the_default_bonus_and_duration()
    {
        var offers = new OffersCollection();
        offers.ApplyJson(
            """[{ "id": "NoAdsOffer", "metadata": "{\"NoAdsBonusDays\":5,\"NoAdsOfferDuration\":7200}" }, { "id": "iOSAppId", "metadata": "42" }]"""
        );
        Assert.Equal((5, 2f, "42"), (offers.NoAdsBonusDays, offers.NoAdsOfferDuration, offers.IOSAppId));
        offers.ApplyJson("""[{ "id": "NoAdsOffer", "metadata": "" }]""");
        // Empty metadata brings back the defaults, 2 days and 24 hours, instead of keeping 5 and
        // 2. The app ID isn't in this table, so it keeps its earlier value.
        Assert.Equal((2, 24f, "42"), (offers.NoAdsBonusDays, offers.NoAdsOfferDuration, offers.IOSAppId));
    }

    /// <summary>
    /// The list may stand alone, within an object, or as JSON text inside a JSON string. Languages
    /// are found regardless of case, and one without a row has 0 levels.
    /// </summary>
    [Theory]
    [InlineData("""[{ "language": "en", "baseUrl": "en", "totalLevels": 300 }]""")]
    [InlineData("""{ "levelCollectionConfigData": [{ "language": "en", "baseUrl": "en", "totalLevels": 300 }] }""")]
    [InlineData(""" "[{ \"language\": \"en\", \"baseUrl\": \"en\", \"totalLevels\": 300 }]" """)]
    public void Level_collection_settings_can_be_read_from_all_three_supported_JSON_formats(string json)
    {
        var packs = new LevelCollectionConfig();
        packs.ApplyJson(json);
        Assert.Equal((300, 0), (packs.GetTotalLevelsForLanguage("EN"), packs.GetTotalLevelsForLanguage("de")));
    }

    [Fact]
    public void Remote_texts_override_the_shipped_translations()
    {
        var texts = new LocalizationCollection();
        texts.Init();
        Assert.Equal("Play", texts.GetValue("en", "PLAY"));

        texts.ApplyJson("""[{ "key": "PLAY", "en": "Go", "ptBR": "Jogar", "de": "" }, { "fr": "ohne", "hi": null }]""");
        texts.Init();
        texts.ApplyJson("""[{ "key": "PLAY", "en": "Gone" }, null]""");
        Assert.Single(TakeErrors());
        // The empty German text doesn't replace "Spielen", and the column ptBR is found as pt_BR.
        // "Go" stays, since the later table contains a null row and Init isn't called after it.
        Assert.Equal(
            ["Go", "Jogar", "Spielen"],
            new[] { "en", "pt_BR", "de" }.Select(language => texts.GetValue(language, "PLAY"))
        );
        // A key that is missing in the remote table keeps its shipped translation.
        Assert.Equal("Weiter", texts.GetValue("de", "CONTINUE"));
        Assert.True(texts.HasLanguage("pt_BR") && texts.HasLanguage("fr"));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Colors_of_the_first_levels_are_easy_to_tell_apart(int level)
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
        // Hues form a circle, so the first one is added again 360 degrees higher to measure the
        // last gap. With hues 10, 100, 200 and 350, that gap is 370 - 350 = 20, which is just too
        // small.
        Assert.All(hues.Zip(hues.Skip(1).Append(hues[0] + 360)), static pair =>
            Assert.True(pair.Second - pair.First > 20, $"{pair}")
        );
    }

    [Fact]
    public void Level_has_the_same_category_colors_each_time_it_is_played()
    {
        var colors = ConfigController.Instance.GetConfig<ColorConfig>();
        // Initialize changes the record itself, so the colors must be read before it is called for
        // another level.
        string[] Colors(int level)
        {
            colors.Initialize(default, level, LevelType.Normal);
            return [.. Enumerable.Range(0, 7).Select(index => colors.GetCategoryColorInfo("", index, false)!.tile)];
        }

        var seventh = Colors(7);
        Assert.Equal(7, seventh.Distinct().Count());
        Assert.NotEqual(seventh, Colors(8));
        // Level 8 was set up in between, so the colors depend on the level and not on what was
        // played before.
        Assert.Equal(seventh, Colors(7));
        // Three marker numbers leave only two different colors, so one color serves two of them.
        Assert.Equal(
            ["#ff7cc07e", "#ff6db9e8"],
            new[] { 1, 12, 2 }.Select(index => colors.GetMarkerColorInfo(index).tile).Distinct()
        );
    }

    [Fact]
    public void Category_colors_differ_from_the_color_of_the_drop_target()
    {
        Palette.Sun.ToHsl(out var sun, out _, out _);
        var shades = ConfigController
            .Instance.GetConfig<ColorConfig>()
            .categoryColorGroups.SelectMany(static scheme => scheme.categoryColorInfo)
            .Select(static look => look.info.color.GetColorByType(ColorType.Medium));
        Assert.All(shades, shades =>
        {
            shades.ToHsl(out var hue, out _, out _);
            // Keeps 8 degrees of hue free on both sides of the drop target's color. Only the hue
            // counts here, not how light or strong a color is.
            Assert.NotInRange(hue, sun - 8, sun + 8);
        });
    }

    /// <summary>The matrices simulate normal vision, protanopia, deuteranopia and tritanopia.</summary>
    [Theory]
    [InlineData(1f, 0f, 0f, 0f, 1f, 0f, 0f, 0f, 1f)]
    [InlineData(0.152f, 1.053f, -0.205f, 0.115f, 0.786f, 0.099f, -0.004f, -0.048f, 1.052f)]
    [InlineData(0.367f, 0.861f, -0.228f, 0.28f, 0.673f, 0.047f, -0.012f, 0.043f, 0.969f)]
    [InlineData(1.256f, -0.077f, -0.179f, -0.078f, 0.931f, 0.148f, 0.005f, 0.691f, 0.304f)]
    public void Color_blind_players_can_tell_the_first_color_markers_apart(params float[] eye)
    {
        var colors = ConfigController.Instance.GetConfig<ColorConfig>();
        var seen = Enumerable
            .Range(1, 4)
            .Select(marker => ToLab(colors.GetMarkerColorInfo(marker).color.GetColorByType(ColorType.Medium)))
            .ToList();
        // Skipping the markers up to the current one compares each pair once, which makes six
        // pairs for four markers.
        Assert.All(
            seen.SelectMany((one, place) => seen.Skip(place + 1).Select(other => Vector3.Distance(one, other))),
            static distance => Assert.True(distance > 15, $"{distance}")
        );

        // Convert to CIELAB, in which equal distances look equally different.
        Vector3 ToLab(SKColor color)
        {
            // The matrices apply to linear light, so the gamma curve of the color bytes is removed
            // first.
            var light = new Vector3(Light(color.Red), Light(color.Green), Light(color.Blue));
            var red = Cone(0, light);
            var green = Cone(3, light);
            var blue = Cone(6, light);
            // The divisors are the values of white, so that white gives about 1 for x, y and z. It
            // then has the lightness 116 - 16 = 100 and almost no color.
            var x = Root(((0.4124f * red) + (0.3576f * green) + (0.1805f * blue)) / 0.9505f);
            var y = Root((0.2126f * red) + (0.7152f * green) + (0.0722f * blue));
            var z = Root(((0.0193f * red) + (0.1192f * green) + (0.9505f * blue)) / 1.0888f);
            return new((116 * y) - 16, 500 * (x - y), 200 * (y - z));
        }

        // The nine numbers are a matrix written row by row, and row is the index at which a row
        // starts: 0, 3 or 6. Results can leave the range: in the second case, full red and green
        // give 0.152 + 1.053 = 1.205, which becomes 1.
        float Cone(int row, Vector3 light) =>
            Math.Clamp((eye[row] * light.X) + (eye[row + 1] * light.Y) + (eye[row + 2] * light.Z), 0, 1);

        static float Light(byte part) => MathF.Pow(((part / 255f) + 0.055f) / 1.055f, 2.4f);

        // CIELAB replaces the cube root by a straight line near black, where the root would be too
        // steep. Both give about 0.207 at the limit, so there is no jump.
        static float Root(float part) => part > 0.0089f ? MathF.Cbrt(part) : (7.787f * part) + 0.138f;
    }

    [Fact]
    public void Light_and_dark_shades_of_a_category_color_are_derived_from_its_base_color()
    {
        var fern = ConfigController.Instance.GetConfig<ColorConfig>().GetMarkerColorInfo(1).color;
        // The medium shade is the base color itself. The text shade has a quarter of each channel:
        // 0x7c is 124, and 0x1f is 31. The first two digits are the opacity, which stays full.
        Assert.Equal(
            ["#ffd5ebd6", "#ff7cc07e", "#ff548356", "#ff1f3020"],
            new[] { ColorType.Light, ColorType.Medium, ColorType.Dark, ColorType.TextGradient1 }.Select(part =>
                fern.GetColorByType(part).ToString()
            )
        );
    }

    [Fact]
    public void Settings_can_be_exported_as_spreadsheet_rows()
    {
        var lines = new PopUpPriorityCollection
        {
            _orderedPopUps = [OrreryGames.PopUps.PopUpType.Gift, OrreryGames.PopUps.PopUpType.Pause],
        };
        // A tab separates the cells of a row, so the title gets one cell and the whole list
        // another. The order of the list is kept.
        Assert.Equal("OrderedPopUps\tGift, Pause", lines.GetSheetData());
    }

    /// <summary>The names of the values that were reported as invalid.</summary>
    private IEnumerable<string> TakeFaults() =>
        TakeErrors()
            .SelectMany(static error => Regex.Matches(error, "([^ ]+): invalid value"))
            .Select(static fault => fault.Groups[1].Value);
}
