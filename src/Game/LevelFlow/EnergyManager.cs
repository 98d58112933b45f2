namespace Lexora.Managers;

/// <summary>The moves that are left in the level.</summary>
public sealed class EnergyManager
    : SceneSingleton<EnergyManager>,
        IEventObserver<MoveMadeEvent>,
        IEventObserver<HomeButtonClickedEvent>,
        IEventObserver<LevelRestartedEvent>,
        IEventObserver<LevelCompletedEvent>
{
    /// <summary>Moves without limit, also in saved boards and events.</summary>
    public const int Unlimited = -1;

    /// <summary>Seconds that the player looks at the last move.</summary>
    private const float LastMoveDelay = 0.2f;

    /// <summary>The way from the last move to the popup that offers more, until there are more.</summary>
    private Routine? outOfEnergy;

    /// <summary>Setting it raises the total where that is lower.</summary>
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

    /// <summary>What the next advert or purchase brings in this attempt.</summary>
    public int ExtraMoves =>
        ConfigController
            .Instance.GetConfig<GeneralSettings>()
            .GetExtraEnergy(
                GameMode.Current.Board.addedMoves.adsWatchedInLevelAttempt,
                ConfigController.Instance.GetConfig<EnergySystemSettings>().ExtraEnergyIncrease
            );

    public bool IsEnergyEnabled => Settings.EnergySystemEnabled;

    public int UnlockLevel => Settings.EnergySystemUnlockLevel;

    /// <summary>Whether the main game has come to the level from which moves are counted, in every kind of play.</summary>
    public bool Unlocked => SaveManager.HasReached(UnlockLevel);

    public bool FTUECompleted => SaveManager.IsEnergyFTUECompleted;

    private static GameType GameType => GameManager.Instance.CurrentGameType;

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

    /// <summary>Begins an attempt.</summary>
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
            // A free and complete row that waits for the play to begin may win the level.
            StartOutOfEnergyFlow(
                WordManager.Instance.BoardModel!.HasPendingRow ? OfferMoreEnergyWhenBoardSettles : OfferMoreEnergy
            );
        }
    }

    /// <summary>Pays for a move. False when it was the last and the level goes on.</summary>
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

    /// <summary>Whether there are moves left afterwards.</summary>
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

    /// <summary>Brings more moves to an attempt, on the board that lies there or was left; false when there is none.</summary>
    /// <param name="count">Notes what they have cost.</param>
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

    /// <summary>Leaves a single move, to see how a level ends without any.</summary>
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

    /// <summary>Nothing moves on the board from now on until there are moves again, the level restarts or the player leaves.</summary>
    private void StartOutOfEnergyFlow(Func<CancellationToken, Task> way)
    {
        GameManager.Input.Block(nameof(EnergyManager));
        outOfEnergy = Run(way);
    }

    private void CancelOutOfEnergyFlow()
    {
        outOfEnergy?.Stop();
        outOfEnergy = null;
        GameManager.Input.Release(nameof(EnergyManager));
    }

    /// <summary>Lets the board come to rest first: the last move may have won the level.</summary>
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
        // Whoever comes back to a board without moves sees it first.
        await PresentationQueue.Instance.Free(PresentationPriority.Tiles, token);

        // A card that teaches something new is read first, and the last offer may still be fading. A lesson on the board can't end without moves.
        await PopUpsManager.WhenAllClosed(static popUp => popUp is not BoardTutorial, token);
        if (PopUpsManager.ShowPopUp(PopUpType.OutOfEnergy) != null)
        {
            HapticsManager.Instance.PlayMediumImpact();
            return;
        }

        // Nobody may be left before a board on which nothing moves.
        await Frame.Next(token);
        EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.OutOfEnergy, GameType));
    }
}
