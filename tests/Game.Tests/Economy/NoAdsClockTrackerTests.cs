using System.Text;

namespace Lexora.Game.Tests.Economy;

/// <summary>Simulates a player who buys ad-free time while the clock of a device is wrong for some sessions.</summary>
public sealed class NoAdsClockTrackerTests
{
    private const int Runs = 300;
    private const double Hour = 1 / 24.0;

    /// <summary>
    /// Each case is a sequence of clock errors in days; negative if the clock is slow. The clock is correct before the
    /// first error, after the last one and between them.
    /// </summary>
    [Theory]
    [InlineData]
    [InlineData(40)]
    [InlineData(-40)]
    [InlineData(-3000)]
    [InlineData(40, -3000)]
    [InlineData(40, -30)]
    [InlineData(-40, 60)]
    [InlineData(5, 40)]
    [InlineData(5, 3000)]
    public void Wrong_clock_neither_shortens_purchased_ad_free_time_nor_makes_it_endless(params int[] errors)
    {
        for (var seed = 0; seed < Runs; seed++)
        {
            foreach (var hasSecondDevice in new[] { false, true })
            {
                var simulation = new Simulation(new Random(seed), hasSecondDevice);
                simulation.Run(errors);
                var left = simulation.DaysLeft;
                var paid = simulation.PaidDaysLeft;
                var run = $"seed {seed}, {(hasSecondDevice ? "two devices" : "one device")}:\n{simulation.Story}";
                Assert.True(left > paid - Hour, $"{left:F2} of {paid:F2} ad-free days are left with {run}");
                Assert.True(
                    left < (errors.Length == 0 ? paid + Hour : simulation.PurchasedDays + Hour),
                    $"{left:F2} instead of {paid:F2} ad-free days are left with {run}"
                );
                Assert.True(simulation.EndsAfterLongAbsences(), $"The ad-free time doesn't end with {run}");
            }
        }
    }

    /// <summary>A player's devices, of which only the first one ever has a wrong clock. Times are in days.</summary>
    private sealed class Simulation(Random random, bool hasSecondDevice)
    {
        private static readonly DateTime Start = new(2026, 3, 1, 12, 0, 0, DateTimeKind.Utc);

        private readonly Device[] devices = hasSecondDevice ? [new(), new()] : [new()];
        private readonly StringBuilder story = new();
        private GameStatistics cloud = new();
        private DateTime cloudTime;
        private double now;
        private double paidEnd;
        private int purchases;

        public string Story => story.ToString();

        public int PurchasedDays { get; private set; }

        public double PaidDaysLeft => Math.Max(0, paidEnd - now);

        public double DaysLeft => devices.Min(GetDaysLeft);

        public void Run(int[] errors)
        {
            PlaySessions();
            foreach (var error in errors)
            {
                SetClock(error);
                PlaySessions();
                SetClock(0);
                PlaySessions();
            }

            // Play twice on each device, so that each receives the latest save of the other one.
            foreach (var device in devices.Concat(devices))
            {
                Play(device);
            }
        }

        /// <summary>
        /// Whether the ad-free time has ended after three long absences. One absence may not be enough: if the game
        /// mistakes it for the correction of a slow clock, the last purchased days start again.
        /// </summary>
        public bool EndsAfterLongAbsences()
        {
            for (var absences = 0; absences < 3; absences++)
            {
                now += PurchasedDays + 1;
                Array.ForEach(devices, Play);
            }

            return devices.All(device => GetDaysLeft(device) <= 0);
        }

        private double GetDaysLeft(Device device) =>
            Math.Max(0, (device.Save.NoAdsEndTime - GetTime(device)).TotalDays);

        private DateTime GetTime(Device device) => Start.AddDays(now + device.ClockError);

        private void PlaySessions()
        {
            for (var sessions = random.Next(1, 4); sessions > 0; sessions--)
            {
                now += random.NextDouble();
                var device = devices[random.Next(devices.Length)];
                Play(device);
                if (random.Next(2) == 0)
                {
                    Buy(device, random.Next(2) == 0 ? 7 : 30);
                }
            }
        }

        private void SetClock(int error)
        {
            var device = devices[0];
            var before = GetTime(device);
            device.ClockError = error;

            // Change the clock either while the game is open or between two sessions.
            var isOpen = random.Next(2) == 0;
            story.AppendLine(CultureInfo.InvariantCulture, $"day {now:F2}: clock error {error} days, open: {isOpen}");
            device.Tracker.HandleClockChange(device.Save, isOpen ? before : GetTime(device), GetTime(device));
        }

        private void Buy(Device device, int days)
        {
            story.AppendLine(
                CultureInfo.InvariantCulture,
                $"day {now:F2}: device {Array.IndexOf(devices, device)} buys {days} days"
            );
            device.Tracker.Add(device.Save, $"order {purchases++}", TimeSpan.FromDays(days), GetTime(device));
            PurchasedDays += days;
            paidEnd = Math.Max(paidEnd, now) + days;
            Sync(device);
        }

        private void Play(Device device)
        {
            device.Tracker.UpdateNoAdsTime(device.Save, GetTime(device));
            Sync(device);
        }

        /// <summary>
        /// Merges the save of the device with the cloud save, and uploads the result together with the device's time.
        /// </summary>
        private void Sync(Device device)
        {
            device.Tracker.RecordRemoteTime(cloudTime);
            device.Save.Merge(cloud);
            device.Tracker.UpdateNoAdsTime(device.Save, GetTime(device));
            cloud = new GameStatistics().Merge(device.Save);
            cloudTime = GetTime(device);
        }
    }

    private sealed class Device
    {
        public NoAdsClockTracker Tracker { get; } = new();

        public GameStatistics Save { get; } = new();

        /// <summary>Days by which the clock is fast, or slow if negative.</summary>
        public int ClockError { get; set; }
    }
}
