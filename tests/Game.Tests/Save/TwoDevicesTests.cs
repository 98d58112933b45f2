namespace Lexora.Game.Tests.Save;

/// <summary>
/// One player on two devices, used in turns or left open, with and without a network, killed, copied and restored, and one of them with a
/// clock that is wrong for a while: nothing bought is lost, nothing spent comes back, and no gift is paid twice.
/// </summary>
public sealed class TwoDevicesTests : IDisposable
{
    private const int Price = 100;
    private const int Prize = 10;

    private readonly string home = Directory.CreateTempSubdirectory("lexora").FullName;

    [Fact]
    public void Nothing_is_lost_in_any_life()
    {
        if (Victim.IsMe())
        {
            Victim.Obey(DeviceGame.Do);
        }

        var lives = int.Parse(Environment.GetEnvironmentVariable("LEXORA_TEST_LIVES") ?? "12");
        using var a = NewDevice("a");
        using var b = NewDevice("b");
        foreach (var seed in Enumerable.Range(TestRandom.GetSeed(1), lives))
        {
            Directory.Delete(home, recursive: true);
            Directory.CreateDirectory(Cloud);
            var life = new Life([a, b], new(seed));
            var fault = life.Live();
            Assert.True(fault == null, $"{TestRandom.SeedVariable}={seed}: {fault}\n{string.Join('\n', life.Story)}");
        }
    }

    public void Dispose() => Directory.Delete(home, recursive: true);

    private string Cloud => Path.Combine(home, "cloud");

    private Device NewDevice(string name) =>
        new(Path.Combine(home, name), Cloud, new(GetType(), nameof(Nothing_is_lost_in_any_life)));

    private sealed class Life(Device[] devices, Random random)
    {
        private const int Hour = 3600;
        private const int Day = 24 * Hour;
        private const int Absence = 15 * Day;

        /// <summary>Every third order brings so many days without adverts.</summary>
        private const int Week = 7;

        private readonly HashSet<int> wonLevels = [];
        private readonly HashSet<int> gifts = [];

        /// <summary>The gifts for a player who was away: which of them, and when the return began for which it was taken.</summary>
        private readonly HashSet<(int Day, int Begin)> returns = [];
        private readonly List<int> orders = [];
        private readonly HashSet<Device> offline = [];
        private readonly List<Dictionary<string, byte[]>> copies = [];
        private int now = 1000;

        /// <summary>Seconds by which the first device's clock is ahead, and whether it has ever been wrong.</summary>
        private int wrong;
        private bool hasBeenWrong;
        private string? missed;

        /// <summary>Whether a device has ever had coins and hints.</summary>
        private readonly Dictionary<Device, (bool Coins, bool Hints)> rich = [];

        /// <summary>Without the gifts, of which the copies may take the larger sum, and with all of them.</summary>
        private (long Least, long Most) coins;
        private (long Least, long Most) hints;

        /// <summary>When the time without adverts ends. An order that two devices hand over begins with the later one.</summary>
        private (double Least, double Most) noAds;

        public List<string> Story { get; } = [];

        public string? Live()
        {
            for (var visits = random.Next(3, 12); visits > 0; visits--)
            {
                TurnClock();
                Visit(devices[random.Next(devices.Length)]);
                if (random.Next(4) == 0)
                {
                    copies.Add(devices[random.Next(devices.Length)].Copy());
                }

                // What a device has learnt of its wrong clock is in no copy from before.
                if (copies.Count > 0 && random.Next(6) == 0 && wrong == 0)
                {
                    Restore(devices[random.Next(devices.Length)], copies[random.Next(copies.Count)]);
                }
            }

            // All devices hear of each other, by the right time.
            SetClock(0);
            foreach (var device in (Device[])[.. devices, .. devices])
            {
                MeetCloud(device);
            }

            if (missed != null)
            {
                return $"{missed} is online and has not met the cloud";
            }

            foreach (var device in devices)
            {
                Come(device);
                var found = device.Do($"wait 2");

                // Nobody can tell what has passed while the clock was wrong, but no order lasts longer than it was sold for.
                var hours = (
                    Least: (noAds.Least - now) / Hour,
                    Most: hasBeenWrong ? 24.0 * Week * (orders.Count / 3) : Math.Max(0, noAds.Most - now) / Hour
                );
                Tell(device, $"has {string.Join(' ', found)}");
                device.Close();
                var fault =
                    found[0] < coins.Least || found[0] > coins.Most ? $"{found[0]} coins"
                    : found[1] < hints.Least || found[1] > hints.Most ? $"{found[1]} hints"
                    : found[2] != wonLevels.Count + 1 ? $"level {found[2]}"
                    : found[9] > returns.GroupBy(static gift => gift.Day, static gift => gift.Begin).Sum(CountReturns)
                        ? $"{found[9]} gifts for returns"
                    : found[3] < hours.Least - 1 || found[3] > hours.Most + 1 ? $"{found[3]} hours without adverts"
                    : null;
                if (fault != null)
                {
                    return $"{fault}, not {coins} coins, {hints} hints, {wonLevels.Count + 1} levels and {hours} hours";
                }
            }

            return null;
        }

        /// <summary>After its first start, the clock of the first device is wrong for some visits.</summary>
        private void TurnClock()
        {
            if (wrong != 0 && random.Next(3) == 0)
            {
                SetClock(0);
            }
            else if (!hasBeenWrong && rich.ContainsKey(devices[0]) && random.Next(4) == 0)
            {
                SetClock((random.Next(2) == 0 ? -1 : 1) * random.Next(Hour, 90 * Day));
            }
        }

        private void SetClock(int seconds)
        {
            if (seconds != wrong)
            {
                Tell(devices[0], $"has a clock that is {seconds / Hour} hours ahead");
                (wrong, hasBeenWrong) = (seconds, true);
            }
        }

        private int WrongBy(Device device) => device == devices[0] ? wrong : 0;

        private void MeetCloud(Device device)
        {
            offline.Remove(device);
            Come(device);
            Do(device, $"network 1");
            Do(device, $"cloud 0");

            // Who comes back in the middle of signing in may have to look once more.
            var hasMet = false;
            for (var looks = 0; looks < 2 && !hasMet; looks++)
            {
                Come(device);
                hasMet = Do(device, $"wait 5")[6] > 0;
            }

            missed = hasMet ? missed : device.Name;
            Tell(device, $"closes");
            device.Close();
        }

        /// <summary>The folder of a device comes from a backup or from the other device. Only what the cloud has heard of can still be there.</summary>
        private void Restore(Device device, Dictionary<string, byte[]> copy)
        {
            MeetCloud(device);
            Tell(device, $"gets copy {copies.IndexOf(copy)} of {copies.Count}");
            device.Restore(copy);
        }

        private void Come(Device device)
        {
            now += random.Next(10) == 0 ? random.Next(Day, 40 * Day) : random.Next(60, 3 * Hour);
            var cloud = random.Next(6) == 0 ? random.Next(1, 3) : 0;
            Tell(device, device.IsOpen ? $"is looked at again" : $"starts at cloud {cloud}");
            See(
                device,
                device.IsOpen
                    ? device.Do($"return {now} {WrongBy(device)}")
                    : device.Start(now, WrongBy(device), !offline.Contains(device), cloud)
            );
        }

        /// <summary>What a player does at one device until another one is at hand.</summary>
        private void Visit(Device device)
        {
            Come(device);
            if (random.Next(4) == 0)
            {
                Do(device, $"network {(offline.Remove(device) || !offline.Add(device) ? 1 : 0)}");
            }

            if (random.Next(6) == 0)
            {
                Do(device, $"cloud {random.Next(1, 3)}");
            }

            for (var deeds = random.Next(1, 6); deeds > 0; deeds--)
            {
                now += 3;
                Act(device);
            }

            switch (random.Next(6))
            {
                case 0:
                    Tell(device, $"is killed");
                    device.Kill();
                    break;
                case 1 or 2:
                    Tell(device, $"closes");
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
                    // The store may hand one order over to two devices.
                    var order = random.Next(5) > 0 ? orders.Count : random.Next(orders.Count + 1);
                    var (boughtCoins, boughtHints, days) = (
                        order % 3 == 0 ? 500 : 0,
                        order % 3 == 1 ? 5 : 0,
                        order % 3 == 2 ? Week : 0
                    );
                    var hours = Do(device, $"order O{order} {boughtCoins} {boughtHints} {days}")[3];
                    if (order == orders.Count)
                    {
                        orders.Add(now);
                        coins = Add(coins, boughtCoins);
                        hints = Add(hints, boughtHints);
                        var time = days * Day;

                        // Days that have run out on this device have done so beside those of the other one.
                        var isNew = hours <= days * 24;
                        noAds =
                            days > 0
                                ? ((isNew ? now : Math.Max(now, noAds.Least)) + time, Math.Max(now, noAds.Most) + time)
                                : noAds;
                    }
                    else if (days > 0)
                    {
                        noAds.Most += now - orders[order];
                    }

                    break;
                case 2:
                    coins = Add(coins, Do(device, $"spend {Price}")[4]);
                    break;
                case 3:
                    var after = Do(device, $"exchange {Price} 2");
                    coins = Add(coins, after[4]);
                    hints = Add(hints, after[5]);
                    break;
                case 4:
                    hints = Add(hints, Do(device, $"use")[5]);
                    break;
                case 5:
                    var gift = random.Next(5);
                    Do(device, $"gift {gift} {2 * Prize}");
                    coins.Most += gifts.Add(gift) ? 2 * Prize : 0;
                    break;
                case 6:
                    var welcome = Do(device, $"welcome");
                    coins.Most += welcome[4];
                    if (welcome[4] > 0)
                    {
                        returns.Add((Day: welcome[8], Begin: welcome[7]));
                    }

                    break;
                default:
                    coins = Add(coins, wonLevels.Add(Do(device, $"win {Prize}")[2]) ? Prize : 0);
                    break;
            }
        }

        /// <summary>Between two returns the player was away for long. Those that are closer to each other are what two devices call one.</summary>
        private static int CountReturns(IEnumerable<int> begins)
        {
            var (count, last) = (0, -Absence);
            foreach (var begin in begins.Order())
            {
                (count, last) = begin - last >= Absence ? (count + 1, begin) : (count, last);
            }

            return count;
        }

        private static (long Least, long Most) Add((long Least, long Most) sum, long amount) =>
            (sum.Least + amount, Math.Max(0, sum.Most + amount));

        private int[] Do(Device device, FormattableString what)
        {
            var found = device.Do(what);
            Tell(device, $"{what}: {string.Join(' ', found)}");
            See(device, found);
            return found;
        }

        /// <summary>
        /// Where both devices have spent the same ones there would be less than none, and the player keeps what one of them has brought.
        /// </summary>
        private void See(Device device, int[] found)
        {
            var (hadCoins, hadHints) = rich.GetValueOrDefault(device);
            coins.Most = hadCoins && found[0] == 0 ? long.MaxValue / 2 : coins.Most;
            hints.Most = hadHints && found[1] == 0 ? long.MaxValue / 2 : hints.Most;
            rich[device] = (hadCoins || found[0] > 0, hadHints || found[1] > 0);
        }

        private void Tell(Device device, string what) => Story.Add($"{now} {device.Name} {what}");
    }
}
