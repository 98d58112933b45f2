using System.Reflection;

namespace Lexora.Game.Tests.Save;

public sealed class SavedValuesTests : SaveTest
{
    [Theory]
    [InlineData(typeof(PlayerSave))]
    [InlineData(typeof(SaveManager))]
    public void Every_value_has_its_own_place_and_comes_back_at_the_next_start(Type facade)
    {
        Start();
        var values = PropertiesOf(facade)
            .Select((property, place) => (Property: property, Value: Sample(property.PropertyType, place + 2)))
            .ToList();
        Assert.True(values.Count > 60);
        foreach (var (property, value) in values)
        {
            property.SetValue(Save, value);
        }

        Run();

        Start();
        Assert.All(values, entry => Assert.Equal(entry.Value, entry.Property.GetValue(Save)));

        var flags = PropertiesOf(facade).Where(property => property.PropertyType == typeof(bool)).ToList();
        flags.ForEach(flag => flag.SetValue(Save, false));
        foreach (var flag in flags)
        {
            flag.SetValue(Save, true);
            Assert.Same(flag, Assert.Single(flags, other => other.GetValue(Save) is true));
            flag.SetValue(Save, false);
        }
    }

    [Fact]
    public void Every_record_comes_back_without_the_backend()
    {
        Start();
        var number = 2;
        SaveConfig[] records = [Save.LocalSaveConfig!, Save.CloudSaveConfig!];
        Array.ForEach(records, record => Fill(record, ref number));
        Save.SaveToCloud();
        Run();
        var saved = records.Select(TextOf).ToList();

        Start();
        Assert.Equal(saved, [TextOf(Save.LocalSaveConfig!), TextOf(Save.CloudSaveConfig!)]);

        static string TextOf(SaveConfig record)
        {
            record.saveTime = "";
            return record.GetJson();
        }
    }

    [Fact]
    public void The_season_shares_the_main_games_counts_and_not_its_board()
    {
        Start();
        SaveManager.IncrementLevelAttempts(GameType.DailyChallenge, 1);
        SaveManager.IncrementLevelAttempts(GameType.SeasonEvent, 2);
        SaveManager.IncrementSwipesMade(GameType.MainGame);
        Assert.Equal([2, 1, 2], Enum.GetValues<GameType>().Select(SaveManager.GetLevelAttempts));
        Assert.Equal([1, 0, 1], Enum.GetValues<GameType>().Select(SaveManager.GetSwipesMade));

        var manager = SaveManager.Instance;
        manager.SaveBoardState(new() { level = 1 }, GameType.MainGame);
        Assert.Equal(0, manager.GetBoardState(GameType.MainGame).level);
        manager.Enabled = true;
        foreach (var gameType in Enum.GetValues<GameType>())
        {
            manager.SaveBoardState(new() { level = 10 + (int)gameType, playerSequence = [0] }, gameType);
        }

        manager.ClearLevelProgress(GameType.DailyChallenge);
        Assert.Equal([10, 0, 12], Enum.GetValues<GameType>().Select(gameType => manager.GetBoardState(gameType).level));
        Assert.Equal([2, 0, 2], Enum.GetValues<GameType>().Select(SaveManager.GetLevelAttempts));
        Assert.True(Save.HasBoardState(10));
    }

    [Fact]
    public void Before_the_records_are_loaded_the_player_is_a_new_one_and_nothing_is_kept()
    {
        SaveManager.CurrentLevel = 5;
        Assert.Equal(
            (1, true, 0, ""),
            (SaveManager.CurrentLevel, SaveManager.SoundEnabled, SaveManager.HintAdsAvailable, Save.UserId)
        );
        Assert.Null(SaveManager.AdGrace);
        Start();
        Assert.Equal((1, -1), (SaveManager.CurrentLevel, SaveManager.HintAdsAvailable));
    }

    [Fact]
    public void Only_the_sound_and_the_music_tell_of_their_switch()
    {
        Start();
        void Note() => Told.Add("changed");
        SaveManager.AudioSettingsChanged += Note;
        SaveManager.SoundEnabled = false;
        SaveManager.HapticEnabled = false;
        SaveManager.MusicEnabled = false;
        SaveManager.AudioSettingsChanged -= Note;
        Assert.Equal(2, Told.Count);
    }

    private static IEnumerable<PropertyInfo> PropertiesOf(Type facade) =>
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

    /// <summary>Gives every field, and those of the records in it, a value that no other has. The cloud record shares its own with the device's.</summary>
    private static object Fill(object record, ref int number)
    {
        foreach (var field in record.GetType().GetFields().Where(IsMeant))
        {
            field.SetValue(record, SampleOf(field.FieldType, field.GetValue(record), ref number));
        }

        return record;

        // The cloud record has settings of its own, too. A list of a record's own kind would never end.
        bool IsMeant(FieldInfo field) =>
            record switch
            {
                CloudSaveConfigs => field.DeclaringType == typeof(SharedSaveConfig)
                    || field.FieldType.IsClass && field.DeclaringType == typeof(CloudSaveConfigs),
                LocalSaveConfigs => field.DeclaringType == typeof(LocalSaveConfigs),
                _ => field.FieldType != typeof(List<>).MakeGenericType(record.GetType()),
            };
    }

    private static object SampleOf(Type type, object? old, ref int number)
    {
        number++;
        if (type.IsValueType)
        {
            return Sample(type, number);
        }

        if (type == typeof(string))
        {
            return SavedDate.WriteUtc(new DateTime(2026, 1, 1).AddHours(number));
        }

        if (!type.IsGenericType)
        {
            return Fill(old ?? Activator.CreateInstance(type)!, ref number);
        }

        if (type == typeof(Dictionary<string, long>))
        {
            return new Dictionary<string, long> { [$"key {number}"] = number };
        }

        var list = (System.Collections.IList)Activator.CreateInstance(type)!;
        list.Add(SampleOf(type.GenericTypeArguments[0], null, ref number));
        return list;
    }

    private static object Sample(Type type, int number) =>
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
