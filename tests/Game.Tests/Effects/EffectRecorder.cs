/*
 * Turns the behavior of a running game into short texts that stay the same from run to run. The
 * constructor takes the place of the desktop and listens to log lines, analytics events and
 * popups, whose handlers append to one list in the order in which things happen. Saved values,
 * closed popups and the current screen are found differently: Take compares a new snapshot with
 * the one of the previous call and then keeps the new one. GetContent is independent of this and
 * reads what the stage shows now.
 */
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Lexora.Game.Tests.Sight;

namespace Lexora.Game.Tests.Effects;

/// <summary>
/// Describes what happens in a game: which popups open and close, which values are saved, which analytics events are
/// sent, which sounds are played, and what is shown.
/// </summary>
internal sealed partial class EffectRecorder : IDisposable, IDesktop
{
    private readonly TestGame game;
    /// <summary>
    /// Initialized before the constructor's body replaces the current desktop, so Dispose can put
    /// the previous one back.
    /// </summary>
    private readonly IDesktop desktop = Desktop.Current;
    private readonly List<string> effects = [];
    /// <summary>
    /// This and the next two fields are the snapshot of the last call of Take, with which the next
    /// call compares.
    /// </summary>
    private Dictionary<string, string> save;
    private List<string> popUps;
    private string screen;

    public EffectRecorder(TestGame game)
    {
        this.game = game;
        Desktop.Current = this;
        Log.LineWritten += Listen;
        Numbers.DesignEventEnricher += Record;
        PopUpsManager.OnPopupShow += RecordPopUp;
        EventManager.Instance.Subscribe(new EventListener<LevelRestartEvent>(_ => effects.Add("restarts the level")));
        // The first snapshot is taken here, so what was saved or open before the recorder existed
        // isn't reported.
        save = GetSave();
        popUps = GetPopUps();
        screen = GetScreen();
    }

    /// <summary>Everything that happened since the last call.</summary>
    /// <param name="shown">What is shown now and wasn't before.</param>
    public string Take(string shown = "")
    {
        var (oldSave, oldPopUps, oldScreen) = (save, popUps, screen);
        save = GetSave();
        popUps = GetPopUps();
        screen = GetScreen();
        // The order is fixed: closed popups, a new screen, recorded effects, changed values, new
        // content. A value that wasn't saved before counts as changed from an empty text, while
        // one that is no longer saved isn't mentioned.
        var result = string.Join(
            "; ",
            [
                .. oldPopUps.Except(popUps).Select(static name => $"closes {name}"),
                .. screen == oldScreen ? Array.Empty<string>() : [$"goes to {screen}"],
                .. effects,
                .. save.Where(value => oldSave.GetValueOrDefault(value.Key) != value.Value)
                    .Select(value => DescribeChange(value.Key, oldSave.GetValueOrDefault(value.Key, ""), value.Value)),
                .. shown.Length > 0 ? [$"shows {shown}"] : Array.Empty<string>(),
            ]
        );
        // The text is complete by now, so clearing the list loses nothing and the next call starts
        // empty.
        effects.Clear();
        return result.Length > 0 ? result : "nothing";
    }

    /// <summary>
    /// The visible texts, pictures and switches of an object, from back to front. The words of levels and the art of
    /// events are left out.
    /// </summary>
    public List<string> GetContent(SceneObject part)
    {
        var content = new List<string>();
        foreach (var (graphic, alpha, _) in VisibleGraphic.On(game.Screen.Stage))
        {
            var parents = VisibleGraphic.Above(graphic.Object).ToList();
            // Skips what is less than half opaque, what lies outside the given object, and what
            // belongs to an object whose content varies.
            if (alpha < 0.5f || !parents.Contains(part) || parents.Exists(IsVariable))
            {
                continue;
            }

            // A tick or the track of a switch describes the entry before it rather than being one
            // of its own.
            var state = graphic switch
            {
                Picture { Name: "tick" } => " (tick)",
                _ when graphic.Object is { Name: "Track", Parent: { } parent }
                        && parent.Get<ToggleButton>() is { } toggle => toggle.IsOn ? " [on]" : " [off]",
                _ => "",
            };
            // Relies on the order from back to front: the state is added to the entry drawn last.
            // If there is none yet, the graphic is described like any other.
            if (state.Length > 0 && content.Count > 0)
            {
                content[^1] += state;
            }
            else if (Describe(graphic) is { Length: > 0 } text)
            {
                // The number of moves depends on the level's words.
                content.Add(content is [.., "(bolt)"] && char.IsAsciiDigit(text[0]) ? "moves" : text);
            }
        }

        return content;
    }

    /// <summary>
    /// Log, Numbers and PopUpsManager are static and would otherwise go on calling this recorder
    /// after the test.
    /// </summary>
    public void Dispose()
    {
        Numbers.DesignEventEnricher -= Record;
        PopUpsManager.OnPopupShow -= RecordPopUp;
        Log.LineWritten -= Listen;
        Desktop.Current = desktop;
    }

    void IDesktop.CopyText(string text) => effects.Add("copies a text");

    /// <summary>
    /// Keeps the address only up to its path, as a query may differ between runs. Nothing is
    /// opened, and false tells the caller so.
    /// </summary>
    bool IDesktop.Open(Uri address)
    {
        effects.Add($"opens {address.GetLeftPart(UriPartial.Path)}");
        return false;
    }

    void IDesktop.Quit() => effects.Add("quits");

    /// <summary>Whether an object shows words of a level or a random ad.</summary>
    private static bool IsVariable(SceneObject part) =>
        part.Components.Any(static component => component is WordItem or WordCategory or ExtraCategory or BannerAdView);

    /// <summary>
    /// The quote must be checked first because the second case matches any label. Its length is
    /// checked so that an empty label never counts as a quote. Pictures with a slash in their name
    /// and other graphics give an empty text, which GetContent leaves out.
    /// </summary>
    private static string Describe(Graphic graphic) =>
        graphic switch
        {
            Label { Text.Length: > 0 } label
                when label.Text == LevelManager.Instance.QuoteText.WithTypographicMarks() => "a quote",
            Label label => Word()
                .Replace(label.Text.ReplaceLineEndings(" "), "WORD")
                .Replace(PlayerSave.Instance.UserId, "ID"),
            Picture { Name: { Length: > 0 } name } when !name.Contains('/') => $"({name})",
            _ => "",
        };

    /// <summary>
    /// An open ad is listed like a popup, so that Take reports when it closes.
    /// </summary>
    private List<string> GetPopUps() =>
        [
            .. game.Screen.Stage.FindAll<PopUp>().Select(static popUp => popUp.Object.Name),
            .. AdNetwork.Instance.Screen.IsOpen ? ["an ad"] : Array.Empty<string>(),
        ];

    private static string GetScreen() => $"{ScreenTransitionManager.CurrentScreen}";

    /// <summary>Describes a changed number by its difference, which doesn't depend on earlier changes.</summary>
    private static string DescribeChange(string name, string before, string after) =>
        name.EndsWith("State.energy") && before is "" or "0" ? name
        : long.TryParse(after, out var number)
            ? $"{name} {number - (long.TryParse(before, out var old) ? old : 0):+0;-0}"
        : after is "True" or "False" ? $"{name} {after}"
        : name;

    /// <summary>All saved values by name, except statistics that change all the time.</summary>
    private static Dictionary<string, string> GetSave()
    {
        // Merges the local save, the cloud save and the key-value store. If a name occurs in
        // several of them, the last one wins.
        var values = new Dictionary<string, string>();
        Add("", JsonDocument.Parse(PlayerSave.Instance.LocalSaveConfig!.GetJson()).RootElement);
        Add("", JsonDocument.Parse(PlayerSave.Instance.CloudSaveConfig!.GetJson()).RootElement);
        foreach (var (key, value) in GetValues(KeyValueStore.Current))
        {
            // Stored texts become JSON strings, so a JSON document inside one isn't taken apart.
            Add(key, JsonSerializer.SerializeToElement(value));
        }

        return values;

        // Reads the private field "values" of the store. Its name is resolved only at run time, so
        // renaming the field breaks this without a compiler error.
        [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "values")]
        static extern ref Dictionary<string, string> GetValues(KeyValueStore store);

        // Descends into objects and joins their names with dots, so a value b inside a is saved as
        // "a.b". Trimming removes the dot that a top-level name would start with. An array isn't
        // taken apart but kept as one text, so a change of any element changes the whole value.
        void Add(string path, JsonElement value)
        {
            if (value.ValueKind == JsonValueKind.Object)
            {
                foreach (var part in value.EnumerateObject())
                {
                    Add($"{path}.{part.Name}".TrimStart('.'), part.Value);
                }
            }
            else if (!IgnoredValue().IsMatch(path))
            {
                // Cuts off whatever follows "noAdsBought" in the name, so that IDs don't get into
                // the table. Names that differ only in that part share one entry.
                values[PurchaseId().Replace(path, "")] = value.ToString();
            }
        }
    }

    /// <summary>
    /// The event is raised when the new popup is already the current one.
    /// </summary>
    private void RecordPopUp() => effects.Add($"opens {PopUpsManager.CurrentPopUp!.Object.Name}");

    /// <summary>
    /// Written like a call, as "name(key=value, key=value)", without the parameters that depend on
    /// the circumstances.
    /// </summary>
    private void Record(string name, EventParameters parameters) =>
        effects.Add(
            $"{name}({string.Join(", ", parameters.Where(static entry => !ContextParameter().IsMatch(entry.Key)).Select(static entry => $"{entry.Key}={entry.Value}"))})"
        );

    /// <summary>
    /// Sounds and user properties are recognized by their log lines, so a change of that wording
    /// would silence them here. A property logged as "x - 5" is recorded as "x=5". The sound of
    /// button clicks is left out.
    /// </summary>
    private void Listen(LogLevel level, string line)
    {
        if (SoundOrProperty().Match(line) is { Success: true } match && !match.Value.StartsWith("button_click"))
        {
            effects.Add(match.Value.Replace(" - ", "="));
        }
    }

    /// <summary>Matches saved times, counters and IDs that change without the player.</summary>
    [GeneratedRegex(
        "[Pp]laytime|PlayTime|[Tt]ime$|Ledger|changes|total$|notificationState|LocalSave|adStatistics|owedPurchases|SHA|Unix|Utc|noAdsMemory|noAdsBegun|purchaseStatistics"
    )]
    private static partial Regex IgnoredValue();

    /// <summary>Matches the word in a tutorial's text.</summary>
    [GeneratedRegex("(?<=^FTUE_MOVE_TILE_DESC )\\S+")]
    private static partial Regex Word();

    /// <summary>
    /// Needs at least one character after "noAdsBought", so the bare name stays as it is.
    /// </summary>
    [GeneratedRegex("(?<=noAdsBought).+")]
    private static partial Regex PurchaseId();

    /// <summary>Matches parameters that describe the level, the device or the ad network rather than the event.</summary>
    [GeneratedRegex(
        "^(level|level_(id|start_id|type|difficulty|locale_number)|waterfall.*|ad_(unit_id|creative_id|review_creative_id|value|duration)|dsp_name|is_interstitial|retry_count|rc|cd_app_used|free_memory|grid_size|language|attempt|playtime|.*energy_.*|.*_energy|energy_.*|words_.*|categories_.*|swipes_made|is_.*_(level|category)|tooltip.*|color_level.*|localized.*|booster_hint_used|User ID|local_timestamp|trophies_count|select_time|loading_time|time|time_to_end|duration|locale_currency_code|local_currency_price)$"
    )]
    private static partial Regex ContextParameter();

    /// <summary>
    /// Matches the name of a sound, or a user property with its value. The lookahead excludes
    /// properties whose values vary, such as balances and free memory.
    /// </summary>
    [GeneratedRegex(
        "(?<=Playing SFX: )\\w+|(?<=Send user property - )(?!(playtime|coins_balance|free_memory|current_screen|ad_.*|.*_available|iap_.*|.*_balance|active_noads_purchase) ).*"
    )]
    private static partial Regex SoundOrProperty();
}
