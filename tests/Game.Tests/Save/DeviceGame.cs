using Lexora.LocalBackend;

namespace Lexora.Game.Tests.Save;

/// <summary>What runs on a <see cref="Device"/>, and is told what to do in words.</summary>
internal static class DeviceGame
{
    /// <summary>Gifts for a return are noted as gifts of levels from here on, to which nobody comes: copies that meet have as many as the one with the most.</summary>
    private const int FirstWelcomeGift = 1000;

    /// <summary>A cloud that answers at once, one that does what it is asked and never gets to an answer, and one that does nothing.</summary>
    private static readonly LocalBackendOptions[] Clouds =
    [
        Answering(new() { Delay = TimeSpan.Zero }),
        Answering(new() { Delay = TimeSpan.FromHours(1) }),
        Answering(new() { Silent = true }),
    ];

    private static ManualTime time = new();
    private static Stage stage = null!;
    private static BackendHost host = null!;
    private static bool hasMetCloud;
    private static bool isLobbyOpen;

    private static PlayerSave Save => PlayerSave.Instance;

    private static int WelcomeGifts =>
        Save.GiftMilestone!.claimedMilestoneIds.Count(static id => id >= FirstWelcomeGift);

    /// <returns>
    /// Coins, hints, level and hours without adverts, by how many coins and hints it has changed them itself, whether it has met the
    /// cloud since it was started or looked at again, when the player was last welcomed back, how many gifts of that return were taken,
    /// and how many of all returns.
    /// </returns>
    public static string Do(string what)
    {
        var words = what.Split(' ');
        var (coins, hints) = (0, 0);
        int Number(int place) => int.Parse(words[place], CultureInfo.InvariantCulture);
        if (words[0] != "start")
        {
            (coins, hints) = (SaveManager.Coins, SaveManager.Hints);
        }

        switch (words[0])
        {
            case "start":
                Start(words[5], Number(1), Number(2), isOnline: Number(3) > 0, Number(4));
                break;
            case "settle":
                Live(0);
                KeyValueStore.Current.Finish();
                host.Platform.WaitUntilIdle();
                return "";
            case "close":
                stage.Dispose();
                Frame.WaitForWorkers();
                KeyValueStore.Current.Finish();
                return "";

            // Nobody was at this device for a while.
            case "return":
                hasMetCloud = false;
                SetClock(Number(1), Number(2));
                stage.NotifyFocus(true);
                break;
            case "leave":
                stage.NotifyFocus(false);
                break;
            case "wait":
                Live(Number(1));
                (coins, hints) = (SaveManager.Coins, SaveManager.Hints);
                break;
            case "network":
                Connect(isOnline: Number(1) > 0);
                break;
            case "cloud":
                host.Platform.Options = Clouds[Number(1)];
                break;
            case "order" when !Save.HasTransaction(words[1]):
                Save.RememberTransaction(words[1]);
                Save.DeliverPurchase(() => Receive(Number(2), Number(3), TimeSpan.FromDays(Number(4))), words[1]);
                break;
            case "spend" when SaveManager.Coins >= Number(1):
                SaveManager.Coins -= Number(1);
                break;
            case "exchange" when SaveManager.Coins >= Number(1):
                EconomyManager.Instance.Charge(Number(1), "hint", () =>
                    HintsManager.Instance.GainHints(Number(2), "buy_for_coins", sourceId: null)
                );
                break;
            case "use" when SaveManager.Hints > 0:
                SaveManager.Hints--;
                break;
            case "win":
                SaveManager.Coins += Number(1);
                SaveManager.CurrentLevel++;
                break;
            case "gift" when !Save.GiftMilestone!.claimedMilestoneIds.Contains(Number(1)):
                Save.GiftMilestone.claimedMilestoneIds.Add(Number(1));
                SaveManager.Coins += Number(2);
                break;
            case "welcome" when isLobbyOpen && WelcomeBackManager.Instance.TryCollectCurrentReward("test"):
                Save.GiftMilestone!.claimedMilestoneIds.Add(FirstWelcomeGift + WelcomeGifts);
                Save.SaveToCloud();
                break;
        }

        (coins, hints) = (SaveManager.Coins - coins, SaveManager.Hints - hints);
        var (back, gifts) = (
            SavedDate.Read(Save.WelcomeBack!.currentCycleStartTime),
            Save.WelcomeBack.currentClaimedDayIndex
        );
        Live(0);
        int[] found =
        [
            SaveManager.Coins,
            SaveManager.Hints,
            SaveManager.CurrentLevel,
            (int)Math.Max(0, Math.Round((SaveManager.NoAdsEndTime - time.UtcNow).TotalHours)),
            coins,
            hints,
            hasMetCloud ? 1 : 0,
            (int)Math.Max(0, (back - new ManualTime().UtcNow).TotalSeconds),
            gifts,
            WelcomeGifts,
        ];
        return string.Join(' ', found);
    }

    /// <param name="wrong">Seconds by which the device's clock is ahead of the right time.</param>
    private static void SetClock(int now, int wrong)
    {
        time.Advance(Math.Max(0, now - time.Seconds));
        time.UtcNow = new ManualTime().UtcNow.AddSeconds(time.Seconds + wrong);
    }

    private static void Start(string folder, int now, int wrong, bool isOnline, int cloud)
    {
        Log.WritesToConsole = false;
        Files.DataFolder = folder;
        KeyValueStore.Current = new(Path.Combine(folder, "values.txt"));

        // By this, the backend knows that it is the same player.
        File.WriteAllBytes(
            Path.Combine(folder, "InstallID.bin"),
            new Guid("6f1f6f64-0d5c-4c53-9d6f-2b1f3f0c7a11").ToByteArray()
        );
        time = new();
        SetClock(now, wrong);
        stage = new(time);
        host = new();
        var backend = new SkyloomService { Connect = host.Connect };
        host.Platform.Options = Clouds[cloud];
        stage.Open(
            new("Device")
            {
                host,
                new DispatcherHelper(),
                new ConfigController(),
                new DeepLinkController(),
                new ServicesController(),
                backend,
            }
        );
        NetworkManager.Initialize();
        OpenLobby().Forget();
        SaveService.Instance.Initialize();
        hasMetCloud = false;
        PlayerSave.OnCloudDataSync += static () => hasMetCloud = true;
        backend.OnInitialized += backend.Auth;
        Connect(isOnline);
        TimerService.Instance.OnClockChanged += Save.RefreshNoAds;
        TimerService.Instance.Initialize();
        Live(1);
    }

    /// <summary>As soon as the cloud has answered, or after a while without it. Each start decides there whether the player was away.</summary>
    private static async Task OpenLobby()
    {
        isLobbyOpen = false;
        ConfigController.Instance.GetConfig<GameplaySettings>().welcomeBackOffer = 1;
        ConfigController.Instance.GetConfig<WelcomeBackSettings>().dailyRewardNewDayTime = 60 * 60;
        ConfigController.Instance.GetConfig<WelcomeBackCollection>().welcomeBackDays =
        [
            .. Enumerable
                .Range(1, 7)
                .Select(static day => new WelcomeBackDayConfig { day = day, rewards = [new(RewardType.Coins, 30)] }),
        ];
        EconomyManager.Instance.Initialize();
        var answer = new TaskCompletionSource();
        SaveService.Instance.OnCloudInitialized += () => answer.TrySetResult();
        await Frame.Within(answer.Task, 12);
        WelcomeBackManager.Instance.EvaluateAndUpdate();
        isLobbyOpen = true;
    }

    private static LocalBackendOptions Answering(LocalBackendOptions.Fault how) =>
        new()
        {
            Faults =
            {
                ["*"] = new() { Delay = TimeSpan.Zero },
                ["listMyStatesRawAsync"] = how,
                ["saveMyStateRawAsync"] = how,
            },
        };

    private static void Connect(bool isOnline)
    {
        (isOnline ? (Action)NetworkManager.TestNetworkOn : NetworkManager.TestNetworkOff)();
        if (isOnline && !SkyloomService.Instance.IsAuthenticated)
        {
            SkyloomService.Instance.Initialize();
        }
    }

    private static void Receive(int coins, int hints, TimeSpan noAds)
    {
        SaveManager.Coins += coins;
        SaveManager.Hints += hints;
        if (noAds > TimeSpan.Zero)
        {
            Save.AddNoAds(noAds, NoAdsType.Purchased);
        }
    }

    /// <summary>Lets the game and its backend go on together.</summary>
    private static void Live(double seconds)
    {
        var end = time.Seconds + seconds;
        do
        {
            time.Advance(0.25);
            stage.RunFrame();
            while (Frame.WaitForWorkers() | host.Platform.WaitUntilIdle()) { }
        } while (time.Seconds < end);
    }
}
