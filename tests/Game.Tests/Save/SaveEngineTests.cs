/*
 * Checks the path of the player's progress from a changed property to the file and back at the
 * next start, also when the save is damaged, invalid or can't be written. A test changes values
 * through SaveManager or Save, lets frames pass with Run so that the scheduled save is written,
 * and calls Start again to load what the files hold. Writes counts from the last Start. The tests
 * share KeyValueStore.Current, which writes in the background, so Finish comes before a test
 * touches the file itself. WriteSave plants a save, and LoadSavedRecord reads one without
 * restarting the session.
 */
namespace Lexora.Game.Tests.Save;

public sealed class SaveEngineTests : SaveTest
{
    [Fact]
    public void All_changes_in_one_frame_are_saved_in_one_write()
    {
        Start();
        for (var coins = 1; coins <= 10; coins++)
        {
            SaveManager.Coins = coins;
            SaveManager.IncrementSwipesMade(GameType.MainGame);
        }
        // The changes must make a frame due at once, so that the save doesn't wait for other
        // activity.
        Assert.Equal(0, Stage.UntilNextFrame());
        Run(1);
        Assert.Equal(1, Writes);
    }

    [Fact]
    public void Progress_is_restored_at_startup_without_a_cloud()
    {
        Start();
        SaveManager.Hints = 4;
        SaveManager.IsHintCompleted = true;
        SaveManager.LastTransactionId = "T1";
        SaveManager.DailyGoalsLastDayKey = 20260105;
        SaveManager.DailyGoalsPerTaskProgress = [1, 2];
        SaveManager.ProgressBarGift!.showPlayButtonNewTag = true;
        // The gift is an object that was changed in place, so no property setter has noticed the
        // change; this call reports it.
        SaveManager.SaveProgressBarGift();
        Run();

        Start();
        Assert.Equal((4, true, "T1"), (SaveManager.Hints, SaveManager.IsHintCompleted, SaveManager.LastTransactionId));
        Assert.Equal([1, 2], SaveManager.DailyGoalsPerTaskProgress);
        Assert.True(SaveManager.ProgressBarGift!.showPlayButtonNewTag);
        // This time SaveProgressBarGift isn't called. The change still reaches the disk, because
        // setting Hints schedules a write of the record that also contains the gift.
        SaveManager.ProgressBarGift.showPlayButtonNewTag = false;
        SaveManager.Hints = 1;
        Run();

        Start();
        Assert.Equal((1, false), (SaveManager.Hints, SaveManager.ProgressBarGift!.showPlayButtonNewTag));
    }

    /// <summary>
    /// The expected message also selects the kind of damage: a truncated file or a damaged save
    /// inside an intact file. Both must bring back the save before the last one, so 100 coins and
    /// not 200.
    /// </summary>
    [Theory]
    [InlineData("[LocalStoreService] Failed to load save data for key save: ")]
    [InlineData("[SavedFile] values.txt is damaged; the previous copy is used")]
    public void Damaged_save_is_replaced_by_the_previous_save_and_logged(string expectedError)
    {
        Start();
        SaveManager.Coins = 100;
        Run();
        SaveManager.Coins = 200;
        Run();

        if (expectedError.Contains("values.txt"))
        {
            // A write still running in the background could replace the truncated file, so it has
            // to end first.
            KeyValueStore.Current.Finish();
            File.WriteAllText(ValuesFile, File.ReadAllText(ValuesFile)[..500]);
        }
        else
        {
            // The file is intact, but a character of the save is missing.
            KeyValueStore.Current.Set("save", "2.0" + KeyValueStore.Current.GetText("save")[4..]);
            // Start reads the values from the disk again, so the damaged text has to be there and
            // not just in memory.
            KeyValueStore.Current.Flush();
        }

        Start();
        Assert.Equal(100, SaveManager.Coins);
        Assert.StartsWith(expectedError, Assert.Single(TakeErrors()));
    }

    [Fact]
    public void Invalid_values_in_a_save_are_logged_and_do_not_affect_other_values()
    {
        WriteSave(
            """
            {
              "saveVersion": 1, "currentLevel": 12, "ofAnotherVersion": { "gems": 3 }, "boardState": "none", "levelStatistics": null,
              "playerInventoryData": { "coins": "viele", "hints": 4 }, "gameStatistics": { "installTime": "٣١ ديسمبر" }
            }
            """
        );

        // The bad values stand beside good ones in the same objects: "coins" falls back to 0 while
        // "hints" next to it stays 4.
        Start();

        Assert.Equal((12, 4, 0), (SaveManager.CurrentLevel, SaveManager.Hints, SaveManager.Coins));
        Assert.Equal((DateTime.MinValue, 0), (Save.InstallTime, Save.BoardState.level));
        // The fourth piece of each message, split at spaces and colons, is the path of the field.
        // The exact list also demands that the unknown object, the null and the unreadable date
        // cause no error.
        Assert.Equal(
            ["boardState", "playerInventoryData.coins"],
            TakeErrors().Select(error => error.Split(' ', ':')[3])
        );
    }

    [Fact]
    public void Save_that_cannot_be_merged_at_startup_keeps_its_progress()
    {
        // Save purchases whose sum exceeds the range of long, so that the merge throws an exception.
        var saved = new LocalSaveConfigs { currentLevel = 12, playerInventoryData = { coins = 740, hints = 4 } };
        saved.playerInventoryData.coinLedger.bought["a"] = long.MaxValue;
        saved.playerInventoryData.coinLedger.bought["b"] = long.MaxValue;
        saved.purchaseStatistics.purchaseCount = 3;
        saved.progressBarGift.lastClaimedRewardIndex = 2;
        WriteSave(saved.GetJson());
        // The second start shows that the failed merge of the first one has not spoiled the stored
        // save.
        for (var start = 0; start < 2; start++)
        {
            Start();
            Assert.Equal((12, 740, 4), (SaveManager.CurrentLevel, SaveManager.Coins, SaveManager.Hints));
            Assert.Equal((3, 2), (SaveManager.PurchaseCount, SaveManager.ProgressBarGift!.lastClaimedRewardIndex));
            Assert.Contains(
                "Failed to process local data: Arithmetic operation resulted in an overflow.",
                TakeErrors()[0]
            );
        }
    }

    [Theory]
    [InlineData("null")]
    [InlineData("[]")]
    [InlineData("\"2.0\"")]
    [InlineData("""{ "saveVersion": 0, "playerInventoryData": { "coins": 7 } }""")]
    [InlineData("""{ "saveVersion": -1 }""")]
    public void Save_that_is_not_a_valid_record_is_replaced_by_the_previous_save(string text)
    {
        Start();
        SaveManager.Coins = 100;
        Run();
        // The text goes through the same store class as a real save, so it can be read back and
        // only its content is wrong. The case with version 0 holds 7 coins, which must not be
        // taken over.
        WriteSave(text);
        Start();
        Assert.Equal(100, SaveManager.Coins);
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void Failed_save_is_retried_after_a_second()
    {
        Start();
        // No background write may be under way when the folder is deleted. The file created in its
        // place then makes writing fail until it is removed.
        KeyValueStore.Current.Finish();
        Directory.Delete(Files.DataFolder, recursive: true);
        File.WriteAllText(Files.DataFolder, "not a folder");
        SaveManager.Coins = 5;
        Run(0.5);
        Assert.Equal((0, true), (Writes, Save.IsLocalSaveScheduled));
        Assert.Equal(2, TakeErrors().Length);

        File.Delete(Files.DataFolder);
        // The failed attempt is followed by a pause of about a second: after 0.5 + 0.4 = 0.9
        // seconds nothing is written yet, after another 0.2 seconds the retry has succeeded.
        Run(0.4);
        Assert.Equal(0, Writes);
        Run(0.2);
        Assert.Equal(1, Writes);
        Start();
        Assert.Equal(5, SaveManager.Coins);
    }

    [Fact]
    public void Failed_background_save_is_retried()
    {
        Start();
        KeyValueStore.Current.Finish();
        File.Delete(ValuesFile);
        // A folder with the name of the file blocks just this file, while the data folder itself
        // stays writable.
        Directory.CreateDirectory(ValuesFile);
        SaveManager.Coins = 5;
        Run();
        // Finish waits until the background write has failed; the next Run gives the save system a
        // frame to notice that and to schedule the save again.
        KeyValueStore.Current.Finish();
        Run();
        // Writes is already 1 because it counts saves handed to the store, not files that were
        // written. The coins can be read from the disk even though values.txt is blocked.
        Assert.Equal((1, true), (Writes, Save.IsLocalSaveScheduled));
        Assert.Equal(5, LoadSavedRecord().playerInventoryData.coins);
        Assert.StartsWith("[KeyValueStore] values.txt can't be written: ", TakeErrors()[0]);

        Directory.Delete(ValuesFile);
        // 1.1 seconds are just longer than the pause before a retry.
        Run(1.1);
        KeyValueStore.Current.Finish();
        Assert.True(File.Exists(ValuesFile));
    }

    [Fact]
    public void Playtime_is_saved_when_the_window_loses_the_focus()
    {
        Start();
        Save.Playtime = 77;
        // Nothing here asks for a save directly, so losing the focus has to lead to one.
        Stage.NotifyFocus(false);
        Run();
        Start();
        Assert.Equal(77, Save.Playtime);
    }

    [Fact]
    public void Changes_made_while_the_game_closes_are_saved()
    {
        Start();
        // The coins change while the stage is being disposed, and no Run follows, so Dispose
        // itself must bring the change to the disk.
        Stage.Quitting += () => SaveManager.Coins = 8;
        Stage.Dispose();

        Assert.Equal(8, LoadSavedRecord().playerInventoryData.coins);
    }

    [Fact]
    public void Saved_dates_do_not_depend_on_the_regional_settings_of_the_computer()
    {
        // Day and month are both at most 12, so a mix-up would give another valid date, 11 May,
        // instead of an error.
        var date = new DateTime(2026, 11, 5, 18, 30, 0);
        var region = CultureInfo.CurrentCulture;
        try
        {
            Start();
            CultureInfo.CurrentCulture = new("de-DE");
            SaveManager.NoAdsEndTime = date;
            // The date was written with German settings and is read with Arabic ones, whose
            // default calendar counts other years.
            CultureInfo.CurrentCulture = new("ar-SA");
            Assert.Equal(date, SaveManager.NoAdsEndTime);
            // ToLocalTime treats a date without a kind as UTC. The setter has to convert the local
            // time back, so the same UTC text is stored in any time zone.
            SaveManager.NoAdsEndTime = date.ToLocalTime();
            Assert.Equal(
                ("11/05/2026 18:30:00", date),
                (Save.CloudSaveConfig!.gameStatistics.noAdsEndTime, SaveManager.NoAdsEndTime)
            );

            CultureInfo.CurrentCulture = new("de-DE");
            // A text in the day-first format of the current region must be readable too; 31 can't
            // be taken for a month.
            Save.CloudSaveConfig!.gameStatistics.installTime = "31.12.2025 23:59:58";
            Assert.Equal(new(2025, 12, 31, 23, 59, 58), Save.InstallTime);
        }
        finally
        {
            CultureInfo.CurrentCulture = region;
        }
    }

    [Fact]
    public void Deleted_progress_stays_deleted_after_a_restart()
    {
        Start();
        SaveManager.CurrentLevel = 30;
        // This value lies outside the save record, and deleting the progress must remove it as
        // well.
        KeyValueStore.Current.Set("device_saved_language", "hi");
        Run();

        SaveManager.Instance.DeleteSave();
        Assert.Equal(1, SaveManager.CurrentLevel);
        Run();
        Start();
        Assert.Equal(1, SaveManager.CurrentLevel);
        Assert.False(KeyValueStore.Current.Has("device_saved_language"));
    }

    [Fact]
    public void Save_from_a_newer_version_is_backed_up_before_it_is_overwritten()
    {
        const string NewerSave = """{"saveVersion":3,"currentLevel":12,"userId":"player-7","pet":"cat"}""";
        Start();
        WriteSave(NewerSave);
        Start();
        // The user ID has to be registered with the log as a secret as soon as the save is loaded.
        Assert.Contains("player-7", Log.Secrets);
        SaveManager.Coins = 5;
        Run();

        Start();
        Assert.Equal((12, 5), (SaveManager.CurrentLevel, SaveManager.Coins));
        // The backup's key ends with the version of the save. Its text must be identical to the
        // newer save, including "pet", which a rewritten record could lose.
        Assert.Equal(NewerSave, StringEncrypt.Decrypt(KeyValueStore.Current.GetText("LocalSaveConfigs.v3")));
    }

    /// <summary>Reads the save from the disk, as the next start of the game does.</summary>
    private static LocalSaveConfigs LoadSavedRecord()
    {
        // The store of the running session is set aside and put back at the end, so the test can
        // go on with it. Finish comes first, because the new store sees only what has reached the
        // disk.
        var currentStore = KeyValueStore.Current;
        currentStore.Finish();
        KeyValueStore.Current = new(ValuesFile);
        var record = new LocalSaveConfigs();
        record.ApplyJson(new LocalStoreService("save").GetSave());
        KeyValueStore.Current = currentStore;
        return record;
    }

    /// <summary>Replaces the save on the device.</summary>
    private static void WriteSave(string json) => new LocalStoreService("save").SetSave(json);
}
