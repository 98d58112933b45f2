using System.Collections;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests.Save;

/// <summary>Damage to a save must not affect anything but the damaged part.</summary>
public sealed class DamageTests : SaveTest
{
    private static readonly string[] InvalidValues =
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

    /// <summary>
    /// If one of these fields is invalid, the game discards the whole record that contains it. Lists of numbers are
    /// also discarded as a whole if one of the numbers is invalid.
    /// </summary>
    private static readonly string[] RequiredFields =
    [
        "noAdsEndTime",
        "lastDayKey",
        "boundStartDateUtc",
        "pendingRewardIndex",
    ];

    private static readonly Regex LegacyNoAds = new(@"^\$\.gameStatistics\.noAds\w+\.before ");

    private readonly Random random = new(9);

    [Fact]
    public void Invalid_value_anywhere_in_a_save_leaves_all_other_values_unchanged()
    {
        var save = CreateFilledRecord().GetJson();

        // Don't compare the device's name and the counts of its changes. A damaged device gets a new name, and a
        // damaged inventory starts counting again. Ad-free time from older versions is calculated from its start and
        // end, so it changes with them.
        var intactValues = LoadValues(save)
            .Where(static value =>
                !value.StartsWith($"$.{nameof(LocalSaveConfigs.device)} ")
                && !value.StartsWith("$.playerInventoryData.changes.")
                && !LegacyNoAds.IsMatch(value)
            )
            .ToList();
        for (var i = 0; i < 200; i++)
        {
            var damaged = JsonNode.Parse(save)!;
            var nodes = GetDescendants(damaged).ToList();
            var node = nodes[random.Next(nodes.Count)];
            var affectsParent =
                node is JsonValue && (node.Parent is JsonArray || RequiredFields.Contains(node.GetPropertyName()));
            var affectedPath = (affectsParent ? node.Parent! : node).GetPath();
            var invalidValue = InvalidValues[random.Next(InvalidValues.Length)];
            node.ReplaceWith(JsonNode.Parse(invalidValue));

            // Removing a list entry changes the indices of the entries after it, so compare the values without their
            // indices.
            var remainingValues = LoadValues(damaged.ToJsonString()).Select(RemoveIndices).ToHashSet();
            Assert.Equal(
                [],
                intactValues
                    .Where(value => !value.StartsWith(affectedPath) && !remainingValues.Contains(RemoveIndices(value)))
                    .Select(value => $"Lost value: {value}, after {affectedPath} was set to {invalidValue}")
            );
        }
    }

    [Fact]
    public void Damaged_save_file_loses_at_most_the_last_change()
    {
        Start();
        foreach (var coins in (int[])[100, 200])
        {
            SaveManager.CurrentLevel = 12;
            SaveManager.Coins = coins;
            SaveManager.Hints = coins / 10;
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

            var damagedFile = files.Keys.ElementAt(random.Next(files.Count));
            File.WriteAllBytes(damagedFile, Damage(files[damagedFile]));
            Start();
            var isNewestFile = damagedFile == ValuesFile;
            var coins = isNewestFile ? 100 : 200;
            Assert.Equal(
                (12, coins, coins / 10, isNewestFile),
                (SaveManager.CurrentLevel, SaveManager.Coins, SaveManager.Hints, Save.HasLocalDataLoss)
            );
            TakeErrors();
        }
    }

    /// <summary>Truncates a file, or flips one or 50 of its bits.</summary>
    private byte[] Damage(byte[] bytes)
    {
        var kind = random.Next(3);
        if (kind == 0)
        {
            return bytes[..random.Next(bytes.Length)];
        }

        byte[] damaged = [.. bytes];
        for (var flips = kind == 1 ? 1 : 50; flips > 0; flips--)
        {
            damaged[random.Next(damaged.Length)] ^= (byte)(1 << random.Next(8));
        }

        return damaged;
    }

    /// <summary>Creates a record in which no value is the default.</summary>
    private static LocalSaveConfigs CreateFilledRecord()
    {
        var record = new LocalSaveConfigs();
        var number = 1;
        Fill(record);
        record.saveVersion = 1;
        record.ConfigID = "LocalSave";
        return record;

        // Lists of the record's own type are skipped, because filling them would never end.
        void Fill(object part)
        {
            foreach (
                var field in part.GetType()
                    .GetFields()
                    .Where(field => field.FieldType != typeof(List<>).MakeGenericType(part.GetType()))
            )
            {
                field.SetValue(part, CreateValue(field.FieldType));
            }
        }

        object CreateValue(Type type)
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
                list.Add(CreateValue(type.GenericTypeArguments[0]));
                list.Add(CreateValue(type.GenericTypeArguments[0]));
            }
            else
            {
                Fill(value);
            }

            return value;
        }
    }

    /// <summary>Starts the game with a save, and returns the path and value of everything that was loaded.</summary>
    private List<string> LoadValues(string save)
    {
        new LocalStoreService("save").SetSave(save);
        Start();
        TakeErrors();
        return
        [
            .. GetDescendants(JsonNode.Parse(Save.LocalSaveConfig!.GetJson())!)
                .Where(node => node is JsonValue && node.GetPath() != "$.saveTime")
                .Select(node => $"{node.GetPath()} {node.ToJsonString()}"),
        ];
    }

    private static string RemoveIndices(string value) => Regex.Replace(value, @"\[\d+\]", "");

    private static IEnumerable<JsonNode> GetDescendants(JsonNode node) =>
        (
            node switch
            {
                JsonObject record => record.Select(field => field.Value),
                JsonArray list => list,
                _ => [],
            }
        )
            .OfType<JsonNode>()
            .SelectMany(child => GetDescendants(child).Prepend(child));
}
