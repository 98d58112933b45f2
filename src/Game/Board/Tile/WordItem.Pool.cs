namespace Lexora.Gameplay;

/// <content>Object pool: tiles are reused in later levels.</content>
public sealed partial class WordItem
{
    private static readonly Dictionary<LevelType, ObjectPool> Pools = [];

    private static ObjectPool PoolOf(LevelType levelType)
    {
        if (!Pools.TryGetValue(levelType, out var pool))
        {
            Pools[levelType] = pool = new(() => Build(levelType));
        }

        return pool;
    }

    /// <summary>Takes a tile from the pool and adds it to a parent. Call <see cref="Initialize"/> next.</summary>
    public static WordItem Take(LevelType levelType, SceneObject parent) =>
        PoolOf(levelType).Take(parent).Get<WordItem>()!;

    /// <summary>Returns the tile to its pool and cancels its animations.</summary>
    public void RemoveWord() => PoolOf(levelType).Return(Object, WordManager.Instance.Object);

    /// <summary>Resets the state left from an earlier level.</summary>
    public void OnSpawn()
    {
        Reset();
        canvasGroup.Interactable = true;
        face.Object.Active = true;
    }

    public void OnDespawn() => Reset();

    /// <summary>Hides a tile that has merged into an icon. It returns to the pool when the board is cleared.</summary>
    internal void HideMergedTile()
    {
        face.Object.Active = false;
        canvasGroup.BlocksPointer = false;
    }

    private void Reset()
    {
        StopAllTweens();
        ResetAnimator();
        animationController.SkipAnimations(false);
        ClearObstacles();
        dragData = default;
        currentWordState = WordState.None;
        pressOnTooltip = null;
        MainCategory = null;
        IsNewTile = false;
        OnSwapAnimationCompleted = null;
        _marker = null;
        _colorInfo = null;
        _wordTextColor = null;
        frame = null;
        face.SetChip(null);
        canvasGroup.BlocksPointer = true;
        HideTooltip();
    }
}
