namespace Lexora.Bench;

/// <summary>What was measured, told in one line beside what it must stay under.</summary>
internal static class Figure
{
    public static void Print(string what, double value, string unit, double aim) =>
        Console.WriteLine(FormattableString.Invariant($"{what}: {value:G3} {unit} (aim: {aim})"));

    /// <summary>Milliseconds of processor time, on all threads.</summary>
    public static double Cost(Action work)
    {
        var before = Environment.CpuUsage.TotalTime;
        work();
        return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds;
    }
}
