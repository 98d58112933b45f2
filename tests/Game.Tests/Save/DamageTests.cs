using System.Collections;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests.Save;

/// <summary>Whatever happens to a save costs the player at most what was hit.</summary>
public sealed class DamageTests : SaveTest
{
    private static readonly string[] OddValues =
    [
        "null",
        "-7",
        "1e99",
        "3.5",
        "\"odd\"",
        "\"\"",
        "[]",
        "[null]",
        "{}",
        "true",
    ];

    /// <summary>What lies beside these means nothing without them, as in a list of numbers, where the place may count.</summary>
    private static readonly string[] Keys = ["noAdsEndTime", "lastDayKey", "boundStartDateUtc", "pendingRewardIndex"];

    private readonly Random random = new(9);

    [Fact]
    public void An_odd_value_anywhere_in_a_save_costs_nothing_else()
    {
        var save = Full().GetJson();

        // A damaged device counts its changes under a new name, and a damaged inventory starts counting again.
        var whole = Loaded(save)
            .Where(static value =>
                !value.StartsWith($"$.{nameof(LocalSaveConfigs.device)} ")
                && !value.StartsWith("$.playerInventoryData.changes.")
            )
            .ToList();
        for (var i = 0; i < 200; i++)
        {
            var damaged = JsonNode.Parse(save)!;
            var places = Below(damaged).ToList();
            var place = places[random.Next(places.Count)];
            var path = (
                place is JsonValue && (place.Parent is JsonArray || Keys.Contains(place.GetPropertyName()))
                    ? place.Parent!
                    : place
            ).GetPath();
            var invalid = OddValues[random.Next(OddValues.Length)];
            place.ReplaceWith(JsonNode.Parse(invalid));

            // What comes after a lost entry of a list moves up.
            var left = Loaded(damaged.ToJsonString()).Select(Anywhere).ToHashSet();
            Assert.Equal(
                [],
                whole
                    .Where(value => !value.StartsWith(path) && !left.Contains(Anywhere(value)))
                    .Select(value => $"{path} = {invalid} costs {value}")
            );
        }
    }

    [Fact]
    public void A_damaged_file_costs_at_most_the_last_change()
    {
        Start();
        foreach (var coins in (int[])[100, 200])
        {
            (SaveManager.CurrentLevel, SaveManager.Coins, SaveManager.Hints) = (12, coins, coins / 10);
            Run();
            KeyValueStore.Current.Finish();
        }

        var files = Directory.GetFiles(Files.DataFolder).ToDictionary(path => path, File.ReadAllBytes);
        for (var i = 0; i < 200; i++)
        {
            KeyValueStore.Current.Finish();
            foreach (var (path, bytes) in files)
            {
                File.WriteAllBytes(path, bytes);
            }

            var hit = files.Keys.ElementAt(random.Next(files.Count));
            File.WriteAllBytes(hit, Damaged(files[hit], random.Next(3)));
            Start();
            var expected = hit == ValuesFile ? 100 : 200;
            Assert.Equal(
                (12, expected, expected / 10, hit == ValuesFile),
                (SaveManager.CurrentLevel, SaveManager.Coins, SaveManager.Hints, Save.HasLocalDataLoss)
            );
            TakeErrors();
        }
    }

    private byte[] Damaged(byte[] bytes, int how)
    {
        var damaged = how == 0 ? bytes[..random.Next(bytes.Length)] : [.. bytes];
        for (
            var flips =
                how == 1 ? 1
                : how == 2 ? 50
                : 0;
            flips > 0;
            flips--
        )
        {
            damaged[random.Next(damaged.Length)] ^= (byte)(1 << random.Next(8));
        }

        return damaged;
    }

    /// <summary>A record in which no value is that of a new one.</summary>
    private static LocalSaveConfigs Full()
    {
        var record = new LocalSaveConfigs();
        var number = 1;
        Fill(record);
        (record.saveVersion, record.ConfigID) = (1, "LocalSave");
        return record;

        // A list of a record's own kind would never end.
        void Fill(object part)
        {
            foreach (
                var field in part.GetType()
                    .GetFields()
                    .Where(field => field.FieldType != typeof(List<>).MakeGenericType(part.GetType()))
            )
            {
                field.SetValue(part, Value(field.FieldType));
            }
        }

        object Value(Type type)
        {
            number++;
            if (type == typeof(string))
            {
                return $"{new DateTime(2026, 1, 1).AddDays(number):O}";
            }

            if (type.IsPrimitive || type.IsEnum)
            {
                return type == typeof(bool) ? true
                    : type.IsEnum ? Enum.ToObject(type, 1)
                    : Convert.ChangeType(number, type);
            }

            var value = Activator.CreateInstance(type)!;
            if (value is IList list)
            {
                list.Add(Value(type.GenericTypeArguments[0]));
                list.Add(Value(type.GenericTypeArguments[0]));
            }
            else
            {
                Fill(value);
            }

            return value;
        }
    }

    /// <summary>Every single value of a save after a start with it.</summary>
    private List<string> Loaded(string save)
    {
        new LocalStoreService("save").SetSave(save);
        Start();
        TakeErrors();
        return
        [
            .. Below(JsonNode.Parse(Save.LocalSaveConfig!.GetJson())!)
                .Where(node => node is JsonValue && node.GetPath() != "$.saveTime")
                .Select(node => $"{node.GetPath()} {node.ToJsonString()}"),
        ];
    }

    private static string Anywhere(string value) => Regex.Replace(value, @"\[\d+\]", "");

    private static IEnumerable<JsonNode> Below(JsonNode node) =>
        (
            node switch
            {
                JsonObject record => record.Select(field => field.Value),
                JsonArray list => list,
                _ => [],
            }
        )
            .OfType<JsonNode>()
            .SelectMany(inner => Below(inner).Prepend(inner));
}
