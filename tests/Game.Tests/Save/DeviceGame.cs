using Lexora.LocalBackend;

namespace Lexora.Game.Tests.Save;

/// <summary>The game on a <see cref="Device"/>. It runs in the device's process and executes text commands.</summary>
internal static class DeviceGame
{
    /// <summary>
    /// The first of the IDs with which the test counts welcome-back gifts. For each collected gift, it adds the next ID
    /// to the saved list of claimed milestones.
    /// </summary>
    private const int FirstWelcomeGift = 1000;

    /// <summary>
    /// A cloud that responds immediately, one that executes requests but never responds in time, and one that ignores
    /// requests.
    /// </summary>
    private static readonly LocalBackendOptions[] CloudBehaviors =
    [
        CreateCloudOptions(new() { Delay = TimeSpan.Zero }),
        CreateCloudOptions(new() { Delay = TimeSpan.FromHours(1) }),
        CreateCloudOptions(new() { Silent = true }),
    ];

    private static ManualTime time = new();
    private static Stage stage = null!;
    private static BackendHost host = null!;
    private static bool hasSynced;
    private static bool isLobbyOpen;

    private static PlayerSave Save => PlayerSave.Instance;

    private static int WelcomeGifts =>
        Save.GiftMilestone!.claimedMilestoneIds.Count(static id => id >= FirstWelcomeGift);

    /// <returns>
    /// The state of the player after the command, as values separated by spaces: coins, hints, level, remaining ad-free
    /// hours, coins and hints gained by the command, whether the device has synced with the cloud since it was started,
    /// start of the last welcome-back cycle, and the number of gifts collected in this cycle and in all cycles.
    /// </returns>
    public static string Do(string command)
    {
        var words = command.Split(' ');
        var coins = 0;
        var hints = 0;
        int Number(int index) => int.Parse(words[index], CultureInfo.InvariantCulture);
        if (words[0] != "start")
        {
            coins = SaveManager.Coins;
            hints = SaveManager.Hints;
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

            // The player comes back to an open game.
            case "return":
                hasSynced = false;
                SetClock(Number(1), Number(2));
                stage.NotifyFocus(true);
                break;
            case "leave":
                stage.NotifyFocus(false);
                break;
            case "wait":
                Live(Number(1));
                coins = SaveManager.Coins;
                hints = SaveManager.Hints;
                break;
            case "network":
                Connect(isOnline: Number(1) > 0);
                break;
            case "cloud":
                host.Platform.Options = CloudBehaviors[Number(1)];
                break;
            case "order" when !Save.HasTransaction(words[1]):
                Save.RememberTransaction(words[1]);
                Save.DeliverPurchase(() => Receive(Number(2), Number(3), TimeSpan.FromDays(Number(4))), words[1]);
                break;
            case "spend" when SaveManager.Coins >= Number(1):
                SaveManager.Coins -= Number(1);
                break;
            case "exchange" when SaveManager.Coins >= Number(1):
                EconomyManager.Instance.Charge(Number(1), () =>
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

        coins = SaveManager.Coins - coins;
        hints = SaveManager.Hints - hints;
        var cycleStart = SavedDate.Read(Save.WelcomeBack!.currentCycleStartTime);
        var cycleGifts = Save.WelcomeBack.currentClaimedDayIndex;
        Live(0);
        int[] result =
        [
            SaveManager.Coins,
            SaveManager.Hints,
            SaveManager.CurrentLevel,
            (int)Math.Max(0, Math.Round((SaveManager.NoAdsEndTime - time.UtcNow).TotalHours)),
            coins,
            hints,
            hasSynced ? 1 : 0,
            (int)Math.Max(0, (cycleStart - new ManualTime().UtcNow).TotalSeconds),
            cycleGifts,
            WelcomeGifts,
        ];
        return string.Join(' ', result);
    }

    /// <param name="now">The correct time in seconds since the start of the test.</param>
    /// <param name="clockError">Seconds by which the device's clock is fast. Negative if it is slow.</param>
    private static void SetClock(int now, int clockError)
    {
        time.Advance(Math.Max(0, now - time.Seconds));
        time.UtcNow = new ManualTime().UtcNow.AddSeconds(time.Seconds + clockError);
    }

    private static void Start(string folder, int now, int clockError, bool isOnline, int cloudBehavior)
    {
        Log.WritesToConsole = false;
        Files.DataFolder = folder;
        KeyValueStore.Current = new(Path.Combine(folder, "values.txt"));

        // The backend identifies the player by the installation ID, so it must be the same on all devices.
        File.WriteAllBytes(
            Path.Combine(folder, "InstallID.bin"),
            new Guid("6f1f6f64-0d5c-4c53-9d6f-2b1f3f0c7a11").ToByteArray()
        );
        time = new();
        SetClock(now, clockError);
        stage = new(time);
        host = new();
        var backend = new SkyloomService { Connect = host.Connect };
        host.Platform.Options = CloudBehaviors[cloudBehavior];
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
        hasSynced = false;
        PlayerSave.OnCloudDataSync += static () => hasSynced = true;
        backend.OnInitialized += backend.Auth;
        Connect(isOnline);
        TimerService.Instance.OnClockChanged += Save.RefreshNoAds;
        TimerService.Instance.Initialize();
        Live(1);
    }

    /// <summary>
    /// Opens the lobby when the cloud has responded, or after 12 s without a response. The game offers no welcome-back
    /// gifts before that.
    /// </summary>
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
        var response = new TaskCompletionSource();
        SaveService.Instance.OnCloudInitialized += () => response.TrySetResult();
        await Frame.Within(response.Task, 12);
        WelcomeBackManager.Instance.EvaluateAndUpdate();
        isLobbyOpen = true;
    }

    /// <summary>
    /// Creates options with the given behavior for saves, and an immediate response to all other requests.
    /// </summary>
    private static LocalBackendOptions CreateCloudOptions(LocalBackendOptions.Fault behavior) =>
        new()
        {
            Faults =
            {
                ["*"] = new() { Delay = TimeSpan.Zero },
                ["listMyStatesRawAsync"] = behavior,
                ["saveMyStateRawAsync"] = behavior,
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

    /// <summary>Runs the game and its backend for this time, but at least for one frame.</summary>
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
