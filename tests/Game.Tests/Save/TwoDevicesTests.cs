namespace Lexora.Game.Tests.Save;

/// <summary>
/// Simulates a player with two devices. Both are used alternately, left open, taken offline, killed, copied and
/// restored, and the clock of one is wrong for a while. No purchase may be lost, nothing that was spent may come back,
/// and no gift may be granted twice.
/// </summary>
public sealed class TwoDevicesTests : IDisposable
{
    private const int Price = 100;
    private const int LevelReward = 10;

    private readonly string rootFolder = Directory.CreateTempSubdirectory("lexora").FullName;

    [Fact]
    public void Two_devices_that_sync_lose_no_purchases_and_grant_no_gift_twice()
    {
        if (ChildGame.IsChildProcess())
        {
            ChildGame.ExecuteCommands(DeviceGame.Do);
        }

        var lives = int.Parse(Environment.GetEnvironmentVariable("LEXORA_TEST_LIVES") ?? "12");
        using var a = NewDevice("a");
        using var b = NewDevice("b");
        foreach (var seed in Enumerable.Range(TestRandom.GetSeed(1), lives))
        {
            Directory.Delete(rootFolder, recursive: true);
            Directory.CreateDirectory(CloudFolder);
            var simulation = new Simulation([a, b], new(seed));
            var error = simulation.Run();
            Assert.True(
                error == null,
                $"{TestRandom.SeedVariable}={seed}: {error}\n{string.Join('\n', simulation.Events)}"
            );
        }
    }

    public void Dispose() => Directory.Delete(rootFolder, recursive: true);

    private string CloudFolder => Path.Combine(rootFolder, "cloud");

    private Device NewDevice(string name) =>
        new(
            Path.Combine(rootFolder, name),
            CloudFolder,
            new(GetType(), nameof(Two_devices_that_sync_lose_no_purchases_and_grant_no_gift_twice))
        );

    private sealed class Simulation(Device[] devices, Random random)
    {
        private const int Hour = 3600;
        private const int Day = 24 * Hour;

        /// <summary>Players who were away for this time are welcomed back with gifts.</summary>
        private const int MinAbsence = 15 * Day;

        /// <summary>Number of ad-free days in every third order. The other orders contain none.</summary>
        private const int AdFreeDays = 7;

        private readonly HashSet<int> wonLevels = [];
        private readonly HashSet<int> gifts = [];

        /// <summary>Collected welcome-back gifts: the number of the gift and the start of its cycle.</summary>
        private readonly HashSet<(int Gift, int CycleStart)> welcomeGifts = [];

        /// <summary>The time at which each order was placed. The index is the order's number.</summary>
        private readonly List<int> orders = [];
        private readonly HashSet<Device> offline = [];
        private readonly List<Dictionary<string, byte[]>> copies = [];
        private int now = 1000;

        /// <summary>Seconds by which the first device's clock is fast. Negative if it is slow.</summary>
        private int clockError;
        private bool hasHadClockError;

        /// <summary>Name of a device that didn't sync although it was online.</summary>
        private string? unsyncedDevice;

        /// <summary>Whether a device has ever had coins and hints.</summary>
        private readonly Dictionary<Device, (bool Coins, bool Hints)> hasOwned = [];

        /// <summary>
        /// Valid range of the player's coins. The maximum includes all gifts. The minimum includes none, because a
        /// merge can lose gifts: it keeps the larger gift total of the two devices and doesn't add them up.
        /// </summary>
        private (long Min, long Max) coins;
        private (long Min, long Max) hints;

        /// <summary>
        /// Range in which the end of the player's ad-free time must lie. If both devices deliver the same order, the
        /// ad-free time starts with the later delivery.
        /// </summary>
        private (double Min, double Max) adFreeEnd;

        public List<string> Events { get; } = [];

        /// <summary>Returns a description of the first error, or null if there was none.</summary>
        public string? Run()
        {
            for (var visits = random.Next(3, 12); visits > 0; visits--)
            {
                ChangeClock();
                UseDevice(devices[random.Next(devices.Length)]);
                if (random.Next(4) == 0)
                {
                    copies.Add(devices[random.Next(devices.Length)].Copy());
                }

                // Don't restore an older copy while the clock is wrong, because the game would lose what it has
                // recorded about the clock error.
                if (copies.Count > 0 && random.Next(6) == 0 && clockError == 0)
                {
                    Restore(devices[random.Next(devices.Length)], copies[random.Next(copies.Count)]);
                }
            }

            // Sync all devices twice with a correct clock, so that each one receives the changes of the others.
            SetClockError(0);
            foreach (var device in (Device[])[.. devices, .. devices])
            {
                Sync(device);
            }

            if (unsyncedDevice != null)
            {
                return $"{unsyncedDevice} is online but didn't sync with the cloud";
            }

            foreach (var device in devices)
            {
                Open(device);
                var state = device.Do($"wait 2");

                // After a clock error, the exact ad-free time is unknown, but it can't exceed the total of all orders.
                var hours = (
                    Min: (adFreeEnd.Min - now) / Hour,
                    Max: hasHadClockError
                        ? 24.0 * AdFreeDays * (orders.Count / 3)
                        : Math.Max(0, adFreeEnd.Max - now) / Hour
                );
                Log(device, $"has {string.Join(' ', state)}");
                device.Close();
                var maxWelcomeGifts = welcomeGifts
                    .GroupBy(static gift => gift.Gift, static gift => gift.CycleStart)
                    .Sum(CountCycles);
                var error =
                    state[0] < coins.Min || state[0] > coins.Max ? $"{state[0]} coins instead of {coins}"
                    : state[1] < hints.Min || state[1] > hints.Max ? $"{state[1]} hints instead of {hints}"
                    : state[2] != wonLevels.Count + 1 ? $"Level {state[2]} instead of {wonLevels.Count + 1}"
                    : state[9] > maxWelcomeGifts ? $"{state[9]} welcome-back gifts instead of {maxWelcomeGifts}"
                    : state[3] < hours.Min - 1 || state[3] > hours.Max + 1
                        ? $"{state[3]} ad-free hours instead of {hours}"
                    : null;
                if (error != null)
                {
                    return error;
                }
            }

            return null;
        }

        /// <summary>
        /// Makes the clock of the first device wrong once, at some time after its first start, and corrects it later.
        /// </summary>
        private void ChangeClock()
        {
            if (clockError != 0 && random.Next(3) == 0)
            {
                SetClockError(0);
            }
            else if (!hasHadClockError && hasOwned.ContainsKey(devices[0]) && random.Next(4) == 0)
            {
                SetClockError((random.Next(2) == 0 ? -1 : 1) * random.Next(Hour, 90 * Day));
            }
        }

        private void SetClockError(int seconds)
        {
            if (seconds != clockError)
            {
                Log(devices[0], $"has a clock that is {seconds / Hour} hours fast");
                clockError = seconds;
                hasHadClockError = true;
            }
        }

        private int GetClockError(Device device) => device == devices[0] ? clockError : 0;

        /// <summary>Syncs a device with the cloud, and closes it.</summary>
        private void Sync(Device device)
        {
            offline.Remove(device);
            Open(device);
            Do(device, $"network 1");
            Do(device, $"cloud 0");

            // The game may still be signing in when the player returns to it. It then syncs only at the next return.
            var hasSynced = false;
            for (var attempt = 0; attempt < 2 && !hasSynced; attempt++)
            {
                Open(device);
                hasSynced = Do(device, $"wait 5")[6] > 0;
            }

            unsyncedDevice = hasSynced ? unsyncedDevice : device.Name;
            Log(device, $"closes");
            device.Close();
        }

        /// <summary>
        /// Replaces a device's files with a backup copy, which may come from the other device. Syncs the device first,
        /// because unsynced progress would be lost.
        /// </summary>
        private void Restore(Device device, Dictionary<string, byte[]> copy)
        {
            Sync(device);
            Log(device, $"gets copy {copies.IndexOf(copy)} of {copies.Count}");
            device.Restore(copy);
        }

        /// <summary>
        /// Advances the time by a random break. Then starts the game on a device, or returns to it if it is still open.
        /// </summary>
        private void Open(Device device)
        {
            now += random.Next(10) == 0 ? random.Next(Day, 40 * Day) : random.Next(60, 3 * Hour);
            var cloudBehavior = random.Next(6) == 0 ? random.Next(1, 3) : 0;
            Log(device, device.IsOpen ? $"is reopened" : $"starts with cloud behavior {cloudBehavior}");
            HandleState(
                device,
                device.IsOpen
                    ? device.Do($"return {now} {GetClockError(device)}")
                    : device.Start(now, GetClockError(device), !offline.Contains(device), cloudBehavior)
            );
        }

        /// <summary>
        /// Plays on one device for a while. Then closes the game, kills it, switches to another window or does nothing.
        /// </summary>
        private void UseDevice(Device device)
        {
            Open(device);
            if (random.Next(4) == 0)
            {
                Do(device, $"network {(offline.Remove(device) || !offline.Add(device) ? 1 : 0)}");
            }

            if (random.Next(6) == 0)
            {
                Do(device, $"cloud {random.Next(1, 3)}");
            }

            for (var actions = random.Next(1, 6); actions > 0; actions--)
            {
                now += 3;
                Act(device);
            }

            switch (random.Next(6))
            {
                case 0:
                    Log(device, $"is killed");
                    device.Kill();
                    break;
                case 1 or 2:
                    Log(device, $"closes");
                    device.Close();
                    break;
                case 3:
                    break;
                default:
                    Do(device, $"leave");
                    break;
            }
        }

        private void Act(Device device)
        {
            Do(device, $"wait {random.Next(2) * 2}");
            switch (random.Next(9))
            {
                case 0 or 1:
                    // The store may deliver the same order to both devices.
                    var order = random.Next(5) > 0 ? orders.Count : random.Next(orders.Count + 1);
                    var boughtCoins = order % 3 == 0 ? 500 : 0;
                    var boughtHints = order % 3 == 1 ? 5 : 0;
                    var days = order % 3 == 2 ? AdFreeDays : 0;
                    var hours = Do(device, $"order O{order} {boughtCoins} {boughtHints} {days}")[3];
                    if (order == orders.Count)
                    {
                        orders.Add(now);
                        coins = Add(coins, boughtCoins);
                        hints = Add(hints, boughtHints);
                        if (days > 0)
                        {
                            // If this device had no ad-free time left, the new days start immediately, and may overlap
                            // with ad-free time on the other device.
                            var hadNoneLeft = hours <= days * 24;
                            var duration = days * Day;
                            adFreeEnd = (
                                (hadNoneLeft ? now : Math.Max(now, adFreeEnd.Min)) + duration,
                                Math.Max(now, adFreeEnd.Max) + duration
                            );
                        }
                    }
                    else if (days > 0)
                    {
                        adFreeEnd.Max += now - orders[order];
                    }

                    break;
                case 2:
                    coins = Add(coins, Do(device, $"spend {Price}")[4]);
                    break;
                case 3:
                    var state = Do(device, $"exchange {Price} 2");
                    coins = Add(coins, state[4]);
                    hints = Add(hints, state[5]);
                    break;
                case 4:
                    hints = Add(hints, Do(device, $"use")[5]);
                    break;
                case 5:
                    var gift = random.Next(5);
                    Do(device, $"gift {gift} {2 * LevelReward}");
                    coins.Max += gifts.Add(gift) ? 2 * LevelReward : 0;
                    break;
                case 6:
                    var welcome = Do(device, $"welcome");
                    coins.Max += welcome[4];
                    if (welcome[4] > 0)
                    {
                        welcomeGifts.Add((welcome[8], welcome[7]));
                    }

                    break;
                default:
                    coins = Add(coins, wonLevels.Add(Do(device, $"win {LevelReward}")[2]) ? LevelReward : 0);
                    break;
            }
        }

        /// <summary>
        /// Counts the cycles of welcome-back gifts. Two starts within <see cref="MinAbsence"/> are the same cycle,
        /// started on both devices.
        /// </summary>
        private static int CountCycles(IEnumerable<int> starts)
        {
            var count = 0;
            var lastStart = -MinAbsence;
            foreach (var start in starts.Order())
            {
                if (start - lastStart >= MinAbsence)
                {
                    count++;
                    lastStart = start;
                }
            }

            return count;
        }

        private static (long Min, long Max) Add((long Min, long Max) range, long amount) =>
            (range.Min + amount, Math.Max(0, range.Max + amount));

        private int[] Do(Device device, FormattableString command)
        {
            var state = device.Do(command);
            Log(device, $"{command}: {string.Join(' ', state)}");
            HandleState(device, state);
            return state;
        }

        /// <summary>
        /// Stops checking the maximum of the coins or hints once a device has spent all of them. The two devices may
        /// have spent the same coins, which would make the merged balance negative. The game raises it to 0, so the
        /// player has more than expected.
        /// </summary>
        private void HandleState(Device device, int[] state)
        {
            var (hadCoins, hadHints) = hasOwned.GetValueOrDefault(device);
            coins.Max = hadCoins && state[0] == 0 ? long.MaxValue / 2 : coins.Max;
            hints.Max = hadHints && state[1] == 0 ? long.MaxValue / 2 : hints.Max;
            hasOwned[device] = (hadCoins || state[0] > 0, hadHints || state[1] > 0);
        }

        private void Log(Device device, string message) => Events.Add($"{now} {device.Name} {message}");
    }
}
