using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Lexora.LocalBackend;

/// <summary>
/// What comes and goes by itself, from schedule.json beside the segments: season events with levels of their own, and offers. Each
/// change has a version of its own, the second in which it came, so that nobody takes an old one for new.
/// </summary>
internal sealed record Schedule(long V, DateTime From, Schedule.EventPlan Events, Schedule.OfferPlan Offers)
{
    private const string Levels = "ThematicLevelsCollection";

    /// <param name="Days">How long each is on.</param>
    /// <param name="Levels">How many levels each has, in every language.</param>
    /// <param name="Gifts">In the form in which the game reads them.</param>
    internal sealed record EventPlan(int Days, int Rest, int Levels, string[] Themes, JsonElement Gifts);

    internal sealed record OfferPlan(int Days, int Discount, string[] Themes);

    /// <summary>The settings that hold at a moment, which replace those of the same name.</summary>
    /// <param name="collections">All levels that there are.</param>
    public IEnumerable<(string Config, SettingsVariant Variant)> At(DateTime now, IReadOnlyDictionary<string, SettingsVariant> collections)
    {
        var (number, start) = TurnAt(now, Events.Days + Events.Rest);
        var theme = Events.Themes[number % Events.Themes.Length];
        var name = theme.ToLowerInvariant();
        yield return ("ThematicEventCollection", Made(start, new
        {
            thematicEvents = new[]
            {
                new
                {
                    id = number + 1,
                    name = theme,
                    addressablesKey = $"EventArt/{name}",
                    startDateUtc = Text(start),
                    endDateUtc = Text(start.AddDays(Events.Days)),
                    rewards = JsonSerializer.Serialize(Events.Gifts),
                },
            },
        }));
        if (collections.GetValueOrDefault($"{Levels}.{name}-1", collections.GetValueOrDefault(Levels)!) is { } levels)
        {
            // Levels are shipped with the game too, those of one event: even when they were made after this one began, its own are newer.
            yield return (Levels, levels with { V = Math.Max(levels.V + 1, VersionOf(start)), Content = Cut(levels.Content) });
        }

        (number, start) = TurnAt(now, Offers.Days);
        var season = Offers.Themes[number % Offers.Themes.Length];
        yield return ("HolidayOfferSettings", Made(start, new
        {
            eventID = string.Create(CultureInfo.InvariantCulture, $"offer_{season}_{number + 1}"),
            addressablesKey = $"OfferArt/{season}",
            startDateUtc = $"{start:s}Z",
            endDateUtc = $"{start.AddDays(Offers.Days):s}Z",
            dailyFrequency = "0",
            offerDiscount = Offers.Discount.ToString(CultureInfo.InvariantCulture),
        }));
    }

    private static string Text(DateTime date) => date.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);

    /// <summary>Which turn it is, and when it began. Before the first day it is the first one.</summary>
    private (int Number, DateTime Start) TurnAt(DateTime now, int days)
    {
        var number = Math.Max(0, (int)Math.Floor((now - From).TotalDays / days));
        return (number, From.AddDays(number * days));
    }

    private SettingsVariant Made<T>(DateTime start, T content) => new(VersionOf(start), JsonSerializer.SerializeToElement(content));

    private long VersionOf(DateTime start) => new DateTimeOffset(start, TimeSpan.Zero).ToUnixTimeSeconds() + V;

    /// <summary>Every language has the same number of levels: it decides when the event is won.</summary>
    private JsonElement Cut(JsonElement collection)
    {
        var content = JsonNode.Parse(collection.GetRawText())!;
        foreach (var pack in content["levelCollectionConfigData"]!.AsArray())
        {
            pack!["totalLevels"] = Math.Min((int)pack["totalLevels"]!, Events.Levels);
        }

        return JsonSerializer.SerializeToElement(content);
    }
}
