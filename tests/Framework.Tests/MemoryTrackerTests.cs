/*
 * Tests the memory tracker with a queue of prepared readings in place of real measurements.
 * `Track` puts the tracker into the scene, `Activate` starts measuring, and `Run` lets time pass
 * so that a reading is taken every three seconds.
 */
namespace Lexora.Framework.Tests;

public sealed class MemoryTrackerTests : StageTest
{
    private static readonly MemorySettings Settings = new(
        Enabled: true,
        RequestTimeout: 3,
        MemoryLimits: [100, 300, 200, 50]
    );

    /// <summary>
    /// In units of 1000 total. The -1 and the NaN, which `Track` turns into an exception, must
    /// cause no report.
    /// </summary>
    private readonly Queue<float> readings = new([350, 300, 250, -1, float.NaN, 150, 100, 250, 350]);

    [Fact]
    public void Memory_tracker_reports_each_crossed_limit_only_once()
    {
        var tracker = Track();
        tracker.Activate(Settings);
        // Activating twice must not double the measurements, or readings would be used up too
        // early.
        tracker.Activate(Settings);
        Run(2.9);
        Assert.Equal(-1, tracker.Status.FreeMemory);

        Run(3 * 9);

        // A reading equal to a limit counts as below it. 350 at the start and the first 250 don't
        // change the level, so they aren't reported.
        Assert.Equal(
            [
                "Medium below 300: 300 is 30 %",
                "High below 200: 150 is 15 %",
                "Critical below 100: 100 is 10 %",
                "Medium below 300: 250 is 25 %",
                "Low below -1: 350 is 35 %",
            ],
            Received
        );
        Assert.Empty(readings);
    }

    [Fact]
    public void Disabled_memory_tracker_does_not_measure_the_memory_usage()
    {
        var tracker = Track();
        tracker.Activate(Settings);
        tracker.Activate(Settings with { Enabled = false });
        Run(10);
        // Ten seconds would have been enough for three readings.
        Assert.Equal(9, readings.Count);
    }

    [Fact]
    public void Available_memory_of_the_machine_can_be_read()
    {
        var memory = MemoryData.Read();
        Assert.InRange(memory.FreeMemory, 1, memory.TotalMemory);
    }

    private MemoryTrackerService Track()
    {
        var tracker = new MemoryTrackerService
        {
            GetMemoryData = () =>
                readings.Dequeue() is var free && float.IsNaN(free)
                    ? throw new IOException("No reading")
                    : new(free, 1000),
        };
        tracker.MemoryThresholdChangedEvent += status =>
            Received.Add(
                $"{status.MemoryUsageLevel} below {status.MemoryThreshold}: {status.FreeMemory} is {status.FreeMemoryPercent} %"
            );
        Stage.Root.Add(new SceneObject("Memory") { tracker });
        Run();
        return tracker;
    }
}
