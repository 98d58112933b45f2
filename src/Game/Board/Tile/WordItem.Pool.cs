namespace Lexora.Gameplay;

/// <content>Tiles are used again from level to level.</content>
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

    /// <summary>A fresh tile under a parent, ready for <see cref="Initialize"/>.</summary>
    public static WordItem Take(LevelType levelType, SceneObject parent) =>
        PoolOf(levelType).Take(parent).Get<WordItem>()!;

    /// <summary>Gives the tile back at once, whatever is still under way on it.</summary>
    public void RemoveWord() => PoolOf(levelType).Return(Object, WordManager.Instance.Object);

    /// <summary>Makes it a new tile: nothing of its former life is left.</summary>
    public void OnSpawn()
    {
        Reset();
        canvasGroup.Interactable = true;
        face.Object.Active = true;
    }

    public void OnDespawn() => Reset();

    /// <summary>A merged tile has gathered into the icon. It stays unseen until the board is cleared.</summary>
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
        (dragData, currentWordState, pressOnTooltip) = (default, WordState.None, null);
        (MainCategory, IsNewTile, OnSwapAnimationCompleted) = (null, false, null);
        (_marker, _colorInfo, _wordTextColor, frame) = (null, null, null, null);
        face.SetChip(null);
        canvasGroup.BlocksPointer = true;
        HideTooltip();
    }
}
