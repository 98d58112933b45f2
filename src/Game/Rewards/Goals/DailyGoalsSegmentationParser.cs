using System.Text.RegularExpressions;

namespace Lexora.DailyGoals;

/// <summary>
/// Parses the text format in which designers write the daily goals. The text starts with a list of player segments.
/// Each rule, such as the reward, follows as a block with one line per segment. The last part lists ten days, each with
/// one line of goals per segment.
/// </summary>
public static partial class DailyGoalsSegmentationParser
{
    private const int Days = 10;

    /// <summary>A player segment, parsed from its heading.</summary>
    private readonly record struct SegInfo(int id, string name, bool isPaid);

    /// <summary>
    /// Fills the table from the text. Returns false and changes nothing if the text contains no segment.
    /// </summary>
    [Unused]
    public static bool Apply(string text, DailyGoalsSegmentationData table)
    {
        var lines = Preprocess(text);
        var position = 0;
        var headers = ParseSegments(lines, ref position);
        if (headers.Count == 0)
        {
            return false;
        }

        table.segments = headers.ConvertAll(static header => new SegmentRule
        {
            id = header.id,
            name = header.name,
            isPaid = header.isPaid,
        });
        ReadBlock("Fail/Completes", static (rule, line) =>
        {
            var numbers = FailAndComplete().Match(line);
            rule.failDaysToDown = SafeInt(numbers.Groups[1].Value);
            rule.completeDaysToUp = SafeInt(numbers.Groups[2].Value);
        });
        ReadBlock("Goal % complete", static (rule, line) =>
            rule.percentCompleteToCountAsComplete = Number().Match(line) is { Success: true } percent
                ? SafeInt(percent.Value)
                : 100
        );
        var rewards = new Dictionary<int, int>();
        ReadBlock("Reward (Hint)", (rule, line) => rewards[rule.id] = SafeInt(line));

        TryFind(lines, "Daily Goals List", ref position);
        table.days = [];
        for (var day = 1; day <= Days; day++)
        {
            MoveToDay(lines, day, ref position);
            var entry = new DayEntry { dayIndex = day };
            foreach (var rule in table.segments)
            {
                if (position < lines.Count)
                {
                    entry.segments.Add(
                        new()
                        {
                            segmentId = rule.id,
                            hintReward = rewards.GetValueOrDefault(rule.id, 1),
                            tasks = ParseTasksFromLine(lines[position++]),
                        }
                    );
                }
            }

            table.days.Add(entry);
        }

        return true;

        void ReadBlock(string heading, Action<SegmentRule, string> read)
        {
            TryFind(lines, heading, ref position);
            foreach (var rule in table.segments)
            {
                if (position < lines.Count)
                {
                    read(rule, lines[position++]);
                }
            }
        }
    }

    /// <summary>Parses goals such as "Levels 3, Time 600, Hints 1". Invalid entries are skipped.</summary>
    [Unused]
    public static List<DailyGoalTask> ParseTasksFromLine(string line) =>
        [
            .. line.Split(',', StringSplitOptions.TrimEntries)
                .Where(static part => !part.StartsWith("Reward", StringComparison.OrdinalIgnoreCase))
                .Select(static part => Goal().Match(part))
                .Where(static goal => goal.Success)
                .Select(static goal => new DailyGoalTask(
                    ParseGoalType(goal.Groups[1].Value),
                    SafeInt(goal.Groups[2].Value)
                )),
        ];

    private static DailyGoalType ParseGoalType(string word) =>
        word.ToLowerInvariant() switch
        {
            "levels" => DailyGoalType.Levels,
            "hard" => DailyGoalType.HardLevels,
            "hint" or "hints" => DailyGoalType.UseHints,
            "categories" => DailyGoalType.Categories,
            "pictures" => DailyGoalType.Pictures,
            _ => DailyGoalType.TimeSeconds,
        };

    private static List<string> Preprocess(string text) =>
        [
            .. text.Replace("\r", "")
                .Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(static line => line.Replace("→", "").Trim()),
        ];

    /// <summary>Parses the segment headings and sets the position to the block after them.</summary>
    private static List<SegInfo> ParseSegments(List<string> lines, ref int position)
    {
        var headers = new List<SegInfo>();
        for (var line = 0; line < lines.Count; line++)
        {
            if (headers.Count > 0 && lines[line].StartsWith("Fail/Completes", StringComparison.Ordinal))
            {
                position = line;
                break;
            }

            if (Heading().Match(lines[line]) is { Success: true } heading)
            {
                var isPaid = heading.Groups[1].Value == "Paid";
                headers.Add(new(SafeInt(heading.Groups[2].Value) + (isPaid ? 100 : 0), lines[line], isPaid));
            }
        }

        return headers;
    }

    /// <summary>Moves to the line after the first one that contains the token, or to the end.</summary>
    private static void TryFind(List<string> lines, string token, ref int position) =>
        Move(lines, ref position, line => line.Contains(token, StringComparison.OrdinalIgnoreCase));

    private static void MoveToDay(List<string> lines, int day, ref int position) =>
        Move(lines, ref position, line => line == $"{day}");

    private static void Move(List<string> lines, ref int position, Predicate<string> isMatch)
    {
        var found = lines.FindIndex(Math.Min(position, lines.Count), isMatch);
        position = found < 0 ? lines.Count : found + 1;
    }

    private static int SafeInt(string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

    [GeneratedRegex(@"^(Seg\.|Paid)\s*(\d+)")]
    private static partial Regex Heading();

    [GeneratedRegex(@"(\d+)\s*/\s*(\d+)")]
    private static partial Regex FailAndComplete();

    [GeneratedRegex(@"\d+")]
    private static partial Regex Number();

    [GeneratedRegex(@"(Levels|Hard|Hints|Hint|Categories|Pictures|Time)\s*(\d+)", RegexOptions.IgnoreCase)]
    private static partial Regex Goal();
}
