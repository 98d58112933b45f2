/*
 * Feeds made-up memory readings to the tracker, the warning monitor and the analytics log, and
 * checks what is sent as free memory falls. Design events and user properties reach one shared
 * list from two hooks, so the assertion also fixes their relative order.
 */
using Lexora.Game.Tests.Save;

namespace Lexora.Game.Tests.Analytics;

public sealed class MemoryMonitorTests : SaveTest
{
    [Fact]
    public void Low_memory_is_reported_to_analytics_at_each_threshold()
    {
        Start();
        // The GetMemoryData lambda captures this variable, so each assignment in the loop changes
        // the next reading.
        var free = 350.9f;
        Numbers.DesignEventEnricher += (name, parameters) => Received.Add($"{name} {parameters}");
        Log.LineWritten += Listen;
        Stage.Root.Add(
            new SceneObject("Memory")
            {
                new MemoryTrackerService { GetMemoryData = () => new(free, 1000) },
                new FreeMemoryTracker(),
                new LowMemoryWarningMonitor(),
            }
        );
        foreach (var reading in new[] { 350.9f, 250.5f, 100, 350 })
        {
            free = reading;
            Run(3.1);
        }

        Log.LineWritten -= Listen;
        Numbers.Close();
        Assert.Equal(
            [
                "low_memory_warning memory_threshold: 300, free_memory: 250, free_memory_perc: 25.05, level: 0, level_id: , time_from_session_start: 6",
                "free_memory - 100",
                "low_memory_warning memory_threshold: 100, free_memory: 100, free_memory_perc: 10, level: 0, level_id: , time_from_session_start: 9",
            ],
            Received
        );

        void Listen(LogLevel level, string line)
        {
            const string Property = "[Analytics] : Send user property - ";
            if (line.StartsWith(Property, StringComparison.Ordinal))
            {
                // Keeps only the text after the prefix, for example "free_memory - 100".
                Received.Add(line[Property.Length..]);
            }
        }
    }
}
