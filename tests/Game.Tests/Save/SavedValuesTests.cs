/*
 * Checks that saved properties and fields keep their values over a restart, and that game types,
 * early changes and audio switches follow their rules. Reflection finds the properties and fields,
 * so new ones are covered without a change here. GetSavedProperties and CreateValue serve the test
 * of the properties; Fill and CreateUniqueValue call each other to fill whole records from one
 * running number. Values differ where their type allows it, so that two members that share a
 * storage place by mistake are noticed.
 */
using System.Reflection;

namespace Lexora.Game.Tests.Save;

public sealed class SavedValuesTests : SaveTest
{
    [Theory]
    [InlineData(typeof(PlayerSave))]
    [InlineData(typeof(SaveManager))]
    public void Every_saved_property_is_restored_at_the_next_start(Type facade)
    {
        Start();
        // Numbers start at 2, so that they differ from the common defaults 0 and 1.
        var values = GetSavedProperties(facade)
            .Select((property, index) => (Property: property, Value: CreateValue(property.PropertyType, index + 2)))
            .ToList();
        // Guards against a filter that finds hardly any properties, with which the test would pass
        // without checking much.
        Assert.True(values.Count > 60);
        foreach (var (property, value) in values)
        {
            // Reflection ignores the target object for static properties, so the same call works
            // for both facades.
            property.SetValue(Save, value);
        }

        Run();

        Start();
        Assert.All(values, entry => Assert.Equal(entry.Value, entry.Property.GetValue(Save)));

        // All flags were true above, which can't reveal two properties that use the same field.
        // Now one flag at a time is true, and it must be the only one that reads as true.
        var flags = GetSavedProperties(facade).Where(property => property.PropertyType == typeof(bool)).ToList();
        flags.ForEach(flag => flag.SetValue(Save, false));
        foreach (var flag in flags)
        {
            flag.SetValue(Save, true);
            Assert.Same(flag, Assert.Single(flags, other => other.GetValue(Save) is true));
            flag.SetValue(Save, false);
        }
    }

    [Fact]
    public void Every_saved_field_is_restored_even_without_the_backend()
    {
        Start();
        var number = 2;
        SaveConfig[] records = [Save.LocalSaveConfig!, Save.CloudSaveConfig!];
        Array.ForEach(records, record => Fill(record, ref number));
        // Fill writes to the fields directly and no setter notices it, so the save has to be
        // requested.
        Save.SaveToCloud();
        Run();
        var savedJson = records.Select(GetJson).ToList();

        // Start gets no cloud service here, so the cloud record also has to come back from the
        // device.
        Start();
        Assert.Equal(savedJson, [GetJson(Save.LocalSaveConfig!), GetJson(Save.CloudSaveConfig!)]);

        static string GetJson(SaveConfig record)
        {
            // The time of saving can differ between the two sessions and is not part of the
            // comparison.
            record.saveTime = "";
            return record.GetJson();
        }
    }

    [Fact]
    public void Season_event_shares_the_main_games_statistics_but_not_its_saved_board()
    {
        Start();
        SaveManager.IncrementLevelAttempts(GameType.DailyChallenge, 1);
        SaveManager.IncrementLevelAttempts(GameType.SeasonEvent, 2);
        SaveManager.IncrementSwipesMade(GameType.MainGame);
        // The results are in the order MainGame, DailyChallenge, SeasonEvent. The 2 attempts of
        // the season event also appear for the main game, and the swipe of the main game also
        // appears for the season event.
        Assert.Equal([2, 1, 2], Enum.GetValues<GameType>().Select(SaveManager.GetLevelAttempts));
        Assert.Equal([1, 0, 1], Enum.GetValues<GameType>().Select(SaveManager.GetSwipesMade));

        var manager = SaveManager.Instance;
        manager.SaveBoardState(new() { level = 1 }, GameType.MainGame);
        // Boards are not stored until Enabled is set, so the level is still 0.
        Assert.Equal(0, manager.GetBoardState(GameType.MainGame).level);
        manager.Enabled = true;
        foreach (var gameType in Enum.GetValues<GameType>())
        {
            manager.SaveBoardState(new() { level = 10 + (int)gameType, playerSequence = [0] }, gameType);
        }

        // Clearing the daily challenge removes board 11 and its one attempt; boards 10 and 12 and
        // the shared attempts remain.
        manager.ClearLevelProgress(GameType.DailyChallenge);
        Assert.Equal([10, 0, 12], Enum.GetValues<GameType>().Select(gameType => manager.GetBoardState(gameType).level));
        Assert.Equal([2, 0, 2], Enum.GetValues<GameType>().Select(SaveManager.GetLevelAttempts));
        Assert.True(Save.HasBoardState(10));
    }

    [Fact]
    public void Save_values_changed_before_the_save_is_loaded_are_ignored()
    {
        // Start has not been called yet, so there is no record that could take the value, and the
        // getters below return fixed defaults.
        SaveManager.CurrentLevel = 5;
        Assert.Equal(
            (1, true, 0, ""),
            (SaveManager.CurrentLevel, SaveManager.SoundEnabled, SaveManager.HintAdsAvailable, Save.UserId)
        );
        Assert.Null(SaveManager.AdGrace);
        Start();
        // Level 1 shows that the early change was dropped and not applied later. HintAdsAvailable
        // is 0 without a save but -1 in a new one.
        Assert.Equal((1, -1), (SaveManager.CurrentLevel, SaveManager.HintAdsAvailable));
    }

    [Fact]
    public void Only_sound_and_music_switches_raise_AudioSettingsChanged()
    {
        Start();
        void OnChanged() => Received.Add("changed");
        SaveManager.AudioSettingsChanged += OnChanged;
        SaveManager.SoundEnabled = false;
        SaveManager.HapticEnabled = false;
        SaveManager.MusicEnabled = false;
        // The event is static, so the handler would otherwise outlive this test.
        SaveManager.AudioSettingsChanged -= OnChanged;
        Assert.Equal(2, Received.Count);
    }

    /// <summary>
    /// Selects the writable properties declared by the facade itself whose types CreateValue can
    /// produce. Two are excluded by name, and properties that hold whole records are left out.
    /// </summary>
    private static IEnumerable<PropertyInfo> GetSavedProperties(Type facade) =>
        facade
            .GetProperties(
                BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.Static | BindingFlags.Instance
            )
            .Where(property =>
                property.CanWrite
                && property.Name is not (nameof(SaveManager.Enabled) or nameof(SaveManager.DailyGoalsUsePaidSegment))
            )
            .Where(property =>
                property.PropertyType.IsValueType
                || property.PropertyType == typeof(string)
                || property.PropertyType == typeof(List<int>)
            );

    /// <summary>Sets every field of a record, and of the records inside it, to a unique value.</summary>
    private static object Fill(object record, ref int number)
    {
        // Lists and nested records are filled recursively, with the same counter.
        foreach (var field in record.GetType().GetFields().Where(MustBeFilled))
        {
            field.SetValue(record, CreateUniqueValue(field.FieldType, field.GetValue(record), ref number));
        }

        return record;

        // Both save records share the fields of SharedSaveConfig, so those are only filled once. The cloud record's own
        // settings and base fields are skipped, and so are lists of a record's own type, because filling them would
        // never end.
        bool MustBeFilled(FieldInfo field) =>
            record switch
            {
                CloudSaveConfigs => field.DeclaringType == typeof(SharedSaveConfig)
                    || field.FieldType.IsClass && field.DeclaringType == typeof(CloudSaveConfigs),
                LocalSaveConfigs => field.DeclaringType == typeof(LocalSaveConfigs),
                _ => field.FieldType != typeof(List<>).MakeGenericType(record.GetType()),
            };
    }

    private static object CreateUniqueValue(Type type, object? oldValue, ref int number)
    {
        // Each call takes a new number, also for a list or a record, so numbers can be skipped but
        // are not used twice.
        number++;
        if (type.IsValueType)
        {
            return CreateValue(type, number);
        }

        if (type == typeof(string))
        {
            // Any string gets a valid date, because SaveSanitizer resets other text in date
            // fields. For example, 27 becomes 2 January 2026, 03:00.
            return SavedDate.WriteUtc(new DateTime(2026, 1, 1).AddHours(number));
        }

        if (!type.IsGenericType)
        {
            // An existing record is filled in place; a missing one, such as a new list item, is
            // created first.
            return Fill(oldValue ?? Activator.CreateInstance(type)!, ref number);
        }

        if (type == typeof(Dictionary<string, long>))
        {
            // A dictionary is not an IList, so it has to be handled before the cast below.
            return new Dictionary<string, long> { [$"key {number}"] = number };
        }

        var list = (System.Collections.IList)Activator.CreateInstance(type)!;
        list.Add(CreateUniqueValue(type.GenericTypeArguments[0], null, ref number));
        return list;
    }

    /// <summary>
    /// Turns a number into a value of the type: 5 becomes 5, "text 5" or 05:00 on 1 January 2026.
    /// Flags are always true and enums always 1, so these are not unique. The last case accepts
    /// only enums; Enum.ToObject throws for another type.
    /// </summary>
    private static object CreateValue(Type type, int number) =>
        type switch
        {
            _ when type == typeof(int) => number,
            _ when type == typeof(long) => (long)number,
            _ when type == typeof(float) => (float)number,
            _ when type == typeof(bool) => true,
            _ when type == typeof(string) => $"text {number}",
            _ when type == typeof(DateTime) => new DateTime(2026, 1, 1).AddHours(number),
            _ when type == typeof(List<int>) => new List<int> { number },
            _ => Enum.ToObject(type, 1),
        };
}
