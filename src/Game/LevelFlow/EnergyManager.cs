namespace Lexora.Managers;

/// <summary>Manages the remaining moves ("energy") of the level.</summary>
public sealed class EnergyManager
    : SceneSingleton<EnergyManager>,
        IEventObserver<MoveMadeEvent>,
        IEventObserver<HomeButtonClickedEvent>,
        IEventObserver<LevelRestartedEvent>,
        IEventObserver<LevelCompletedEvent>
{
    /// <summary>Value for unlimited moves, also used in saved boards and events.</summary>
    public const int Unlimited = -1;

    /// <summary>Seconds between the animation of the last move and the offer of more moves.</summary>
    private const float LastMoveDelay = 0.2f;

    /// <summary>
    /// The current out-of-moves flow, which lasts from the last move until the player has moves again.
    /// </summary>
    private Routine? outOfEnergy;

    /// <summary>Remaining moves. Setting a value above <see cref="TotalEnergy"/> raises the total as well.</summary>
    public int CurrentEnergy
    {
        get;
        set
        {
            field = value;
            TotalEnergy = Math.Max(TotalEnergy, value);
        }
    } = Unlimited;

    public int TotalEnergy { get; set; } = Unlimited;

    /// <summary>Number of moves that the next ad or purchase gives in this attempt.</summary>
    public int ExtraMoves =>
        ConfigController
            .Instance.GetConfig<GeneralSettings>()
            .GetExtraEnergy(
                GameMode.Current.Board.addedMoves.adsWatchedInLevelAttempt,
                ConfigController.Instance.GetConfig<EnergySystemSettings>().ExtraEnergyIncrease
            );

    [Unused]
    public bool IsEnergyEnabled => Settings.EnergySystemEnabled;

    public int UnlockLevel => Settings.EnergySystemUnlockLevel;

    /// <summary>
    /// Whether moves are limited. In every game mode, this depends on the player's level in the main game.
    /// </summary>
    public bool Unlocked => SaveManager.HasReached(UnlockLevel);

    public bool FTUECompleted => SaveManager.IsEnergyFTUECompleted;

    private static GameType GameType => GameManager.Instance.CurrentGameType;

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

    /// <summary>Sets the moves at the start of an attempt.</summary>
    public void Initialize(int startingEnergy, int totalEnergy)
    {
        CancelOutOfEnergyFlow();
        if (!Unlocked)
        {
            CurrentEnergy = TotalEnergy = Unlimited;
            return;
        }

        TotalEnergy = totalEnergy;
        CurrentEnergy = startingEnergy;
        NotifyEnergyChanged(instant: true);
        if (startingEnergy == 0 && !CategoryManager.Instance.AllCategoriesFound)
        {
            // If a complete row hasn't been revealed yet, wait for it before offering moves, because it may win the
            // level.
            StartOutOfEnergyFlow(
                WordManager.Instance.BoardModel!.HasPendingRow ? OfferMoreEnergyWhenBoardSettles : OfferMoreEnergy
            );
        }
    }

    /// <summary>
    /// Uses up moves. If none are left and the level isn't complete, offers more moves and returns false.
    /// </summary>
    public bool TryConsumeEnergy(int amount)
    {
        if (ConsumeEnergy(amount) || CategoryManager.Instance.AllCategoriesFound)
        {
            return true;
        }

        if (outOfEnergy == null)
        {
            StartOutOfEnergyFlow(OfferMoreEnergyWhenBoardSettles);
        }

        return false;
    }

    /// <summary>Uses up moves. Returns whether any are left.</summary>
    public bool ConsumeEnergy(int amount)
    {
        if (!Unlocked || CurrentEnergy == Unlimited)
        {
            return true;
        }

        if (CurrentEnergy > 0)
        {
            SaveManager.IncrementEnergySpentInLevelAttempt(GameType, amount);
            CurrentEnergy = Math.Max(0, CurrentEnergy - amount);
            NotifyEnergyChanged(instant: false);
        }

        return CurrentEnergy > 0;
    }

    public void AddEnergy(int amount)
    {
        if (Unlocked && CurrentEnergy != Unlimited)
        {
            CurrentEnergy = int.CreateSaturating((long)CurrentEnergy + amount);
            SaveManager.IncrementEnergyAddedInLevelAttempt(GameType, amount);
            NotifyEnergyChanged(instant: false);
            if (CurrentEnergy > 0)
            {
                CancelOutOfEnergyFlow();
            }
        }
    }

    /// <summary>
    /// Adds moves to the current or saved attempt. Returns false if there is no attempt with limited moves.
    /// </summary>
    /// <param name="count">
    /// Records in the attempt's statistics how the player got the moves, for example by watching an ad.
    /// </param>
    public bool Refill(GameType gameType, int moves, Action<AddedMoves> count)
    {
        var board = SaveManager.Instance.GetBoardState(gameType);
        if (CurrentEnergy != Unlimited)
        {
            AddEnergy(moves);
        }
        else if (board.energy != Unlimited)
        {
            board.energy = int.CreateSaturating((long)board.energy + moves);
            SaveManager.IncrementEnergyAddedInLevelAttempt(gameType, moves);
        }
        else
        {
            return false;
        }

        SaveManager.Instance.CountAddedMoves(gameType, added =>
        {
            added.addEnergyBuysCountInLevelAttempt++;
            count(added);
        });
        return true;
    }

    /// <summary>Debug action: leaves a single move.</summary>
    public void Test_RunOutOfEnergy() => TryConsumeEnergy(CurrentEnergy - 1);

    public void OnNotify(MoveMadeEvent move)
    {
        if (!PopUpsManager.IsOpen<FTUEColorLevelPopup>())
        {
            TryConsumeEnergy(1);
        }
    }

    public void OnNotify(HomeButtonClickedEvent left) => CancelOutOfEnergyFlow();

    public void OnNotify(LevelRestartedEvent restarted) => CancelOutOfEnergyFlow();

    public void OnNotify(LevelCompletedEvent completed) => CancelOutOfEnergyFlow();

    protected override void OnDisabled() => CancelOutOfEnergyFlow();

    private void NotifyEnergyChanged(bool instant) =>
        EventManager.Instance.Notify(new EnergyChangedEvent(CurrentEnergy, TotalEnergy, instant));

    /// <summary>
    /// Blocks input on the board until there are more moves, the level restarts or the player leaves.
    /// </summary>
    private void StartOutOfEnergyFlow(Func<CancellationToken, Task> flow)
    {
        GameManager.Input.Block(nameof(EnergyManager));
        outOfEnergy = Run(flow);
    }

    private void CancelOutOfEnergyFlow()
    {
        outOfEnergy?.Stop();
        outOfEnergy = null;
        GameManager.Input.Release(nameof(EnergyManager));
    }

    /// <summary>Waits for all animations on the board first, because the last move may have won the level.</summary>
    private async Task OfferMoreEnergyWhenBoardSettles(CancellationToken token)
    {
        await Frame.Until(static () => !GameManager.Instance.IsLoadingSave, token);
        var swap = AnimationData.Current.swapAnimationDuration;
        await Frame.Delay(swap + LastMoveDelay, token);
        await Frame.Until(
            static () => !WordManager.Instance.IsRevealingCategories && !MarkersManager.Instance.IsCompletingPaint,
            token
        );
        if (!GameManager.Instance.IsCompleted && !CategoryManager.Instance.AllCategoriesFound)
        {
            await OfferMoreEnergy(token);
        }
    }

    private async Task OfferMoreEnergy(CancellationToken token)
    {
        // On a resumed board, wait until its tiles are visible.
        await PresentationQueue.Instance.Free(PresentationPriority.Tiles, token);

        // Wait for other popups to close, except tutorials on the board, because they can't be completed without moves.
        await PopUpsManager.WhenAllClosed(static popUp => popUp is not BoardTutorial, token);
        if (PopUpsManager.ShowPopUp(PopUpType.OutOfEnergy) != null)
        {
            HapticsManager.Instance.PlayMediumImpact();
            return;
        }

        // If the popup couldn't open, restart the level. Otherwise the player would be stuck on a blocked board.
        await Frame.Next(token);
        EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.OutOfEnergy, GameType));
    }
}
