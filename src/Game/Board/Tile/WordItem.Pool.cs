using Lexora.Engine;
using Lexora.Managers;
using OrreryGames.Utils;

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
    public static WordItem Take(LevelType levelType, SceneObject parent) => PoolOf(levelType).Take(parent).Get<WordItem>()!;

    /// <summary>Gives the tile back, once its screwdriver has done its work.</summary>
    public void RemoveWord()
    {
        StopAllTweens();
        PoolOf(levelType).Return(Object, WordManager.Instance.Object);
    }
}
